/*
 * Runs the practice shop as route handlers over orders kept in the call's state. Buy creates an
 * order and replies with a signed receipt, ListProducts hands out the receipts of paid orders
 * again, and Finish closes an order once its receipt comes back with a matching signature.
 * MarkPaid turns a pending order into a paid one, and ChangeShop lets scripts steer the next
 * payment or refund an order. The handlers share the "shop" table, which holds the orders by id
 * next to the settings `next`, `seconds` and `silent`.
 */
#include "standins/services/Shop.h"

#include <cmath>

#include "client/core/data/DeveloperPayload.h"
#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "client/core/data/Rsa.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/StoreConfig.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

Json Orders(Call& call) { return FindOrAddTable(call.state["shop"], "orders"); }

bool HasState(const Json& order, std::string_view state) { return order["state"].Text() == state; }

std::string Sign(const Call& call, std::string_view text) {
  const engine::Bytes key = call.package.Read("text/standins/shop_key.txt");
  // Trimmed, so that a line break at the end of the key file doesn't become part of the key.
  return Hux::Rsa::Sign(text, engine::Trim(engine::AsText(key)));
}

std::string MakeReceipt(const Call& call, const Json& order) {
  // The text is made once and used for both parts, because the signature covers exactly these
  // characters.
  const std::string text = Hux::JSON::Stringify(order);
  return text + "|" + Sign(call, text);
}

// ---- Products

// Returns the payouts that are sold as this product, and so share its price.
std::vector<Json> PayoutsOf(Call& call, std::string_view product) {
  std::vector<Json> payouts;
  for (const Json& payout : call.Get<StoreConfig>().data["payouts"]["list"].Items()) {
    if (payout["thirdPartyId"].Text() == product) payouts.push_back(payout);
  }
  return payouts;
}

// Returns the prices of products, and the device's open orders. Clients ask for this at each login.
void ListProducts(Call& call) {
  Json products = Json::List();
  Json receipts = Json::List();
  for (const std::string_view id : engine::Split(call.data["products"].Text(), ',')) {
    const std::vector<Json> payouts = PayoutsOf(call, id);
    // A product that no payout refers to is left out of the reply instead of causing an error.
    if (payouts.empty()) continue;
    const Json& cost = payouts.front()["cost"];
    // The amount is rounded because a product such as 0.99 * 1e6 may lie slightly below 990000 in
    // floating point, and plain truncation would then lose a unit.
    products.Append(Json::Table({{"productId", id},
                                 {"price", StoreConfig::FormatPrice(cost, call.data["language"].Text())},
                                 {"price_currency_code", "EUR"},
                                 {"price_amount_micros", std::llround(cost.Number() * 1e6)}}));
  }
  int pending = 0;
  for (const Json& order : ShopOrders(call)) {
    if (order["device"] != call.data["device"]) continue;
    // A paid order is reported at each request until Finish closes it, so a purchase whose first
    // reply got lost still reaches the player.
    if (HasState(order, "paid")) receipts.Append(MakeReceipt(call, order));
    if (HasState(order, "pending")) ++pending;
  }
  call.result = Json::Table({{"products", products}, {"receipts", receipts}, {"pending", pending}});
}

// ---- Purchases

void ReplyWithOrder(Call& call, const Json& order) {
  if (HasState(order, "pending")) {
    call.result.Set("pending", Hux::JSON::Stringify(order));
  } else {
    call.result.Set("receipts", Json::List({MakeReceipt(call, order)}));
  }
}

// Handles both the shop's own timer and the event. An order that is already paid, finished or
// refunded stays as it is, so a late or repeated call does no harm to its state.
void MarkPaid(Call& call) {
  Json order = Orders(call)[call.data["orderId"].Text()];
  if (HasState(order, "pending")) order.Set("state", "paid");
}

// Without an order id, the client only asks for the price. With one, the player has agreed to buy, and pays only once,
// even if the client repeats the request.
void Buy(Call& call) {
  const std::string_view product = call.data["productId"].Text();
  const std::string_view payload = call.data["developerPayload"].Text();
  const std::string id(call.data["orderId"].Text());
  Json shop = call.state["shop"];
  // The client's PurchaseFailedIgnore needs the code and its domain.
  const auto replyWithError = [&](std::string_view error, int code = 1) {
    call.result = Json::Table({{"error", error}, {"code", code}, {"domain", "practice"}});
  };
  // The reply to this payment was withheld, so repeated requests with the same id get none either,
  // although the order exists and is paid. A request with another id gets past this check and
  // finds that order below.
  if (!id.empty() && shop["silent"].Text() == id) {
    call.result = {};
    return;
  }
  for (const Json& order : ShopOrders(call)) {
    // An order that is finished or refunded no longer blocks a new purchase with the same payload.
    // While it is open, a request with a new id gets the existing order: after "2" is pending,
    // buying as "3" returns "2". The loop runs before the price is given, so a mere question about
    // the price gets the open order too.
    const bool isOpen = HasState(order, "paid") || HasState(order, "pending");
    const bool isSame = order["developerPayload"].Text() == payload && order["device"] == call.data["device"];
    if (order["orderId"].Text() == id || (isOpen && isSame)) return ReplyWithOrder(call, order);
  }

  const std::vector<Json> payouts = PayoutsOf(call, product);
  // Several payouts can share a product, so the payload decides which one is meant. A payout that
  // belongs to another product is not found and counts as expired.
  const Json* payout = engine::Find(payouts, Hux::DeveloperPayload::Parse(payload).payoutId,
                                    [](const Json& one) { return one["payoutid"].Integer(); });
  if (!payout) return replyWithError("ID_ZENTRO_ERROR_PAYOUT_EXPIRED");
  // This has to return before `next` is read, or asking for the price would use up the behavior
  // that a script chose for the payment.
  if (id.empty()) {
    call.result = Json::Table({{"title", (*payout)["longName"]},
                               {"price", StoreConfig::FormatPrice((*payout)["cost"], call.data["language"].Text())}});
    return;
  }
  const std::string behavior(shop["next"].Text());  // chosen by a script for this payment
  // The choice holds for one payment, even a declined one. `seconds` stays set for later payments.
  shop.Remove("next");
  // No order is stored, so the same id can be tried again.
  if (behavior == "decline") return replyWithError("ID_IAP_FAIL_GENERIC", 2);
  const Json order = Json::Table({{"orderId", id},
                                  {"productId", product},
                                  {"purchaseTime", call.NowMS()},
                                  {"developerPayload", payload},
                                  {"device", call.data["device"]},
                                  {"state", behavior == "pending" ? "pending" : "paid"}});
  Orders(call).Set(id, order);
  ReplyWithOrder(call, order);
  // The timer carries the id rather than the order, so MarkPaid looks at the state the order has
  // by then. A refund in the meantime therefore stands.
  if (behavior == "pending") call.Later(Dot::Double("seconds", shop, 20), MarkPaid, Json::Table({{"orderId", id}}));
  // Replaces the reply with two receipts for the same order; still one order is stored.
  if (behavior == "twice")
    call.result.Set("receipts", Json::List({MakeReceipt(call, order), MakeReceipt(call, order)}));
  if (behavior == "silent") {
    // The order stays stored as paid, and ListProducts still reports it. One id is remembered at a
    // time.
    shop.Set("silent", id);
    call.result = {};
  }
}

// Closes an order. Called when the player has received the goods.
void Finish(Call& call) {
  const std::string_view receipt = call.data["receipt"].Text();
  // The check signs the text again and compares, which needs a signature scheme that gives the
  // same result for the same text.
  if (Sign(call, receipt) != call.data["signature"].Text())
    return call.Refuse("the signature of the receipt does not match");
  // The id comes from the signed text, so it is covered by the check above.
  const std::string id = Dot::String("orderId", Hux::JSON::Parse(receipt));
  Json order = Orders(call)[id];
  if (HasState(order, "paid")) order.Set("state", "finished");
}

// ---- Scripts

void Refund(Call& call, std::string_view id) {
  Json order = Orders(call)[id];
  if (order.IsNull()) return call.Refuse("unknown order");
  // The state changes before the text is made, so that the signed order says `refunded`.
  order.Set("state", "refunded");
  const std::string text = Hux::JSON::Stringify(order);
  const Routes::Route* event = Routes::Find("EVENT order-refunded");
  call.Later(0, event->handler, Json::Table({{"response-data", text}, {"response-signature", Sign(call, text)}}));
}

// All fields are optional, so an empty request changes nothing and simply returns the orders.
void ChangeShop(Call& call) {
  for (const char* name : {"next", "seconds"}) {
    if (call.data.Has(name)) call.state["shop"].Set(name, call.data[name]);
  }
  if (call.data.Has("refund")) Refund(call, call.data["refund"].Text());
  call.result = Json::List(ShopOrders(call));
}

const Routes routes({{"SHOP products", ListProducts},
                     {"SHOP buy", Buy},
                     {"SHOP finish", Finish},
                     {"EVENT shop-is-paid", MarkPaid},
                     {"SCRIPT shop", ChangeShop}});

}  // namespace

std::vector<Json> ShopOrders(Call& call) {
  std::vector<Json> orders;
  for (const auto& [id, order] : Orders(call).Members()) orders.push_back(order);
  return orders;
}

}  // namespace standins
