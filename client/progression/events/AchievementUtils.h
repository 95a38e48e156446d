#pragma once

// What the player has achieved.
struct AchievementUtils {
  static bool HasNews() { return false; }  // there are no achievements yet
};
