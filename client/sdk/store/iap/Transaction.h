#pragma once

#include <cstdint>
#include <string>

#include "client/sdk/login/Device.h"

namespace Hux::IAP {

// The receipt of a purchase in the device's app store.
class Transaction {
 public:
  std::string transactionId, productId;
  std::string payload;    // the store's record of the purchase as JSON text, which the backend gets unchanged
  std::string signature;  // the store's signature of `payload`; empty for some stores
  std::string platform{Zentro::Device::MobilePlatform};

  // For the verification by the backend.
  std::int32_t delayUntil = 0;  // must not be sent before this Unix time, in seconds
  std::int32_t attempt = 0;

  std::string ToString() const { return productId + ":" + transactionId + ":" + platform; }
};

}  // namespace Hux::IAP
