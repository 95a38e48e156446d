#pragma once

#include <string>

#include "client/store/cards/StoreCardBase.h"

// Fills the card on the same object, and handles its taps.
class StoreCardController : public engine::Component {
 public:
  std::string ID;  // of what the card shows: an offer, a product, an item of a store
  engine::Ref<StoreCardBase> StoreCard;

  virtual bool CanAffordCosts() const { return true; }
};
