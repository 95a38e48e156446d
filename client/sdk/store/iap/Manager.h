#pragma once

#include "client/sdk/store/iap/Provider.h"

namespace Hux::IAP {

// Buys at the shop of this device, whichever that is:
//
//   manager.Enumerate(providerData, items);   // OnEnumerate: the items have their prices
//   manager.PurchaseItem(item);               // Verify, or OnPurchaseFailed, -Canceled or -Pending
//   manager.Complete(receipt);                // once the goods are given
//
// A receipt that is not complete comes again after each Enumerate, also in later runs. Main thread.
class Manager {
 public:
  explicit Manager(Config config);
  ~Manager();  // nothing is called any more
  Manager(const Manager&) = delete;
  Manager& operator=(const Manager&) = delete;

  std::string_view ProviderName() const { return provider_->Name(); }
  bool IsPurchasing() const { return provider_ && provider_->IsPurchasing(); }
  void PurchaseItem(const std::shared_ptr<const Item>& item) { provider_->PurchaseItem(item); }
  void Enumerate(const engine::Json& providerData, const Items& items) { provider_->Enumerate(providerData, items); }
  void Complete(const Transaction& t) { provider_->Complete(t); }
  void ReadyForReceipts() { provider_->ReadyForReceipts(); }
  // "true" or "false", from shops that know; others never answer.
  void CheckPromoEligible(const Action<const std::string&>& callback) { provider_->CheckPromoEligible(callback); }

 private:
  engine::Ref<Internal::Provider> provider_;
};

}  // namespace Hux::IAP
