#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "client/core/runtime/Action.h"
#include "client/sdk/store/iap/Metadata.h"
#include "client/sdk/store/PaymentsListener.h"

namespace Hux::Zentro {

struct PaymentsTab;

struct PaymentsConfig {
  enum class ErrorHandlingResponse { None = 0, IgnoreError = 1 };

  std::shared_ptr<PaymentsListener> Listener = std::make_shared<DefaultPaymentsListener>();  // there has to be one
  std::string IAPPublicKey;         // of the device's shop, in Base64: checks what it signs
  bool FetchPayoutsOnError = true;  // when a receipt was not accepted
  Action<const PaymentsTab*> JumpToStore;  // shows the shop at a tab; null: where it opens by itself

  // The game's own records about all that is sold, and about each.
  IAP::MetadataTypes SetMetaDataTypeMapping, PayoutMetaDataTypeMapping;

  Action<engine::Json> AddAdditionalPaymentTelemetry;  // adds to the table of each event
  Function<ErrorHandlingResponse, std::int32_t, const std::string&> ErrorHandling;  // of the shop: its code and domain
  Function<float> GetPurchaseFailedErrorTimeoutSeconds;
};

}  // namespace Hux::Zentro
