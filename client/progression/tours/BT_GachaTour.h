#pragma once

#include <string>

#include "client/progression/tours/BTBehavior.h"

// Leads to the store's chests if one may contain the item. Otherwise tells the player that it comes from an event.
class BT_GachaTour : public BTSequence {
 public:
  explicit BT_GachaTour(std::string itemId);

  const std::string ItemId;
  bool GachaHasItem = false;
};

// Leads to the most expensive item of the campaign's shop that the player can afford.
struct BT_TrialsShopTour : BTSequence {
  BT_TrialsShopTour();
};
