#pragma once

#include <string>

struct ActivateAttackShield {  // uses one of the player's items to shield the home base
  std::string eid, itemId;
  bool needsBuy = false;  // the player has no such item yet
};
