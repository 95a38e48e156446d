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

// Finds the positions of quest givers, and leads the player to what quests ask for.
struct QuestViewUtils {
  // Returns nothing and logs an error if the rules have no position for the giver.
  static std::optional<engine::Vector3> GetGiverPosition(std::string_view giverId);

  // Leads the player to where they can meet requirement `itemNumber` of the quest. `delay` is in seconds.
  static void FindQuestItem(const QuestData* questData, const QuestsConfig* config, std::size_t itemNumber,
                            float delay = 0);

  // ---- Tours on the world map
  // Leads to the nearest object to harvest. `harvestableType` is its id, its type or an item that it gives;
  // "HarvestAny", "ANY" and "Any" match all.
  static void StartTourToNearestObject(std::string_view harvestableType, bool bRally);
  // Leads to the nearest player from whom the item `harvestableType` can be stolen; "HarvestAny" matches all items.
  static void StartTourToStealable(std::string_view harvestableType, bool isRally, WorldShared::EntityFaction faction);
  // Leads to the nearest enemy that has the item and that the player can beat.
  static void StartTourToAttackableWithResource(std::string_view itemId, WorldShared::EntityFaction faction);

  // ---- Fullscreen transitions, as QuestingUI::TransitionMode says
  static void PlayTransitionIn(const Hux::Action<>& screenCoveredCb = {});
  static void PlayTransitionOut(const Hux::Action<>& screenCoveredCb = {});
};
