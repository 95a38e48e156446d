#pragma once

#include <string>
#include <string_view>

// The way to the rankings.
struct LeaderboardUtils {
  static std::string SpriteOf(std::string_view stat);  // of the good that stands for it; empty: there is none
  static void OpenLeaderboardPopup();  // nothing happens where there are none, or before the player has come so far
};
