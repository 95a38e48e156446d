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

  std::shared_ptr<PaymentsListener> Listener = std::make_shared<DefaultPaymentsListener>();  // must not be null
  std::string IAPPublicKey;                // the app store's key in Base64, to check its signatures
  bool FetchPayoutsOnError = true;         // whether to fetch the payouts after a rejected receipt
  Action<const PaymentsTab*> JumpToStore;  // opens the store at a tab; null: the default tab

  // Types of the game's own data that comes with the catalog of payouts, and with each payout.
  IAP::MetadataTypes SetMetaDataTypeMapping, PayoutMetaDataTypeMapping;

  Action<engine::Json> AddAdditionalPaymentTelemetry;  // adds the game's data to each telemetry event
  Function<ErrorHandlingResponse, std::int32_t, const std::string&> ErrorHandling;  // app store error: code and domain
  Function<float> GetPurchaseFailedErrorTimeoutSeconds;
};

}  // namespace Hux::Zentro
