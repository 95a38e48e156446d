#pragma once

#include <string>

struct ActivateAttackShield {  // uses one of the player's items to shield the home base
  std::string eid, itemId;
  bool needsBuy = false;  // whether the player must buy the item first
};
