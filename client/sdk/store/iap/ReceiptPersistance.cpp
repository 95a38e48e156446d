#include "client/sdk/store/iap/ReceiptPersistance.h"

#include "client/core/data/SecurePrefs.h"

namespace Hux::IAP {

static constexpr std::string_view kReceipts = "payment-queue";

void DefaultReceiptPersistance::AddPendingPurchaseReceipt(const std::string& token, const std::string& sku) {
  engine::Json receipts = GetPendingPurchaseReceipts();
  receipts.Set(token, sku);
  SecurePrefs::SetJSON(kReceipts, receipts);
}

bool DefaultReceiptPersistance::RemovePendingPurchaseReceipt(const std::string& token) {
  engine::Json receipts = GetPendingPurchaseReceipts();
  const bool wasThere = receipts.Has(token);
  receipts.Remove(token);
  SecurePrefs::SetJSON(kReceipts, receipts);
  return wasThere;
}

engine::Json DefaultReceiptPersistance::GetPendingPurchaseReceipts() const {
  const engine::Json receipts = SecurePrefs::GetJSON(kReceipts);
  return receipts.IsTable() ? receipts : engine::Json::Table();
}

}  // namespace Hux::IAP
