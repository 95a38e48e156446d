#pragma once

#include <string_view>

#include "client/rules/world/EntityData.h"
#include "client/session/FeatureKillManager.h"

// All about something on the map.
struct WorldDetailsPopup {
  enum class Mode { GroupMembers = 6, GroupBattles };  // of a rally
  static void Open(WorldShared::EntityType /*mode*/, std::string_view /*id*/) { FeatureKillManager::DisabledUI(); }
  static void Open(Mode /*mode*/, std::string_view /*id*/) { FeatureKillManager::DisabledUI(); }
};
