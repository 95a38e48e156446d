#pragma once

#include <string>

// Actions by which screens send the player into a battle. Handled in MenuActions.cpp.

struct JoinCombat {  // lets the player fight in the battle
  std::string combatId;
};
struct WatchCombat {
  std::string combatId;
};
