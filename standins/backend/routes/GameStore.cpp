// The store where players pay for items with goods of the game, not with real money. Each purchase of an item makes the
// next one more expensive.

#include "standins/backend/routes/GameStore.h"

#include "client/core/data/Dot.h"
#include "client/sdk/rewards/CurvesManager.h"
#include "client/sdk/store/GameStorePricing.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/Quests.h"
#include "standins/backend/routes/StoreConfig.h"

namespace standins {
namespace {

using engine::Json;
using Goods = std::vector<RedeemerObject>;
using Hux::Dot;
using Hux::Zentro::GameStorePricing;

constexpr const char *kVersion = "1", *kSet = "main";

// The result is the shared configuration itself, so callers copy what they want to change.
Json GameStoreSettings(Call& call) { return call.Get<StoreConfig>().data["gamestore"]; }

// Searches category by category and returns the first match. Null means that there is none; Sell
// then refuses, because a null item has no pricing.
Json FindItem(const Json& config, const auto& matches) {
  for (const auto& [category, items] : config["items"].Members()) {
    if (const Json* item = engine::FindIf(items.Items(), matches)) return *item;
  }
  return {};
}

// An empty id stands for the item's first pricing.
Json FindPricing(const Json& item, std::string_view id) {
  for (const Json& pricing : item["pricings"].Items()) {
    if (id.empty() || pricing["pi"].Text() == id) return pricing;
  }
  return {};
}

// Counts pieces, not purchases: buying 3 and then 2 gives 5. An item that was never bought gives
// 0.
std::int64_t CountBought(const Call& call, const Json& item) {
  return call.player["receipts"][item["name"].Text()].Integer();
}

// Computes the price of the whole quantity. The base costs come from the pricing, and ApplyCurve
// adjusts them with the number already bought and the number ordered.
Goods PriceOf(Call& call, const Json& config, const Json& item, const Json& pricing, std::int64_t quantity) {
  using Hux::Zentro::RedeemerItem;
  std::vector<RedeemerItem> lines;
  for (const RedeemerObject& cost : ReadGoods(call, pricing["b"])) {
    lines.emplace_back(cost.type, cost.data, static_cast<std::int32_t>(cost.quantity));
  }
  const auto curves = Dot::List<Hux::Zentro::CurveData>("curves", config);
  const auto* curve = engine::Find(curves, pricing["c"].Text(), &Hux::Zentro::CurveData::ID);
  // Without a matching curve the value is 1 everywhere, so it does not depend on how many were
  // bought.
  const auto valueAt = [&](float x) { return curve ? curve->CalculateValue(x) : 1; };
  Goods price;
  for (const RedeemerItem& line : GameStorePricing::ApplyCurve(
           lines, valueAt, static_cast<std::int32_t>(CountBought(call, item)), static_cast<std::int32_t>(quantity))) {
    price.push_back({line.Type, line.Data, line.Quantity});
  }
  return price;
}

// Takes the payment, gives the goods and records the purchase. Returns nothing if the order is not
// allowed or the player can't pay.
std::optional<Goods> Sell(Call& call, const Json& config, const Json& item, const Json& pricing,
                          std::int64_t quantity) {
  constexpr std::int64_t kMaxAtOnce = 100;
  const std::int64_t bought = CountBought(call, item);
  const std::int64_t limit = item["maxpurchasable"].Integer();
  // With a limit of 5 and 3 bought, 2 more are allowed (3 + 2 = 5), but 3 more are not. An item
  // without a limit in the configuration reads as 0 and can't be bought.
  const bool isAllowed = !pricing.IsNull() && quantity >= 1 && quantity <= kMaxAtOnce && bought + quantity <= limit;
  // The price depends on the number bought before this order, so it must be computed before the
  // receipt changes. Nothing is charged if the order is not allowed.
  if (!isAllowed || !Pay(call, PriceOf(call, config, item, pricing, quantity))) return {};
  Goods goods = ReadGoods(call, item["redeemers"]);
  // The configuration lists the goods for one piece: 50 of something, ordered twice, become 100.
  for (RedeemerObject& good : goods) good.quantity *= quantity;
  Give(call, goods);
  // Must precede the push, since RemainingPurchases reads the receipts.
  FindOrAddTable(call.player, "receipts").Set(item["name"].Text(), bought + quantity);
  call.Push("GameStoreManager", "receiptsrefresh", RemainingPurchases(call));
  return goods;
}

// ---- Requests

void SendGameStore(Call& call) {
  const Json config = GameStoreSettings(call);
  Json items = Json::Table();
  // Two categories "a" and "b" with 3 and 2 items give "1^.a|3.b|2".
  std::string check = std::string(kVersion) + "^";  // followed by the categories and their sizes
  for (const auto& [category, itemConfigs] : config["items"].Members()) {
    Json categoryItems = Json::List();
    for (const Json& itemConfig : itemConfigs.Items()) {
      // The fields set below would otherwise change the configuration that later purchases read.
      Json item = itemConfig.DeepCopy();
      Json pricings = Json::List();
      item.Set("redeemers", engine::WriteRecord(ReadGoods(call, itemConfig["redeemers"])));
      for (const Json& each : itemConfig["pricings"].Items()) {
        Json pricing = each.DeepCopy();
        pricing.Set("si", kSet);
        // The configuration holds costs as lines of text, which ReadGoods parses; clients get them
        // as records.
        pricing.Set("b", engine::WriteRecord(ReadGoods(call, each["b"])));
        pricings.Append(pricing);
      }
      item.Set("pricings", pricings);
      categoryItems.Append(item);
    }
    items.Set(category, categoryItems);
    check += "." + std::string(category) + "|" + std::to_string(categoryItems.Size());
  }
  call.result.Set("gamestore", Json::Table({{"version_id", kVersion},
                                            {"curves", config["curves"]},
                                            {"items", items},
                                            {"setIdMap", Json::Table({{kSet, kSet}})}}));
  call.result.Set("check", check);
}

// Buys all ordered items or none.
void Buy(Call& call) {
  const Json config = GameStoreSettings(call);
  Goods boughtGoods;
  // Orders are sold one after another, so two orders of the same item count together towards its
  // limit, and the second is priced from the raised count.
  for (const Json& order : call.data["items"].Items()) {
    const std::string id = Dot::String("pricing_id", order);
    // Without the check for an empty id, FindPricing would accept the first pricing of whatever
    // item comes first.
    const Json item =
        FindItem(config, [&](const Json& each) { return !id.empty() && !FindPricing(each, id).IsNull(); });
    const auto goods = Sell(call, config, item, FindPricing(item, id), Dot::Long("quantity", order, 1));
    if (!goods) return call.Refuse("nsf");
    boughtGoods.insert(boughtGoods.end(), goods->begin(), goods->end());
  }
  call.result.Set("redeemers", engine::WriteRecord(boughtGoods));
  CountForQuests(call, call.Uid(), "Store", {});
}

const Routes routes({{"DATA gamestore", SendGameStore},
                     {"POST /gamestore/buy", Buy},
                     {"POST /gamestore/gift", [](Call& call) { call.Refuse(); }},  // items cannot be given away
                     {"POST /gamestore/sell", [](Call& call) { call.Refuse(); }},  // items cannot be sold
                     {"POST /gamestore/use", [](Call& call) { call.Refuse(); }},   // items cannot be used by name
                     {"GET /gameentitlements/refresh",
                      [](Call& call) { call.result = call.player["ent"].DeepCopy(); }}});

}  // namespace

// Giving an entitlement that the player already has changes nothing and pushes nothing.
void GiveEntitlement(Call& call, std::string_view name) {
  Json active = FindOrAddTable(call.player, "ent.act");
  if (active.Has(name)) return;
  active.Set(name, Json::Table({{"a", true}}));
  // Sends the whole table of entitlements, not just the new one.
  call.Push("GameEntitlementsManager", "update", Json::Table({{"result", call.player["ent"].DeepCopy()}}));
}

// Lists every item of the store, bought or not. With a limit of 5 and 2 bought, "v" is 3 and "max"
// is 5.
Json RemainingPurchases(Call& call) {
  Json receipts = Json::Table();
  for (const auto& [category, items] : GameStoreSettings(call)["items"].Members()) {
    for (const Json& item : items.Items()) {
      const std::int64_t limit = item["maxpurchasable"].Integer();
      receipts.Set(item["name"].Text(), Json::Table({{"v", limit - CountBought(call, item)}, {"max", limit}}));
    }
  }
  return receipts;
}

// Finds the item by name instead of by pricing, so an empty pricing id is allowed here and selects
// the first one. The limits and the payment are those of Sell, but unlike Buy it does not count
// the purchase for quests.
std::optional<Goods> SellFromGameStore(Call& call, std::string_view itemName, std::string_view pricingId,
                                       std::int64_t quantity) {
  const Json config = GameStoreSettings(call);
  const Json item = FindItem(config, [itemName](const Json& each) { return each["name"].Text() == itemName; });
  return Sell(call, config, item, FindPricing(item, pricingId), quantity);
}

}  // namespace standins
