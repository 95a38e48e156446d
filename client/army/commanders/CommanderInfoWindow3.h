#pragma once

#include <string_view>

#include "client/session/FeatureKillManager.h"

// All about one commander.
struct CommanderInfoWindow3 {
  static void Open(std::string_view /*commanderId*/) { FeatureKillManager::DisabledUI(); }
};
