#pragma once

#include <memory>

#include "client/store/cards/StoreCardController.h"

namespace Hux::IAP {
class Item;
}

// A card for something that is sold for real money. The OffersManager tells the player how the purchase ended.
class IAPStoreCardController : public StoreCardController {
 public:
  using Item = std::shared_ptr<const Hux::IAP::Item>;

  void Initialize(const Item& iapItem, StoreCardBase& cardItem);
  static bool IsPaymentOpen();  // whether an earlier payment is pending

 private:
  void UpdateState();
  void OnBuyClicked();

  Item item;
};
