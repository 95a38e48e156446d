#pragma once

#include <string_view>

// The player's requests to his alliance. None can be sent yet.
struct InviteManager {
  static void RemoveTimerHelp(std::string_view /*entityId*/) {}  // the building needs no help any more
};
