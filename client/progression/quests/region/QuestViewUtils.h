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

// Positions of quest givers, and the way to what quests ask for.
struct QuestViewUtils {
  // Nothing if the rules have no position for the giver.
  static std::optional<engine::Vector3> GetGiverPosition(std::string_view giverId);

  // Leads to where the player can meet that requirement of the quest. `delay` is in seconds.
  static void FindQuestItem(const QuestData* questData, const QuestsConfig* config, std::size_t itemNumber,
                            float delay = 0);

  // ---- Tours to the nearest target on the world map
  // `harvestableType` is the id of a harvestable, a type or an item. "HarvestAny", "ANY" and "Any" match all.
  static void StartTourToNearestObject(std::string_view harvestableType, bool bRally);
  static void StartTourToStealable(std::string_view harvestableType, bool isRally, WorldShared::EntityFaction faction);
  // Leads to an enemy that has the item and that the player can beat.
  static void StartTourToAttackableWithResource(std::string_view itemId, WorldShared::EntityFaction faction);

  // ---- Fullscreen transitions, according to QuestingUI::TransitionMode. The callback runs when the screen is covered.
  static void PlayTransitionIn(const Hux::Action<>& screenCoveredCb = {});
  static void PlayTransitionOut(const Hux::Action<>& screenCoveredCb = {});
};
