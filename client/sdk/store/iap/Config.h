#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "client/core/runtime/Action.h"
#include "client/sdk/store/iap/ReceiptPersistance.h"
#include "client/sdk/store/iap/Transaction.h"

namespace Hux::IAP {

// What a provider is told, and whom it tells. Any callback may be left out.
struct Config {
  std::string PublicKey;  // of the shop, in Base64
  // Gets each new receipt, and has it completed when the goods were given. Without it the provider does so at once.
  Action<const Transaction&> Verify;
  Action<> OnEnumerate;                         // the shop has said what it sells, and for how much
  Action<const std::string&> OnPurchaseFailed;  // a text for the player, or its id
  Action<> OnPurchaseCanceled;
  Action<const std::string&, std::int64_t> OnPurchasePending;  // the order's id and time: he will pay later
  std::shared_ptr<IAP::ReceiptPersistance> ReceiptPersistance = std::make_shared<DefaultReceiptPersistance>();
  Action<const Transaction&> OnCompleted;
  Action<bool> OnInitComplete;  // whether one can buy here
  Action<> OnReadyForReceipts;
};

}  // namespace Hux::IAP
