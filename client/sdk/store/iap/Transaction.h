#pragma once

#include <cstdint>
#include <string>

#include "client/sdk/login/Device.h"

namespace Hux::IAP {

// The receipt of a purchase at the device's shop.
class Transaction {
 public:
  std::string transactionId, productId;
  std::string payload;    // what the shop says of the purchase, as JSON text; the backend gets it as it came
  std::string signature;  // the shop's, of that text; some give none
  std::string platform{Zentro::Device::MobilePlatform};

  // For who has the backend look at it.
  std::int32_t delayUntil = 0;  // not before that second since 1970
  std::int32_t attempt = 0;

  std::string ToString() const { return productId + ":" + transactionId + ":" + platform; }
};

}  // namespace Hux::IAP
