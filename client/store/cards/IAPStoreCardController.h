#pragma once

#include <memory>

#include "client/store/cards/StoreCardController.h"

namespace Hux::IAP {
class Item;
}

// A card of what is sold for real money. How the purchase ends, the player hears from the OffersManager.
class IAPStoreCardController : public StoreCardController {
 public:
  using Item = std::shared_ptr<const Hux::IAP::Item>;

  void Initialize(const Item& iapItem, StoreCardBase& cardItem);
  static bool IsPaymentOpen();  // an earlier one for real money; who wants to pay again hears of it

 private:
  void UpdateState();
  void OnBuyClicked();
  void OnClickCard();

  Item item;
};
