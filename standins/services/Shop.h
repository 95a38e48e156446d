#pragma once

#include <string_view>
#include <vector>

#include "standins/backend/Call.h"

namespace standins {

// The practice shop, in which nobody pays: what the game's shop for real money would be, on a machine without one. It
// is a party of its own. The backend knows of its orders what their receipts say, and checks the shop's signature.
//
// An order is {"orderId", "productId", "purchaseTime" in milliseconds, "developerPayload", "device", "state"}. It is
// `pending` until it is `paid`, `finished` once the client has the goods, or `refunded`. A receipt is the order as JSON
// text, a bar, and the signature.
//
// After a refund the backend's "EVENT order-refunded" gets {"response-data", "response-signature"}, as a verification
// would: the order, now `refunded`.
inline constexpr std::string_view kShop = "/shop/";  // requests of the client's BillingBridge
std::vector<engine::Json> ShopOrders(Call& call);    // for who compares the books, the oldest first

}  // namespace standins
