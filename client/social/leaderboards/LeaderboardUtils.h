#pragma once

// The way to the rankings.
struct LeaderboardUtils {
  static void OpenLeaderboardPopup();  // nothing happens where there are none, or before the player has come so far
};
