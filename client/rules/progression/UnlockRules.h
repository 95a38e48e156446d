#pragma once

#include "client/rules/PlayerFacts.h"

struct UnlocksConfig;

struct UnlockRules {
  // Whether a player can have it now, whatever he can pay. What he has he cannot have again.
  static bool CanUnlock(const UnlocksConfig& unlock, const PlayerFacts& player);
};
