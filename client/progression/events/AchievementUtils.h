#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// What the player has achieved.
struct AchievementUtils {
  static bool HasNews() { return false; }  // there are no achievements yet

  // The way to where a stat rises: "RequiredBuildingClass|training", "GotoBuilding|mill|3", or an item alone.
  struct GoTo {
    std::string item, type = "Collect";
    std::int32_t level = -1;
  };
  static GoTo ParseGamestatGoTo(std::string_view token);
};
