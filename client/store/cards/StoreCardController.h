#pragma once

#include <string>

#include "client/store/cards/StoreCardBase.h"

// Fills the card on the same object, and handles its taps.
class StoreCardController : public engine::Component {
 public:
  std::string ID;  // id of the offer, product or store item on the card
  engine::Ref<StoreCardBase> StoreCard;

  virtual bool CanAffordCosts() const { return true; }
};
