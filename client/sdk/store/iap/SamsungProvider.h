#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "client/sdk/store/iap/Provider.h"

namespace Hux::IAP::Internal {

// The Galaxy Store. It reports each receipt only once, so receipts are kept on the device until they are completed.
class SamsungProvider : public Provider {
 public:
  static SamsungProvider& Create(Config config);

  std::string_view Name() const override { return "samsung"; }
  bool IsPurchasing() const override { return PurchaseInProgress; }
  void PurchaseItem(const std::shared_ptr<const Item>& item) override;
  void Enumerate(const engine::Json& providerData, const Items& items) override;
  void Complete(const Transaction& transaction) override;
  void ReadyForReceipts() override;

  // Messages from the store.
  void OnIAPSupported(const std::string& products);
  void OnIAPUnsupported();
  void OnItemPurchased(const std::string& purchase);
  void OnItemPurchaseFailed(const std::string& error);
  static void describe(auto& type) {
    type.method("OnIAPSupported", &SamsungProvider::OnIAPSupported);
    type.method("OnIAPUnsupported", &SamsungProvider::OnIAPUnsupported);
    type.method("OnItemPurchased", &SamsungProvider::OnItemPurchased);
    type.method("OnItemPurchaseFailed", &SamsungProvider::OnItemPurchaseFailed);
  }

 private:
  void OnUpdate() override;  // hands over the stored receipts, once the game is ready for them

  bool _init = false, _readyForReceipts = false, _processedLaunchReceipts = false, _supported = false;
  bool PurchaseInProgress = false;
  Items _items;
  std::string mode = "production";
  std::int32_t enumerateWindow = 50;
  bool showSuccessDialog = true;
};

}  // namespace Hux::IAP::Internal
