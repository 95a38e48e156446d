#pragma once

#include <string>
#include <string_view>

// Opens the leaderboards, and provides their icons.
struct LeaderboardUtils {
  static std::string SpriteOf(std::string_view stat);  // icon of the statistic; "" if there is none
  static void OpenLeaderboardPopup();                  // does nothing if the leaderboards aren't available yet
};
