#pragma once

#include "client/store/cards/ChestSale.h"
#include "client/store/cards/CommanderStoreOfferConfig.h"
#include "client/store/GenericStoreCard.h"

// Sells a chest with commanders in a row of a list. The store itself uses larger cards.
class CommanderStoreCard : public GenericStoreCard, public Hux::Listening {
 public:
  void Initialize(const CommanderStoreOfferConfig& offer, const ChestSale::Chest& gachaBox);

 private:
  void InitData();
  void OnDrawn(const ChestSale::Items* items);

  engine::Ref<ChestSale> sale_;
};
