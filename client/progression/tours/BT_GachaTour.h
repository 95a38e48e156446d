#pragma once

#include <string>

#include "client/progression/tours/BTBehavior.h"

// To the chests of the store, where one of them may hold the item; else the player is told that an event has it.
class BT_GachaTour : public BTSequence {
 public:
  explicit BT_GachaTour(std::string itemId);

  const std::string ItemId;
  bool GachaHasItem = false;
};

// In the campaign: to the dearest thing of its section that the player can pay.
struct BT_TrialsShopTour : BTSequence {
  BT_TrialsShopTour();
};
