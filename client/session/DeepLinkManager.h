#pragma once

#include <string_view>

// Opens the screen for the action of a news button: "events", "leaderboards", or "store|gachas", where the store's tab
// follows the bar.
struct DeepLinkManager {
  static void DoAction(std::string_view action);

 private:
  static void HandleLeaderboard();
  static void HandleEvents();
  static void HandleStore(std::string_view tab);
};
