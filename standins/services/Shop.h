#pragma once

#include <string_view>
#include <vector>

#include "standins/backend/Call.h"

namespace standins {

// The practice shop, where nobody really pays. It stands in for the real shop on machines without one. It is
// independent of the backend, which only knows an order by its receipt, and checks the shop's signature.
//
// An order is {"orderId", "productId", "purchaseTime" in milliseconds, "developerPayload", "device", "state"}. It is
// `pending` until it is `paid`, then `finished` once the player has received the goods, or `refunded`. A receipt is the
// order as JSON text, a `|`, and the signature.
//
// After a refund, the backend's "EVENT order-refunded" gets {"response-data", "response-signature"} with the `refunded`
// order, in the format in which clients send receipts.
inline constexpr std::string_view kShopPath = "/shop/";  // requests of the client's BillingBridge
std::vector<engine::Json> ShopOrders(Call& call);        // all of them, oldest first

}  // namespace standins
