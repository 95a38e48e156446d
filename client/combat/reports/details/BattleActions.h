#pragma once

#include <string>

// Screens that show a battle lead into it. MenuActions.cpp takes the player there.

struct JoinCombat {  // to fight
  std::string combatId;
};
struct WatchCombat {
  std::string combatId;
};
