#pragma once

#include <optional>
#include <string_view>

#include "engine/core/Math.h"

namespace WorldShared {
enum class EntityFaction;
}

// Where quests are seen, and where they lead.
struct QuestViewUtils {
  // Where who gives them stands. Nothing where the rules know no place for him.
  static std::optional<engine::Vector3> GetGiverPosition(std::string_view giverId);
  // Leads to the nearest one whom the player can beat, and who has it.
  static void StartTourToAttackableWithResource(std::string_view itemId, WorldShared::EntityFaction faction);
};
