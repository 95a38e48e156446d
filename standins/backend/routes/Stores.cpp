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
#include "standins/backend/routes/StoreConfig.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

Json StoreSettings(Call& call) { return call.Get<StoreConfig>().data; }
Json& StoreRecordsOf(Call& call) { return call.state[fmt::format("stores-{}", call.Uid())]; }

// Returns all items of a store, beginning with a random selection of as many as it "shows", in their usual order. At a
// player's first visit, it selects the first ones. The others follow, because players whose alliance owns sites see
// some of them, too.
std::vector<Json> SelectItems(const Json& config, bool isFirstTime) {
  std::vector<Json> items(config["items"].Items().begin(), config["items"].Items().end());
  std::vector<Json> others;
  const std::size_t shownCount =
      static_cast<std::size_t>(config["shows"].Integer(static_cast<std::int64_t>(items.size())));
  while (items.size() > shownCount) {
    const int last = static_cast<int>(items.size()) - 1;
    const auto item = items.begin() + (isFirstTime ? last : engine::random::Range(0, last + 1));
    others.push_back(*item);
    items.erase(item);
  }
  items.insert(items.end(), others.rbegin(), others.rend());
  return items;
}

// Returns how many of the store's items the player sees.
std::size_t CountVisibleItems(Call& call, const Json& store) {
  const Json config = StoreSettings(call)["stores"][store["storeId"].Text()];
  const std::int64_t aid = config["growsBySites"].Bool() ? OwnAid(call) : 0;
  const std::int64_t extraCount = CountExtraStoreItems(call, aid);
  return std::min(static_cast<std::size_t>(config["shows"].Integer() + extraCount), store["items"].Size());
}

Json VisibleStoreData(Call& call, const Json& store) {
  if (store.IsNull()) return store;
  Json visibleStore = store.DeepCopy();
  Json items = Json::List();
  for (const Json& item : visibleStore["items"].Items() | std::views::take(CountVisibleItems(call, store)))
    items.Append(item);
  visibleStore.Set("items", items);
  return visibleStore;
}

void RenewStore(Call& call);

// Makes a new selection. Its number is part of the items' ids, so that a tap on an outdated card can't buy something
// else.
Json Restock(Call& call, std::string_view storeId, const Json& config) {
  const std::int64_t number = call.state.NewId();
  const std::int64_t interval = config["every"].Integer();
  Json items = Json::List();
  for (const Json& item : SelectItems(config, !StoreRecordsOf(call).Has(storeId))) {
    items.Append(Json::Table({{"id", fmt::format("{}-{}", number, items.Size())},
                              {"count", item["count"]},
                              {"redeemers", engine::WriteRecord(ReadGoods(call, item["redeemers"]))},
                              {"costs", engine::WriteRecord(ReadGoods(call, item["costs"]))},
                              {"buff", item["buff"].Text()}}));
  }
  const Json store = Json::Table({{"storeId", storeId},
                                  {"uid", number},
                                  {"ts", call.Now() + interval},
                                  {"cost", config["cost"]},
                                  {"items", items}});
  StoreRecordsOf(call).Set(storeId, store);
  call.Later(static_cast<double>(interval), RenewStore, Json::Table({{"storeId", storeId}, {"uid", number}}));
  return store;
}

// Returns a store with its current goods; null if there is none with that id.
Json FindOrRestock(Call& call, std::string_view storeId) {
  const Json store = StoreRecordsOf(call)[storeId];
  if (store["ts"].Integer() > call.Now()) return store;
  const Json config = StoreSettings(call)["stores"][storeId];
  return config.IsTable() ? Restock(call, storeId, config) : Json();
}

void PushStore(Call& call, std::string_view storeId) {
  const Json store = VisibleStoreData(call, FindOrRestock(call, storeId));
  call.Push("StoreManager", "refresh", Json::Table({{"result", Json::Table({{"store", store}})}}));
}

// Players who are offline get the new goods at their next login.
void RenewStore(Call& call) {
  const std::string storeId = Dot::String("storeId", call.data);
  const bool isOld = StoreRecordsOf(call)[storeId]["uid"] != call.data["uid"];
  if (isOld || !call.player.Has("session")) return;
  PushStore(call, storeId);
}

void SendStores(Call& call) {
  const std::string storeId = Dot::String("storeId", call.data);
  call.result =
      storeId.empty() ? UpdateStores(call) : Json::List({VisibleStoreData(call, FindOrRestock(call, storeId))});
}

void BuyItem(Call& call) {
  const Facts player(call);
  const Json store = FindOrRestock(call, Dot::String("storeId", call.data));
  const auto visibleItems = store["items"].Items() | std::views::take(CountVisibleItems(call, store));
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
  call.Push("StoreManager", "data-changed", Json::Table({{"result", VisibleStoreData(call, store)}}));
  call.result.Set("redeemed", item["redeemers"]);
  CountForQuests(call, call.Uid(), "Store", {std::string(store["storeId"].Text())});
}

void BuyRefresh(Call& call) {
  const std::string storeId = Dot::String("storeId", call.data);
  const Json config = StoreSettings(call)["stores"][storeId];
  const bool isPaid = config.IsTable() && Pay(call, {{"res", "hc", FindOrRestock(call, storeId)["cost"].Integer()}});
  if (isPaid) {
    call.result = VisibleStoreData(call, Restock(call, storeId, config));
  } else {
    call.Refuse("ID_UI_NSF_COMMON");
  }
}

const Routes routes({{"GET /store/fetch", SendStores},
                     {"GET /store/buyStoreItem", BuyItem},
                     {"GET /store/buyRefresh", BuyRefresh},
                     {"EVENT store-ends", RenewStore}});

}  // namespace

// The rows of chests apply to both sides, so each player gets them marked with their own side.
Json UpdateStores(Call& call) {
  const Json config = StoreSettings(call);
  Json chests = Json::List();
  for (const Json& each : config["CommanderStoreOfferConfig"].Items()) {
    Json row = each.DeepCopy();
    row.Set("faction", call.player["user"]["faction"]);
    chests.Append(row);
  }
  Json stores = Json::List({Json::Table({{"staticId", "CommanderStoreOfferConfig"}, {"data", chests}})});
  for (const auto& [id, unused] : config["stores"].Members())
    stores.Append(VisibleStoreData(call, FindOrRestock(call, id)));
  return stores;
}

void ClearStores(Call& call) { StoreRecordsOf(call) = Json::Table(); }

void SendSiteStores(Call& call, std::int64_t uid) {
  const ActingFor player(call, call.players.Find(uid));
  if (!call.player.Has("session")) return;  // others get them at login
  for (const auto& [id, config] : StoreSettings(call)["stores"].Members()) {
    if (config["growsBySites"].Bool()) PushStore(call, id);
  }
}

}  // namespace standins
