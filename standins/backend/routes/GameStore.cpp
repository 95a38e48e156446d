// The store that sells items for goods of the game. Each purchase makes the next one more expensive.

#include "standins/backend/routes/GameStore.h"

#include "client/core/data/Dot.h"
#include "client/sdk/rewards/CurvesManager.h"
#include "client/sdk/store/GameStorePricing.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/Quests.h"
#include "standins/backend/routes/StorePlan.h"

namespace standins {
namespace {

using engine::Json;
using Goods = std::vector<RedeemerObject>;
using Hux::Dot;
using Hux::Zentro::GameStorePricing;

constexpr const char *kVersion = "1", *kSet = "main";

Json PlanOfGameStore(Call& call) { return call.Get<StorePlan>().plan["gamestore"]; }

Json FindItem(const Json& plan, const auto& matches) {
  for (const auto& [category, items] : plan["items"].Members()) {
    if (const Json* item = engine::FindIf(items.Items(), matches)) return *item;
  }
  return {};
}

Json FindPricing(const Json& item, std::string_view id) {
  for (const Json& pricing : item["pricings"].Items()) {
    if (id.empty() || pricing["pi"].Text() == id) return pricing;
  }
  return {};
}

std::int64_t CountBought(const Call& call, const Json& item) {
  return call.player["receipts"][item["name"].Text()].Integer();
}

Goods PriceOf(Call& call, const Json& plan, const Json& item, const Json& pricing, std::int64_t quantity) {
  using Hux::Zentro::RedeemerItem;
  std::vector<RedeemerItem> lines;
  for (const RedeemerObject& cost : GoodsFor(call, pricing["b"])) {
    lines.emplace_back(cost.type, cost.data, static_cast<std::int32_t>(cost.quantity));
  }
  const auto curves = Dot::List<Hux::Zentro::CurveData>("curves", plan);
  const auto* curve = engine::Find(curves, pricing["c"].Text(), &Hux::Zentro::CurveData::ID);
  const auto valueAt = [&](float x) { return curve ? curve->CalculateValue(x) : 1; };
  Goods price;
  for (const RedeemerItem& line : GameStorePricing::WithCurve(
           lines, valueAt, static_cast<std::int32_t>(CountBought(call, item)), static_cast<std::int32_t>(quantity))) {
    price.push_back({line.Type, line.Data, line.Quantity});
  }
  return price;
}

std::optional<Goods> Sell(Call& call, const Json& plan, const Json& item, const Json& pricing, std::int64_t quantity) {
  constexpr std::int64_t kMaxAtOnce = 100;
  const std::int64_t bought = CountBought(call, item);
  const std::int64_t limit = item["maxpurchasable"].Integer();
  const bool isAllowed = !pricing.IsNull() && quantity >= 1 && quantity <= kMaxAtOnce && bought + quantity <= limit;
  if (!isAllowed || !Pay(call, PriceOf(call, plan, item, pricing, quantity))) return {};
  Goods goods = GoodsFor(call, item["redeemers"]);
  for (RedeemerObject& good : goods) good.quantity *= quantity;
  Give(call, goods);
  TableAt(call.player, "receipts").Set(item["name"].Text(), bought + quantity);
  call.Push("GameStoreManager", "receiptsrefresh", ReceiptsOf(call));
  return goods;
}

// ---- Requests

void GiveStore(Call& call) {
  const Json plan = PlanOfGameStore(call);
  Json items = Json::Table();
  std::string check = std::string(kVersion) + "^";  // followed by the categories and their sizes
  for (const auto& [category, wares] : plan["items"].Members()) {
    Json categoryItems = Json::List();
    for (const Json& ware : wares.Items()) {
      Json item = ware.DeepCopy();
      Json pricings = Json::List();
      item.Set("redeemers", engine::WriteRecord(GoodsFor(call, ware["redeemers"])));
      for (const Json& each : ware["pricings"].Items()) {
        Json pricing = each.DeepCopy();
        pricing.Set("si", kSet);
        pricing.Set("b", engine::WriteRecord(GoodsFor(call, each["b"])));
        pricings.Append(pricing);
      }
      item.Set("pricings", pricings);
      categoryItems.Append(item);
    }
    items.Set(category, categoryItems);
    check += "." + std::string(category) + "|" + std::to_string(categoryItems.Size());
  }
  call.result.Set("gamestore", Json::Table({{"version_id", kVersion},
                                            {"curves", plan["curves"]},
                                            {"items", items},
                                            {"setIdMap", Json::Table({{kSet, kSet}})}}));
  call.result.Set("check", check);
}

// Buys all ordered items or none.
void Buy(Call& call) {
  const Json plan = PlanOfGameStore(call);
  Goods boughtGoods;
  for (const Json& order : call.data["items"].Items()) {
    const std::string id = Dot::String("pricing_id", order);
    const Json item = FindItem(plan, [&](const Json& each) { return !id.empty() && !FindPricing(each, id).IsNull(); });
    const auto goods = Sell(call, plan, item, FindPricing(item, id), Dot::Long("quantity", order, 1));
    if (!goods) return call.Refuse("nsf");
    boughtGoods.insert(boughtGoods.end(), goods->begin(), goods->end());
  }
  call.result.Set("redeemers", engine::WriteRecord(boughtGoods));
  CountForQuests(call, call.Uid(), "Store", {});
}

const Routes routes({{"DATA gamestore", GiveStore},
                     {"POST /gamestore/buy", Buy},
                     {"POST /gamestore/gift", [](Call& call) { call.Refuse(); }},  // items cannot be given away
                     {"POST /gamestore/sell", [](Call& call) { call.Refuse(); }},  // items cannot be sold
                     {"POST /gamestore/use", [](Call& call) { call.Refuse(); }},   // items cannot be used by name
                     {"GET /gameentitlements/refresh",
                      [](Call& call) { call.result = call.player["ent"].DeepCopy(); }}});

}  // namespace

void GiveEntitlement(Call& call, std::string_view name) {
  Json active = TableAt(call.player, "ent.act");
  if (active.Has(name)) return;
  active.Set(name, Json::Table({{"a", true}}));
  call.Push("GameEntitlementsManager", "update", Json::Table({{"result", call.player["ent"].DeepCopy()}}));
}

Json ReceiptsOf(Call& call) {
  Json receipts = Json::Table();
  for (const auto& [category, items] : PlanOfGameStore(call)["items"].Members()) {
    for (const Json& item : items.Items()) {
      const std::int64_t limit = item["maxpurchasable"].Integer();
      receipts.Set(item["name"].Text(), Json::Table({{"v", limit - CountBought(call, item)}, {"max", limit}}));
    }
  }
  return receipts;
}

std::optional<Goods> SellFromGameStore(Call& call, std::string_view itemName, std::string_view pricingId,
                                       std::int64_t quantity) {
  const Json plan = PlanOfGameStore(call);
  const Json item = FindItem(plan, [itemName](const Json& each) { return each["name"].Text() == itemName; });
  return Sell(call, plan, item, FindPricing(item, pricingId), quantity);
}

}  // namespace standins
