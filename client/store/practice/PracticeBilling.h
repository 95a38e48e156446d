#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/sdk/store/iap/BillingBridge.h"
#include "engine/scene/Routine.h"

// A practice shop for machines without a real one; nobody pays there. It replaces Google Play, so that purchases work
// as on a phone. No payment is lost: the shop keeps the receipt until the game has granted the goods.
class PracticeBilling : public Hux::IAP::BillingBridge {
 public:
  explicit PracticeBilling(std::string shop) : shop_(std::move(shop)) {}  // URL of the shop, with a / at the end

  void Call(std::string_view className, std::string_view method, const std::vector<engine::Json>& arguments) override;

 private:
  using Json = engine::Json;
  engine::Routine Enumerate(std::string products);
  engine::Routine PurchaseItem(Json order);
  engine::Routine CompletePurchase(std::string receipt, std::string signature);
  engine::Routine SendRequest(std::string path, Json data, std::shared_ptr<Json> reply);
  engine::Routine WatchPending();
  void SendReceipts(const Json& reply);
  void SetPendingCount(std::int64_t pending);

  const std::string shop_;
  std::int64_t pending_ = 0;  // number of orders that are still to be paid
  engine::RoutineHandle watch_;
};
