#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "client/core/runtime/Action.h"
#include "client/sdk/store/iap/ReceiptPersistance.h"
#include "client/sdk/store/iap/Transaction.h"

namespace Hux::IAP {

// Settings and callbacks of a provider. All callbacks are optional.
struct Config {
  std::string PublicKey;  // the app store's key in Base64
  // Called with each new receipt, which must be completed once the goods are delivered. Without this callback the
  // provider completes receipts immediately.
  Action<const Transaction&> Verify;
  Action<> OnEnumerate;                         // products and prices have arrived from the app store
  Action<const std::string&> OnPurchaseFailed;  // a text for the player, or its id
  Action<> OnPurchaseCanceled;
  Action<const std::string&, std::int64_t> OnPurchasePending;  // the order's id and time; the player will pay later
  std::shared_ptr<IAP::ReceiptPersistance> ReceiptPersistance = std::make_shared<DefaultReceiptPersistance>();
  Action<const Transaction&> OnCompleted;
  Action<bool> OnInitComplete;  // whether purchases are possible on this device
  Action<> OnReadyForReceipts;
};

}  // namespace Hux::IAP
