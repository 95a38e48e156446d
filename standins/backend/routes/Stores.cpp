// Stores whose goods change regularly. Each player gets their own selection, which nobody else can buy up.

#include "standins/backend/routes/Stores.h"

#include <fmt/format.h>

#include <algorithm>
#include <ranges>

#include "client/core/data/Dot.h"
#include "client/rules/goods/BuffRules.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "engine/core/Random.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/Quests.h"
#include "standins/backend/routes/Sites.h"
#include "standins/backend/routes/StorePlan.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

Json PlanOfStores(Call& call) { return call.Get<StorePlan>().plan; }
Json& ShelvesOf(Call& call) { return call.world[fmt::format("stores-{}", call.Uid())]; }

// Returns a random selection of as many goods as the store "shows", in their usual order, followed by the others, for
// additional shelves. At a player's first visit, it selects the first ones.
std::vector<Json> SelectWares(const Json& plan, bool isFirstTime) {
  std::vector<Json> wares(plan["items"].Items().begin(), plan["items"].Items().end());
  std::vector<Json> others;
  const std::size_t shownCount =
      static_cast<std::size_t>(plan["shows"].Integer(static_cast<std::int64_t>(wares.size())));
  while (wares.size() > shownCount) {
    const int last = static_cast<int>(wares.size()) - 1;
    const auto ware = wares.begin() + (isFirstTime ? last : engine::random::Range(0, last + 1));
    others.push_back(*ware);
    wares.erase(ware);
  }
  wares.insert(wares.end(), others.rbegin(), others.rend());
  return wares;
}

// Returns how many of the store's items the player sees.
std::size_t ShelvesIn(Call& call, const Json& store) {
  const Json plan = PlanOfStores(call)["stores"][store["storeId"].Text()];
  const std::int64_t aid = plan["growsBySites"].Bool() ? OwnAid(call) : 0;
  const std::int64_t won = ShelvesWonBy(call, aid);
  return std::min(static_cast<std::size_t>(plan["shows"].Integer() + won), store["items"].Size());
}

Json ShownStore(Call& call, const Json& store) {
  if (store.IsNull()) return store;
  Json visibleStore = store.DeepCopy();
  Json items = Json::List();
  for (const Json& item : visibleStore["items"].Items() | std::views::take(ShelvesIn(call, store))) items.Append(item);
  visibleStore.Set("items", items);
  return visibleStore;
}

void EndStore(Call& call);

// Makes a new selection. Its number is part of the items' ids, so that a tap on an outdated card can't buy something
// else.
Json Restock(Call& call, std::string_view storeId, const Json& plan) {
  const std::int64_t number = call.world.NewId();
  const std::int64_t interval = plan["every"].Integer();
  Json items = Json::List();
  for (const Json& ware : SelectWares(plan, !ShelvesOf(call).Has(storeId))) {
    items.Append(Json::Table({{"id", fmt::format("{}-{}", number, items.Size())},
                              {"count", ware["count"]},
                              {"redeemers", engine::WriteRecord(GoodsFor(call, ware["redeemers"]))},
                              {"costs", engine::WriteRecord(GoodsFor(call, ware["costs"]))},
                              {"buff", ware["buff"].Text()}}));
  }
  const Json store = Json::Table(
      {{"storeId", storeId}, {"uid", number}, {"ts", call.Now() + interval}, {"cost", plan["cost"]}, {"items", items}});
  ShelvesOf(call).Set(storeId, store);
  call.Later(static_cast<double>(interval), EndStore, Json::Table({{"storeId", storeId}, {"uid", number}}));
  return store;
}

// Returns a store with its current goods; null if there is none with that id.
Json StoreOf(Call& call, std::string_view storeId) {
  const Json store = ShelvesOf(call)[storeId];
  if (store["ts"].Integer() > call.Now()) return store;
  const Json plan = PlanOfStores(call)["stores"][storeId];
  return plan.IsTable() ? Restock(call, storeId, plan) : Json();
}

void PushStore(Call& call, std::string_view storeId) {
  const Json store = ShownStore(call, StoreOf(call, storeId));
  call.Push("StoreManager", "refresh", Json::Table({{"result", Json::Table({{"store", store}})}}));
}

// Players who are offline get the new goods at their next login.
void EndStore(Call& call) {
  const std::string storeId = Dot::String("storeId", call.data);
  const bool isOld = ShelvesOf(call)[storeId]["uid"] != call.data["uid"];
  if (isOld || !call.player.Has("session")) return;
  PushStore(call, storeId);
}

void SendStores(Call& call) {
  const std::string storeId = Dot::String("storeId", call.data);
  call.result = storeId.empty() ? StoresOf(call) : Json::List({ShownStore(call, StoreOf(call, storeId))});
}

void BuyItem(Call& call) {
  const Facts player(call);
  const Json store = StoreOf(call, Dot::String("storeId", call.data));
  const auto visibleItems = store["items"].Items() | std::views::take(ShelvesIn(call, store));
  const Json* found =
      engine::Find(visibleItems, Dot::String("itemId", call.data), [](const Json& item) { return item["id"].Text(); });
  if (!found) return call.Refuse();
  Json item = *found;
  const std::string_view buff = item["buff"].Text();
  const std::int64_t count = item["count"].Integer();
  const bool isOpen = count > 0 && (buff.empty() || BuffRules::IsActive(player, buff, call.NowMS()));
  if (!isOpen) return call.Refuse();
  const auto costs = engine::ReadRecord<std::vector<RedeemerObject>>(item["costs"]);
  if (!Pay(call, costs, Dot::Bool("buyThrough", call.data))) return call.Refuse("ID_UI_NSF_COMMON");
  Give(call, engine::ReadRecord<std::vector<RedeemerObject>>(item["redeemers"]));
  item.Set("count", count - 1);
  call.Push("StoreManager", "data-changed", Json::Table({{"result", ShownStore(call, store)}}));
  call.result.Set("redeemed", item["redeemers"]);
  CountForQuests(call, call.Uid(), "Store", {std::string(store["storeId"].Text())});
}

void BuyRefresh(Call& call) {
  const std::string storeId = Dot::String("storeId", call.data);
  const Json plan = PlanOfStores(call)["stores"][storeId];
  const bool isPaid = plan.IsTable() && Pay(call, {{"res", "hc", StoreOf(call, storeId)["cost"].Integer()}});
  if (isPaid) {
    call.result = ShownStore(call, Restock(call, storeId, plan));
  } else {
    call.Refuse("ID_UI_NSF_COMMON");
  }
}

const Routes routes({{"GET /store/fetch", SendStores},
                     {"GET /store/buyStoreItem", BuyItem},
                     {"GET /store/buyRefresh", BuyRefresh},
                     {"EVENT store-ends", EndStore}});

}  // namespace

// The rows of chests apply to both sides, so each player gets them marked with their own side.
Json StoresOf(Call& call) {
  const Json plan = PlanOfStores(call);
  Json chests = Json::List();
  for (const Json& each : plan["CommanderStoreOfferConfig"].Items()) {
    Json row = each.DeepCopy();
    row.Set("faction", call.player["user"]["faction"]);
    chests.Append(row);
  }
  Json stores = Json::List({Json::Table({{"staticId", "CommanderStoreOfferConfig"}, {"data", chests}})});
  for (const auto& [id, unused] : plan["stores"].Members()) stores.Append(ShownStore(call, StoreOf(call, id)));
  return stores;
}

void ClearShelves(Call& call) { ShelvesOf(call) = Json::Table(); }

void ShowShelves(Call& call) {
  for (const auto& [id, plan] : PlanOfStores(call)["stores"].Members()) {
    if (plan["growsBySites"].Bool()) PushStore(call, id);
  }
}

}  // namespace standins
