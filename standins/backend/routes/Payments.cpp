// Purchases for real money. The buyer gets the goods exactly once: the shop's receipt says who has bought what, and a
// record of the order keeps the reply for later requests.

#include <fmt/format.h>

#include <algorithm>

#include "client/core/data/DeveloperPayload.h"
#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "client/core/data/Rsa.h"
#include "engine/core/Class.h"
#include "engine/core/Text.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/Offers.h"
#include "standins/backend/routes/Pictures.h"
#include "standins/backend/routes/Quests.h"
#include "standins/backend/routes/StoreConfig.h"
#include "standins/services/Shop.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

// Orders are kept in the backend's state, not in the player's record: order id "first" is stored
// as "order-first". VerifyPayout and CompareOrders must use the same prefix to meet at the same
// record.
constexpr std::string_view kOrderPrefix = "order-";

// Returns the player's id at the shop.
std::string ExternalId(std::int64_t uid) { return fmt::format("trk-{}", uid); }
// Reverses ExternalId: "trk-42" leads to player 42, and an id without the prefix gives 0.
std::int64_t UidOf(const Hux::DeveloperPayload& payload) {
  const std::string_view id = payload.externalId;
  return id.starts_with("trk-") ? IdOf(id.substr(4)) : 0;
}

// ---- Catalog

// Includes payouts that are no longer for sale, because somebody may already have paid for them.
Json AllPayouts(Call& call) { return call.Get<StoreConfig>().data["payouts"]; }

Json FindPayout(Call& call, std::int64_t id) {
  for (const Json& payout : AllPayouts(call)["list"].Items()) {
    if (payout["payoutid"].Integer() == id) return payout;
  }
  return {};
}

// An end of zero or less means no end. With endtime 1000 a payout is on sale at 999 and over at
// 1000. A null payout, as FindPayout returns for an unknown id, is not for sale.
bool IsForSale(const Call& call, const Json& payout) {
  const std::int64_t end = payout["endtime"].Integer();
  return !payout.IsNull() && (end <= 0 || end > call.Now());
}

// Leaves out expired payouts, but not offers that this player has bought up; those are stopped by
// CheckPayout.
Json Catalog(Call& call) {
  const Json config = AllPayouts(call);
  Json payouts = Json::List();
  for (const Json& each : config["list"].Items()) {
    if (!IsForSale(call, each)) continue;
    // A plain copy of a Json shares its table, so without the deep copy the changes below would
    // end up in the store's settings.
    Json payout = each.DeepCopy();
    payout.Set("redeemers", engine::WriteRecord(ReadGoods(call, each["redeemers"])));
    payout.Set("coststring", StoreConfig::FormatPrice(payout["cost"], call.player["lang"].Text()));
    payouts.Append(payout);
  }
  const Json set = Json::Table({{"payouts", payouts}});
  return Json::Table({{"externalTrkid", ExternalId(call.Uid())},
                      {"cdn", PicturesUrl(call)},
                      {"data", Json::Table({{"tabs", config["tabs"]}, {"payoutSets", Json::List({set})}})}});
}

void SendPayouts(Call& call) { call.result = Catalog(call); }

// Asked before the player pays. A refusal carries a fresh catalog. VerifyPayout does not repeat
// these checks, so an order already paid for still brings its goods after the payout has expired.
void CheckPayout(Call& call) {
  const Json payout = FindPayout(call, Dot::Long("payoutId", call.data));
  if (!IsForSale(call, payout) || !CanBuyPayout(call, payout["payoutid"].Integer())) {
    call.Refuse("expired-payout", Catalog(call));
  }
}

// ---- Receipts

// Returns the receipt; null if the shop has not signed it.
Json ReadReceipt(const Call& call, const Json& data) {
  const std::string text = Dot::String("response-data", data);
  const Json services = ReadTable(call.package, "text/services.json");
  // The signature covers the exact text, so it is checked before parsing; one extra space makes it
  // fail. A null receipt has no order id, which makes OrderRecordOf return null as well, and both
  // callers stop there.
  const bool isSigned =
      Hux::Rsa::IsSigned(text, Dot::String("response-signature", data), services["GooglePublicKey"].Text());
  return isSigned ? Hux::JSON::Parse(text) : Json();
}

// Returns the record of an order; null if the order's id is not valid as a record's name.
Json OrderRecordOf(Call& call, const Json& receipt) {
  const std::string id = Dot::String("orderId", receipt);
  const bool isName = !id.empty() && std::ranges::all_of(id, [](char character) {
    return engine::IsAsciiLetter(character) || engine::IsAsciiDigit(character) || character == '-' || character == '.';
  });
  return isName ? call.state[std::string(kOrderPrefix) + id] : Json();
}

// Joins the two pearl counts into one entry ahead of the other goods: numOfIGC 100 and igcBonus 20
// give 120 pearls. With a sum of 0 there is no such entry.
std::vector<RedeemerObject> GoodsOf(Call& call, const Json& payout) {
  const std::int64_t pearls = payout["numOfIGC"].Integer() + payout["igcBonus"].Integer();
  std::vector<RedeemerObject> goods;
  if (pearls > 0) goods.push_back({"res", "hc", pearls});
  for (RedeemerObject& good : ReadGoods(call, payout["redeemers"])) goods.push_back(std::move(good));
  return goods;
}

// Buyer and payout are read from the payload inside the signed receipt, not from the rest of the
// request. The checks come before anything is written, so a refused receipt leaves the order as it
// was.
void VerifyPayout(Call& call) {
  const Json passThrough = Json::Table({{"passThru", true}});
  const Json receipt = ReadReceipt(call, call.data["data"]);
  const auto payload = Hux::DeveloperPayload::Parse(Dot::String("developerPayload", receipt));
  const Json payout = FindPayout(call, payload.payoutId);
  Json record = OrderRecordOf(call, receipt);
  // The payload names the payout, while productId names what was sold. Unless they agree, a cheap
  // product could bring the goods of a dearer payout.
  const bool isItsProduct = payout["thirdPartyId"] == receipt["productId"];
  if (record.IsNull() || payout.IsNull() || !isItsProduct || record["state"].Text() == "refunded") {
    return call.Refuse("ID_ZENTRO_ERROR_UNKNOWN", passThrough);
  }
  // Another player's receipt is valid but not for this caller. The order stays untouched, so its
  // buyer can still collect the goods.
  if (UidOf(payload) != call.Uid()) {
    return call.Refuse("ID_ZENTRO_ERROR_UNKNOWN", Json::Table({{"noreadd", true}}));
  }
  // The stored answer is the mark that the goods were given. Whatever must happen once per order
  // belongs inside this block.
  if (!record.Has("answer")) {
    const auto goods = GoodsOf(call, payout);
    Give(call, goods);
    CountPayoutPurchase(call, payload.payoutId);
    CountForQuests(call, call.Uid(), "Store", {});
    record.Set("state", "given");
    record.Set("times", record["times"].Integer() + 1);
    // Keeps the goods as given, so that a refund takes back these and not what the settings list
    // by then.
    record.Set("answer", Json::Table({{"success", true}, {"redeems", engine::WriteRecord(goods)}}));
  }
  call.result = record["answer"].DeepCopy();
}

// Takes back the goods of an order that the shop has refunded.
void TakeBackRefundedGoods(Call& call) {
  // The event carries the receipt's fields directly in its data, whereas VerifyPayout finds them
  // one level deeper.
  const Json receipt = ReadReceipt(call, call.data);
  Json record = OrderRecordOf(call, receipt);
  if (record.IsNull() || record["state"].Text() == "refunded") return;
  // Set before the buyer is looked up and even if nothing was given yet, so that VerifyPayout
  // refuses the receipt from now on and a repeated refund takes nothing more.
  record.Set("state", "refunded");
  const Json buyer = call.players.Find(UidOf(Hux::DeveloperPayload::Parse(Dot::String("developerPayload", receipt))));
  if (buyer.IsNull()) return;
  // TakeBack gets only the call and the goods, so the call has to stand for the buyer while it
  // runs.
  const ActingFor actor(call, buyer);
  TakeBack(call, engine::ReadRecord<std::vector<RedeemerObject>>(record["answer"]["redeems"]));
}

// ---- Comparing the shop's orders with the goods given

void CompareOrders(Call& call) {
  Json paid = Json::List();
  Json given = Json::List();
  Json missing = Json::List();
  Json twice = Json::List();
  for (const Json& order : ShopOrders(call)) {
    const Json& id = order["orderId"];
    const std::string_view state = order["state"].Text();
    const std::int64_t times = call.state[std::string(kOrderPrefix).append(id.Text())]["times"].Integer();
    if (state != "pending") paid.Append(id);
    if (times > 0) given.Append(id);
    // A refunded order without goods is not missing, though it is listed as paid. An order that is
    // paid with times 0 is missing; after VerifyPayout times is 1 and it moves to given.
    if (times == 0 && (state == "paid" || state == "finished")) missing.Append(id);
    if (times > 1) twice.Append(id);
  }
  call.result = Json::Table({{"paid", paid}, {"given", given}, {"missing", missing}, {"twice", twice}});
}

const Routes routes({{"GET /payments/payouts", SendPayouts},
                     {"POST /payments/check-payout", CheckPayout},
                     {"POST /payments/verify-payout", VerifyPayout},
                     {"POST /payments/promo-eligible", [](Call&) {}},
                     {"EVENT order-refunded", TakeBackRefundedGoods},
                     {"SCRIPT books", CompareOrders}});

}  // namespace
}  // namespace standins
