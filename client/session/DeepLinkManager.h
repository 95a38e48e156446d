#pragma once

#include <string_view>

namespace Hux::Zentro {
class URLManager;
}

// Opens the screen that an action names, with an optional parameter after a bar: "events", "leaderboards",
// "store|gachas". URLs work as well: "nox://game/store/gachas".
struct DeepLinkManager {
  static void DoAction(std::string_view action);
  static void RegisterPlaces(Hux::Zentro::URLManager& urls);

 private:
  static void HandleLeaderboard();
  static void HandleEvents();
  static void HandleStore(std::string_view tab);
};
