#pragma once

#include <string>

// A battle in the player's log.
struct CombatLogData {
  std::string battleId;
  int result = -1;         // 1: the attacker won, 2: the defender, 3: nobody
  bool bAttacker = false;  // the player attacked
};
