#pragma once

#include "client/rules/PlayerFacts.h"

struct UnlocksConfig;

struct UnlockRules {
  // Whether the player may get the unlock now, regardless of its costs. False if the player already has it.
  static bool CanUnlock(const UnlocksConfig& unlock, const PlayerFacts& player);
};
