#pragma once

#include <cstdint>
#include <string_view>

#include "engine/render/Material.h"
#include "engine/scene/SceneObject.h"

// Colors a part of a model to show who owns the model. Changes only the last material of that part.
class WMColorComponent : public engine::Component {
 public:
  enum class ColorState { Player, Friend, Enemy };

  engine::Ref<engine::SceneObject> localColorGO;  // the part to color
  ColorState colorState = ColorState::Enemy;      // Enemy: the template's own color

  void UpdateColor(ColorState state);
  static ColorState FriendOrEnemy(std::int64_t allianceId);
  static ColorState GetColorState(std::int64_t uid, std::int64_t allianceId);

  void Remember(engine::InitialState& initialState) override;

  static void describe(auto& type) { Fields<&WMColorComponent::localColorGO, &WMColorComponent::colorState>(type); }

 private:
  engine::Held<engine::Material> originalMaterial_;  // the part's original material, used for enemies
};

// Colors bases, tents and sites.
class BaseColorComponent : public WMColorComponent {
 public:
  void SetState(std::string_view baseId, std::int64_t allianceId);
  void SetState(std::int64_t uid, std::int64_t allianceId) { UpdateColor(GetColorState(uid, allianceId)); }
  void SetState(std::int64_t allianceId) { UpdateColor(FriendOrEnemy(allianceId)); }
};
