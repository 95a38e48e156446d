/*
 * Caches the stores that the server sends, along with the table of commander offers, and passes on
 * purchases. Lists from the login or a fetch go through OnFetchedStore, while single stores, from
 * pushed messages or a bought refresh, go straight to AddStore. storeUID records whose stores are
 * cached: while it differs from the current user, GetStoreData fetches anew, and the next list
 * empties the cache first.
 */
#include "client/store/StoreManager.h"

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/progression/tutorial/store/NUEDataManager.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/TutorialRows.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/store/cards/CommanderStoreOfferConfig.h"
#include "engine/core/Find.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Text.h"

using Hux::Dot;
using Hux::Zentro::RedeemerItem;
using Hux::Zentro::SubSystemState;

static constexpr int kStoreApi = 1;

std::string StoreItem::ToString() const {
  return fmt::format("StoreItemId {} numAvailable {}", storeItemId, numAvailable);
}

std::string StoreData::ToString() const {
  std::string text = "Store items: ";
  for (const StoreItem& item : items) text += item.ToString() + " ";
  return text;
}

StoreManager::StoreManager() {
  On<Json>("refresh", &StoreManager::OnRefresh);
  On<Json>("data-changed", &StoreManager::OnDataChanged);
}
StoreManager::~StoreManager() = default;

// ---- The session

void StoreManager::Connect() {
  const Json list = Hub().LoginManager->LoginData()["store"];
  // The login reply may already hold the stores, which saves a fetch. Without them the state still
  // becomes connected, and GetStoreData fetches what is asked for.
  if (!LocalPlayerUtils::IsFactionless() && list.IsList()) OnFetchedStore({}, list);
  SetState(SubSystemState::Connected);
}

void StoreManager::Disconnect(bool) {
  // The stores stay in memory, but with the id at 0 they no longer match a signed-in user, so they
  // are not served from the cache after a new login.
  storeUID = 0;
  SetState(SubSystemState::Disconnected);
}

bool StoreManager::StoreNeedsRefresh() const { return storeUID != Hub().LocalUserId(); }

// ---- Stores

void StoreManager::GetStoreData(const std::string& storeId, const OnStore& cb) {
  const auto cachedStore = engine::FindByKey(allStoreData, storeId);
  // A store is expired from its timestamp on: with 1000 it is still served at 999 and fetched
  // again at 1000.
  const bool isValid = cachedStore && Hux::Time::Now() < cachedStore->expireTimestamp && !StoreNeedsRefresh();
  if (isValid) {
    // Here the callback runs before GetStoreData returns, but after a fetch it runs later. Callers
    // must cope with both.
    cb(cachedStore);
  } else {
    Sync(storeId, cb);
  }
}

void StoreManager::Sync(const std::string& storeId, const OnStore& cb) {
  Json data = Json::Table({{"api", kStoreApi}});
  // Without an id the request names no store. The lookup after the reply then finds nothing, as
  // AddStore rejects empty ids, but the stores received are cached.
  if (!storeId.empty()) data.Set("storeId", storeId);
  Hub().ApiEndPoint()->Get("/store/fetch", data,
                           InSession([this, storeId, cb](const std::string& error, const Json& list) {
                             // Must come before the lookup, as it fills the cache. After an error
                             // the callback still runs and may get the older, expired store.
                             OnFetchedStore(error, list);
                             cb(engine::FindByKey(allStoreData, storeId));
                           }));
}

void StoreManager::OnFetchedStore(const std::string& error, const Json& list) {
  if (!error.empty()) return engine::log::Error("OnFetchedStore {}", error);
  if (list.IsList()) RefreshStoreFromData(list);
  // Listeners are told even if the reply held no list, but not after an error.
  engine::NotifyAll("StoreManager.OnFetchedStoreComplete", OnFetchedStoreComplete);
}

void StoreManager::RefreshStoreFromData(const Json& list) {
  // Has to happen before storeUID is set, because from then on StoreNeedsRefresh returns false.
  if (StoreNeedsRefresh()) allStoreData.clear();  // the cached stores may be another player's
  storeUID = Hub().LocalUserId();
  for (const Json& record : list.Items()) {
    if (!record.IsTable()) continue;
    const std::string staticId = Dot::String("staticId", record);
    // A record with a staticId is a table of settings, not a store, and does not enter the store
    // cache.
    if (staticId.empty()) {
      AddStore(record);
    } else {
      RefreshStaticStoreData(staticId, record);
    }
  }
}

void StoreManager::RefreshStaticStoreData(std::string_view staticId, const Json& record) {
  if (staticId != "CommanderStoreOfferConfig") return;
  // Emptied before the rows are checked, so a record without a list leaves no offers at all, not
  // the old ones.
  commanderStoreOfferConfig.clear();
  const Json& rows = record["data"];
  if (!rows.IsList()) {
    return engine::log::Error("Can't refresh static store data because it is null for id {}", staticId);
  }
  for (const Json& row : rows.Items()) {
    const CommanderStoreOfferConfig offer(row);
    if (!offer.id.empty()) commanderStoreOfferConfig[offer.id] = offer;
  }
}

StoreDataPtr StoreManager::AddStore(const Json& record) {
  StoreDataPtr store;
  engine::Guarded("reading a store",
                  [&] { store = std::make_shared<StoreData>(engine::ReadRecord<StoreData>(record, "store")); });
  // The pointer is still null if reading failed, so both checks test it first.
  if (store && store->storeId.empty()) {
    engine::log::Error("invalid storeId for storeData={}", record.ToText());
    return nullptr;
  }
  // Puts a new object in place of the old one. Whoever still holds the earlier pointer keeps the
  // earlier data.
  if (store) allStoreData[store->storeId] = store;
  return store;
}

// The two messages differ in where the store lies: under "result.store" here, directly under
// "result" in the other.
void StoreManager::OnRefresh(const Json& payload) { OnChanged(Dot::Object("result.store", payload)); }
void StoreManager::OnDataChanged(const Json& payload) { OnChanged(Dot::Object("result", payload)); }

void StoreManager::OnChanged(const Json& record) {
  const StoreDataPtr store = record.IsTable() ? AddStore(record) : nullptr;
  if (store) engine::NotifyAll("StoreManager.OnStoreChanged", OnStoreChanged, store);
}

// ---- Purchases

void StoreManager::BuyItem(const std::string& storeId, const std::string& itemId, bool buyThrough, const OnBought& cb) {
  Hub().ApiEndPoint()->Get("/store/buyStoreItem",
                           {{"api", kStoreApi}, {"storeId", storeId}, {"itemId", itemId}, {"buyThrough", buyThrough}},
                           InSession([cb](const std::string& error, const Json& reply) {
                             if (!error.empty()) {
                               engine::log::Info("BuyItemError: {}", error);
                               // Null stands for a failed purchase. A purchase that brought no
                               // goods gives an empty list instead.
                               return cb(nullptr);
                             }
                             const auto goods = Dot::List<RedeemerItem>("redeemed", reply);
                             // The list is local to this reply, so the callback must copy what it
                             // wants to keep.
                             cb(&goods);
                           }));
}

void StoreManager::BuyRefresh(const std::string& storeId, const OnStore& cb) {
  Hub().ApiEndPoint()->Get("/store/buyRefresh", {{"api", kStoreApi}, {"storeId", storeId}},
                           InSession([this, cb](const std::string& error, const Json& record) {
                             if (!error.empty()) engine::log::Info("Buy PVP Store Refresh Error: {}", error);
                             // The reply is a single store, which also replaces the cached one, so
                             // the next GetStoreData returns the new items. The callback gets null
                             // if the purchase failed or the store can't be read.
                             cb(error.empty() ? AddStore(record) : nullptr);
                           }));
}

// ---- Tabs and chests for sale

StoreTab StoreManager::GetStoreTabByStoreId(std::string_view storeId) {
  static constexpr std::pair<std::string_view, StoreTab> kTabs[] = {
      {"item", StoreTab::Items},        {"pvp", StoreTab::HonorStore},        {"alliance", StoreTab::AllianceStore},
      {"campaign", StoreTab::Campaign}, {"recruits", StoreTab::Recruits},     {"currency", StoreTab::Currency},
      {"offers", StoreTab::Offers},     {"dailydeals", StoreTab::DailyDeals},
  };
  // The names in the table are in lower case, so "PVP" becomes "pvp" and leads to HonorStore. An
  // unknown id gives StoreTab::Count.
  const std::string id = engine::ToLower(storeId);
  const auto* tab = engine::Find(kTabs, id, &std::pair<std::string_view, StoreTab>::first);
  return tab ? tab->second : StoreTab::Count;
}

const CommanderStoreOfferConfig* StoreManager::GetCommanderStoreOffer(std::string_view offerId) const {
  return commanderStoreOfferConfig.Find(offerId);
}

StoreManager::Offers StoreManager::GetTutorialOffers() const {
  const auto progress = NUEDataManager::Tutorial();
  const auto* module = progress ? RulesFacade::Instance().GetNUEModuleConfig(progress->currentModule) : nullptr;
  Offers offers;
  if (!module) return offers;
  for (const std::string& id : module->storeGachas) {
    // Ids without a matching offer are skipped, and the others keep the order of the module.
    if (const auto* offer = GetCommanderStoreOffer(id)) offers.push_back(offer);
  }
  return offers;
}

StoreManager::Offers StoreManager::GetAllCommanderStoreOffersForFaction(std::string_view faction,
                                                                        std::int32_t level) const {
  const int now = Hux::Time::Now();
  const auto isWithin = [](int value, int from, int to) {
    // Both limits are inclusive, and a limit of 0 or less is open. Level 12 passes with 10 to 0
    // and with 10 to 12, but not with 1 to 11.
    return (from <= 0 || value >= from) && (to <= 0 || value <= to);
  };
  Offers offers;
  for (const auto& [id, offer] : commanderStoreOfferConfig) {
    const bool isVisible = offer.faction == faction && isWithin(now, offer.visibleFrom, offer.visibleTo) &&
                           isWithin(level, offer.minLevel, offer.maxLevel);
    // Points into the table that RefreshStaticStoreData clears, so callers must not keep the
    // result beyond the next refresh.
    if (isVisible) offers.push_back(&offer);
  }
  return offers;
}
