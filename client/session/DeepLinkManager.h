#pragma once

#include <string_view>

// Opens the screen that the button of a piece of news names, with an optional parameter after a bar: "events",
// "leaderboards", "store|gachas".
struct DeepLinkManager {
  static void DoAction(std::string_view action);

 private:
  static void HandleLeaderboard();
  static void HandleEvents();
  static void HandleStore(std::string_view tab);
};
