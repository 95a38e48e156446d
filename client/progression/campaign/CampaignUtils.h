#pragma once

#include <string>
#include <string_view>

#include "client/core/runtime/Action.h"
#include "engine/core/Math.h"
#include "engine/scene/SceneObject.h"

// Helpers for the campaign's screens.
struct CampaignUtils {
  static constexpr int kNodeUIWidth = 450;  // distance between the columns of the map
  static constexpr int kChapterDistanceFac = 2;
  static constexpr engine::Vector3 kNodeLineOffset{0, 40, 0};  // from a node's origin to its lines and portraits
  static constexpr std::string_view kBasePath = "Prefabs/Campaign/";

  static std::string GetBackgroundPath(std::string_view name);
  static std::string GetWallpaintingPath(std::string_view name);
  static std::string GetChapterSeparatorPath(std::string_view name);

  static std::string_view CharacterURL();    // picture of the character who guides players of the local faction
  static std::string_view Character3DURL();  // 3D model of the local faction's guide
  using OnCharacter = Hux::Action<engine::Ref<engine::SceneObject>>;  // null if it cannot be loaded
  static void Add3DCharacter(engine::Ref<engine::SceneObject> parent, const engine::Vector3& position,
                             const engine::Quaternion& rotation, float scale, const OnCharacter& callback);

  static bool ShouldDisplayReward(std::string_view type) { return type != "uu"; }
  static int GetChapterIndex(std::string_view chapter);  // from 0
};
