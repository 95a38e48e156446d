#pragma once

#include <string>

struct ActivateAttackShield {  // over the home base, with an item of the player
  std::string eid, itemId;
  bool needsBuy = false;  // he has none yet
};
