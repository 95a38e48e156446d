#pragma once

#include <string>

#include "engine/core/Json.h"

namespace Hux::IAP {

// Keeps receipts until they are completed, for stores that report each of them only once.
class ReceiptPersistance {
 public:
  virtual ~ReceiptPersistance() = default;
  virtual void AddPendingPurchaseReceipt(const std::string& token, const std::string& sku) = 0;
  virtual bool RemovePendingPurchaseReceipt(const std::string& token) = 0;  // returns whether it existed
  virtual engine::Json GetPendingPurchaseReceipts() const = 0;              // receipts as JSON strings, by token
};

// Keeps the receipts on this device, signed, and saves every change immediately.
class DefaultReceiptPersistance : public ReceiptPersistance {
 public:
  void AddPendingPurchaseReceipt(const std::string& token, const std::string& sku) override;
  bool RemovePendingPurchaseReceipt(const std::string& token) override;
  engine::Json GetPendingPurchaseReceipts() const override;
};

}  // namespace Hux::IAP
