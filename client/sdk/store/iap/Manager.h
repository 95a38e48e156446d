#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "client/sdk/store/iap/Provider.h"

namespace Hux::IAP {

// Handles purchases in the device's app store, whichever that is:
//
//   manager.Enumerate(providerData, items);   // OnEnumerate: the items have their prices
//   manager.PurchaseItem(item);               // Verify, or OnPurchaseFailed, -Canceled or -Pending
//   manager.Complete(receipt);                // once the goods are delivered
//
// Receipts that are not completed arrive again, at the latest in the next run. Main thread only.
class Manager {
 public:
  explicit Manager(Config config);
  ~Manager();  // no callback is called after this
  Manager(const Manager&) = delete;
  Manager& operator=(const Manager&) = delete;

  std::string_view ProviderName() const { return provider_->Name(); }
  bool IsPurchasing() const { return provider_ && provider_->IsPurchasing(); }
  void PurchaseItem(const std::shared_ptr<const Item>& item) { provider_->PurchaseItem(item); }
  void Enumerate(const engine::Json& providerData, const Items& items) { provider_->Enumerate(providerData, items); }
  void Complete(const Transaction& t) { provider_->Complete(t); }
  void ReadyForReceipts() { provider_->ReadyForReceipts(); }
  // Answers "true" or "false"; stores that don't support this never answer.
  void CheckPromoEligible(const Action<const std::string&>& callback) { provider_->CheckPromoEligible(callback); }

 private:
  engine::Ref<Internal::Provider> provider_;
};

}  // namespace Hux::IAP
