#pragma once

#include "client/store/cards/ChestSale.h"
#include "client/store/cards/CommanderStoreOfferConfig.h"
#include "client/store/GenericStoreCard.h"

// A chest with commanders as a row of a list. The store itself shows them on larger cards.
class CommanderStoreCard : public GenericStoreCard, public Hux::Listening {
 public:
  void Initialize(const CommanderStoreOfferConfig& offer, const ChestSale::Chest& gachaBox);

 private:
  void InitData();
  void OnDrawn(const ChestSale::Items* items);

  engine::Ref<ChestSale> sale_;
};
