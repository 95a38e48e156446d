#pragma once

#include "client/rules/PlayerFacts.h"

struct UnlocksConfig;

struct UnlockRules {
  // Whether the player may unlock it now, regardless of its costs. False if it is already unlocked.
  static bool CanUnlock(const UnlocksConfig& unlock, const PlayerFacts& player);
};
