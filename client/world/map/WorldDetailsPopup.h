#pragma once

#include <string_view>

#include "client/rules/world/EntityData.h"
#include "client/session/FeatureKillManager.h"

// All about something on the map.
struct WorldDetailsPopup {
  static void Open(WorldShared::EntityType /*mode*/, std::string_view /*id*/) { FeatureKillManager::DisabledUI(); }
};
