#pragma once

#include <string_view>

namespace Hux::Zentro {
class URLManager;
}

// Opens the screen that an action names, with what it is to show behind a bar: "store|gachas", "events",
// "leaderboards". Addresses lead there, too: "nox://game/store/gachas".
struct DeepLinkManager {
  static void DoAction(std::string_view action);
  static void RegisterPlaces(Hux::Zentro::URLManager& urls);

 private:
  static void HandleLeaderboard();
  static void HandleEvents();
  static void HandleStore(std::string_view tab);
};
