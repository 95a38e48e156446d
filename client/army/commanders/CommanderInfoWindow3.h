#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/session/FeatureKillManager.h"

// All about one commander.
struct CommanderInfoWindow3 {
  static inline std::vector<std::string> CommanderIds;  // those of the list, in its order: the player steps through them

  static void Open(std::string_view /*commanderId*/) { FeatureKillManager::DisabledUI(); }
};
