#pragma once

#include <string_view>

#include "client/world/data/ClientContinentContext.h"
#include "client/world/data/WorldManager.h"

// How far the player has come in the tutorial.
struct NUEUtils {
  // Whether he has left the island on which it begins.
  static bool IsNUEIslandComplete(const ClientContinentContext* context) {
    return context && !context->continent().IsInstancedMap();
  }
  static bool IsNUEIslandComplete() { return IsNUEIslandComplete(WorldManager::PrimaryContinentContext().get()); }
  static bool IsUnfindableNUEItem(std::string_view itemId);  // that nobody gets before
  static bool IsNUEOnRails() { return false; }          // whether it tells him each step; it has none yet
  static bool WantsEventsHUDButton() { return true; }
  static bool CanAskForHelp() { return true; }
};
