#pragma once

#include <cstddef>
#include <optional>
#include <string_view>

#include "client/core/runtime/Action.h"
#include "engine/core/Math.h"

struct QuestData;
struct QuestsConfig;
namespace WorldShared {
enum class EntityFaction;
}

// Where quests are seen, and where they lead.
struct QuestViewUtils {
  // Where who gives them stands. Nothing where the rules know no place for him.
  static std::optional<engine::Vector3> GetGiverPosition(std::string_view giverId);

  // Leads to where the player can do what that item of the quest asks for; the delay is in seconds.
  static void FindQuestItem(const QuestData* questData, const QuestsConfig* config, std::size_t itemNumber,
                            float delay = 0);

  // ---- To the nearest one on the map
  // What can be gathered: a row, a type, an item; "HarvestAny", "ANY" and "Any" mean all.
  static void StartTourToNearestObject(std::string_view harvestableType, bool bRally);
  static void StartTourToStealable(std::string_view harvestableType, bool isRally, WorldShared::EntityFaction faction);
  // Whom the player can beat, and who has it.
  static void StartTourToAttackableWithResource(std::string_view itemId, WorldShared::EntityFaction faction);

  // ---- Over the whole screen, as QuestingUI::TransitionMode wants it. The callback comes when it is covered.
  static void PlayTransitionIn(const Hux::Action<>& screenCoveredCb = {});
  static void PlayTransitionOut(const Hux::Action<>& screenCoveredCb = {});
};
