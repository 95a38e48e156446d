#pragma once

#include <string>

struct ActivateAttackShield {  // for the home base, with one of the player's items
  std::string eid, itemId;
  bool needsBuy = false;  // the player has no such item yet
};
