#pragma once

#include <string>

namespace Hux::IAP {

// Something that the store of the device sells for money.
class Item {
 public:
  std::string productId, currencyCode;
  float cents = 0;
};

// The receipt of a purchase.
class Transaction {
 public:
  std::string productId, transactionId;
};

}  // namespace Hux::IAP
