#pragma once

#include <string_view>

#include "client/rules/world/EntityData.h"
#include "client/session/FeatureKillManager.h"

// All about something on the map.
struct WorldDetailsPopup {
  static bool IsThere() { return false; }  // it is still to come, and nothing leads there until then
  enum class Mode { NPC = 5, GroupMembers, GroupBattles };  // beside those of entities
  static void Open(WorldShared::EntityType /*mode*/, std::string_view /*id*/) { FeatureKillManager::DisabledUI(); }
  static void Open(Mode /*mode*/, std::string_view /*id*/) { FeatureKillManager::DisabledUI(); }
};
