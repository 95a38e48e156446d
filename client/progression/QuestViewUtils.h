#pragma once

#include <optional>
#include <string_view>

#include "engine/core/Math.h"

// Where quests are seen in the home base.
struct QuestViewUtils {
  // Where who gives them stands. Nothing where the rules know no place for him.
  static std::optional<engine::Vector3> GetGiverPosition(std::string_view giverId);
};
