#include "client/sdk/store/iap/ReceiptPersistance.h"

#include "client/core/data/SecurePrefs.h"
#include "engine/platform/Preferences.h"

namespace Hux::IAP {

static constexpr std::string_view kReceipts = "payment-queue";

// Writes the receipts to the disk before it returns, so that no payment is forgotten if the game is killed right
// afterwards.
static void StoreReceipts(const engine::Json& receipts) {
  SecurePrefs::SetJSON(kReceipts, receipts);
  engine::preferences::SaveNow();
}

void DefaultReceiptPersistance::AddPendingPurchaseReceipt(const std::string& token, const std::string& sku) {
  engine::Json receipts = GetPendingPurchaseReceipts();
  receipts.Set(token, sku);
  StoreReceipts(receipts);
}

bool DefaultReceiptPersistance::RemovePendingPurchaseReceipt(const std::string& token) {
  engine::Json receipts = GetPendingPurchaseReceipts();
  const bool wasThere = receipts.Has(token);
  receipts.Remove(token);
  StoreReceipts(receipts);
  return wasThere;
}

engine::Json DefaultReceiptPersistance::GetPendingPurchaseReceipts() const {
  const engine::Json receipts = SecurePrefs::GetJSON(kReceipts);
  return receipts.IsTable() ? receipts : engine::Json::Table();
}

}  // namespace Hux::IAP
