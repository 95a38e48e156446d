/*
 * Connects the game to Samsung's store: requests go out through BillingBridge, and answers arrive
 * later as messages to the scene object. The first Enumerate sends Init, and purchases are refused
 * until OnIAPSupported has arrived. With persistence configured, a purchase is stored first, goes
 * to verification once the game is ready for receipts, and leaves storage only in Complete.
 * OnUpdate hands over what is still stored, once per provider, so a purchase survives a restart.
 */
#include "client/sdk/store/iap/SamsungProvider.h"

#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "client/core/runtime/Telemetry.h"
#include "client/sdk/store/iap/BillingBridge.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"

namespace Hux::IAP::Internal {

using engine::Json;
using engine::NotifyAll;

REGISTER_CLASS(SamsungProvider, engine::Component, "IAPSamsungProvider");

static void CallSamsung(std::string_view method, const std::vector<Json>& arguments) {
  BillingBridge::Instance().Call(BillingBridge::kSamsung, method, arguments);
}

// Works for new and stored purchases alike, because the store's JSON text is kept unchanged.
static Transaction ReadReceipt(const std::string& purchase) {
  const Json order = JSON::Parse(purchase);
  return {.transactionId = Dot::String("transactionId", order),
          .productId = Dot::String("productId", order),
          .payload = Dot::String("payload", order),
          .signature = {}};
}

SamsungProvider& SamsungProvider::Create(Config config) {
  engine::log::Info("IAPSamsungProvider Create");
  return CreateOn<SamsungProvider>(BillingBridge::kSamsungObject, std::move(config));
}

void SamsungProvider::Enumerate(const Json& providerData, const Items& items) {
  // The flag is set as it is read, so only the first call reads the settings and sends Init. Later
  // calls ignore their providerData.
  if (!std::exchange(_init, true)) {
    mode = Dot::String("iapmode", providerData, mode);
    enumerateWindow = Dot::Integer("enumerate_window", providerData, enumerateWindow);
    showSuccessDialog = Dot::Bool("show_success", providerData, showSuccessDialog);
    engine::log::Info("IAPSamsungProvider Init {} Window {} ShowSuccess {}", mode, enumerateWindow,
                      showSuccessDialog ? "True" : "False");
    CallSamsung("Init", {mode});
  }
  engine::log::Info("IAPSamsungProvider Enumerate Items: {}", items.size());
  // Kept because the answer comes in a separate message, and OnIAPSupported or OnIAPUnsupported
  // then writes to these items.
  _items = items;
  CallSamsung("Enumerate", {JoinIds(items), enumerateWindow});
}

void SamsungProvider::PurchaseItem(const std::shared_ptr<const Item>& item) {
  // Also fails here while the store has not answered yet, because `_supported` starts as false. No
  // request goes out in that case.
  if (!_supported) return OnItemPurchaseFailed("ID_ZENTRO_IAP_SAMSUNG_ERROR_ACCOUNT");
  engine::log::Info("IAPSamsungProvider PurchaseItem: {}", item->productId);
  // Stays set until OnItemPurchased or OnItemPurchaseFailed arrives. There is no timeout here.
  PurchaseInProgress = true;
  const char* kind = item->type == ItemType::Subscription ? "subscription" : "consumable";
  CallSamsung("PurchaseItem", {item->productId, kind, item->developerPayload, showSuccessDialog});
}

void SamsungProvider::Complete(const Transaction& transaction) {
  engine::log::Info("IAPSamsungProvider.Complete: {}", transaction.transactionId);
  if (_config.ReceiptPersistance) {
    // From here on, a new run of the game does not hand this receipt over again.
    _config.ReceiptPersistance->RemovePendingPurchaseReceipt(transaction.transactionId);
  } else {
    engine::log::Info("IAPSamsungProvider.Complete: NO RECEIPT PERSISTANCE!!");
  }
}

void SamsungProvider::ReadyForReceipts() {
  engine::log::Info("IAPSamsungProvider ReadyForReceipts");
  // The stored receipts are not sent from here but in the next OnUpdate, after the listeners have
  // run.
  _readyForReceipts = true;
  NotifyAll("SamsungProvider.OnReadyForReceipts", _config.OnReadyForReceipts);
}

void SamsungProvider::OnUpdate() {
  if (_processedLaunchReceipts || !_readyForReceipts) return;
  _processedLaunchReceipts = true;
  if (!_config.ReceiptPersistance) return;
  // This is a copy, so Complete can remove receipts from storage during the loop, as it does when
  // Verify is not set.
  const Json receipts = _config.ReceiptPersistance->GetPendingPurchaseReceipts();
  engine::log::Info("IAPSamsungProvider Send Launch Receipts {}", receipts.Size());
  for (const auto& [id, purchase] : receipts.Members()) {
    engine::log::Info("IAPSamsungProvider Launch Receipt {}", id);
    VerifyOrComplete(ReadReceipt(std::string(purchase.Text())));
  }
}

void SamsungProvider::OnIAPSupported(const std::string& products) {
  _supported = true;
  // The amount is in whole units of the currency, so 1.99 becomes 199 cents.
  ReadPrices(_items, products, {"mItemId", "mItemPriceString", "mCurrencyCode", "mItemPrice", 100});
  NotifyAll("SamsungProvider.OnEnumerate", _config.OnEnumerate);
}

void SamsungProvider::OnIAPUnsupported() {
  _supported = false;
  SetAllValid(_items);
  // Listeners are told in this case too, so that a game waiting for prices can go on. PurchaseItem
  // then refuses each purchase.
  NotifyAll("SamsungProvider.OnEnumerate", _config.OnEnumerate);
}

void SamsungProvider::OnItemPurchased(const std::string& purchase) {
  const Transaction receipt = ReadReceipt(purchase);
  engine::log::Info("IAPSamsungProvider OnItemPurchased: {}", receipt.transactionId);  // the receipt itself is secret
  if (_config.ReceiptPersistance) {
    engine::log::Info("IAPSamsungProvider.OnItemPurchased: AddPendingPurchaseReceipt {}", receipt.transactionId);
    // Must happen before VerifyOrComplete, which completes the receipt at once if Verify is not
    // set. The removal would otherwise come before the addition, and the receipt would stay
    // pending.
    _config.ReceiptPersistance->AddPendingPurchaseReceipt(receipt.transactionId, purchase);
  } else {
    engine::log::Info("IAPSamsungProvider.OnItemPurchased: No Receipt Persistance");
  }
  PurchaseInProgress = false;
  const Json data = Json::Table({{"source", purchase},
                                 {"provider", "IAPSamsungProvider"},
                                 {"transactionId", receipt.transactionId},
                                 {"payload", receipt.payload},
                                 {"productId", receipt.productId}});
  Telemetry::Event(_readyForReceipts ? "iap/complete" : "iap/complete_not_ready", 1, data);
  // Before the game is ready, the stored copy waits for OnUpdate.
  if (_readyForReceipts) VerifyOrComplete(receipt);
}

void SamsungProvider::OnItemPurchaseFailed(const std::string& error) {
  PurchaseInProgress = false;
  NotifyAll("SamsungProvider.OnPurchaseFailed", _config.OnPurchaseFailed, error);
}

}  // namespace Hux::IAP::Internal
