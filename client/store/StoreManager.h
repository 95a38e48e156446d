#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/rules/data/Table.h"
#include "client/sdk/goods/RedeemerItem.h"
#include "client/sdk/hub/SubSystem.h"

struct CommanderStoreOfferConfig;

// The sections of the store's window, from left to right. Count: none.
enum class StoreTab { Offers, DailyDeals, Recruits, Items, HonorStore, AllianceStore, Campaign, Currency, Count };

struct StoreItem {
  std::string storeItemId;
  std::int32_t numAvailable = 0;                 // how many times it can still be bought
  std::string title, description, iconOverride;  // empty: the good's own
  std::vector<RedeemerObject> redeemers, costs;
  std::string requiredBuff;  // only players with this buff can buy the item

  std::string ToString() const;
  bool operator==(const StoreItem&) const = default;
  static void describe(auto& type) {
    type.field("id", &StoreItem::storeItemId);
    type.field("count", &StoreItem::numAvailable);
    type.field("title", &StoreItem::title);
    type.field("desc", &StoreItem::description);
    type.field("icon", &StoreItem::iconOverride);
    type.field("redeemers", &StoreItem::redeemers);
    type.field("costs", &StoreItem::costs);
    type.field("buff", &StoreItem::requiredBuff);
  }
};

// The goods of a store, until the backend replaces them.
struct StoreData {
  std::string storeId;
  std::int64_t uid = 0;              // the backend's number for this selection of goods
  std::int64_t expireTimestamp = 0;  // seconds since 1970
  std::int32_t refreshCost = 0;      // price in "hc" for new goods
  std::vector<StoreItem> items;

  std::string ToString() const;
  static void describe(auto& type) {
    type.field("storeId", &StoreData::storeId);
    type.field("uid", &StoreData::uid);
    type.field("ts", &StoreData::expireTimestamp);
    type.field("cost", &StoreData::refreshCost);
    type.field("items", &StoreData::items);
  }
};
using StoreDataPtr = std::shared_ptr<const StoreData>;

// Holds the stores whose goods the backend replaces from time to time, with the ids "item", "pvp", "alliance" and
// "campaign", and the chests with commanders that are for sale.
class StoreManager : public Hux::Zentro::SubSystem {
 public:
  using OnStore = Hux::Action<const StoreDataPtr&>;                             // the store; null: there is none
  using OnBought = Hux::Action<const std::vector<Hux::Zentro::RedeemerItem>*>;  // received goods; null: refused
  using Offers = std::vector<const CommanderStoreOfferConfig*>;                 // valid until new offers arrive

  OnStore OnStoreChanged;  // called when the backend pushes a changed store
  Hux::Action<> OnFetchedStoreComplete;

  // Calls back immediately if the store is cached and has not expired.
  void GetStoreData(const std::string& storeId, const OnStore& cb);
  // Fetches the store from the backend, and passes it. After an error, passes the cached store. With an empty id,
  // fetches all stores and the chests for sale, and passes null.
  void Sync(const std::string& storeId, const OnStore& cb);
  bool StoreNeedsRefresh() const;  // true if no stores are cached for the current player

  // `buyThrough`: pays "hc" for what the player lacks. The backend then pushes the store with the item's new count.
  void BuyItem(const std::string& storeId, const std::string& itemId, bool buyThrough, const OnBought& cb);
  void BuyRefresh(const std::string& storeId, const OnStore& cb);  // buys new goods for "hc"; passes null if refused

  static StoreTab GetStoreTabByStoreId(std::string_view storeId);  // ignores case

  const CommanderStoreOfferConfig* GetCommanderStoreOffer(std::string_view offerId) const;  // or null
  const Table<CommanderStoreOfferConfig>& GetCommanderStoreOffers() const { return commanderStoreOfferConfig; }
  // Returns only chests that are for sale now.
  Offers GetAllCommanderStoreOffersForFaction(std::string_view faction, std::int32_t level) const;
  Offers GetTutorialOffers() const;  // returns the offers that the tutorial's current module adds to the store

  StoreManager();
  ~StoreManager() override;
  void Initialize(const Hux::Zentro::Config&) override {}
  void Connect() override;
  void Disconnect(bool isLogout) override;

 private:
  void OnFetchedStore(const std::string& error, const Json& list);
  void RefreshStoreFromData(const Json& list);
  void RefreshStaticStoreData(std::string_view staticId, const Json& record);
  StoreDataPtr AddStore(const Json& record);  // returns null and logs an error if the record is invalid
  void OnRefresh(const Json& payload);
  void OnDataChanged(const Json& payload);
  void OnChanged(const Json& record);

  Table<CommanderStoreOfferConfig> commanderStoreOfferConfig;
  std::map<std::string, StoreDataPtr, std::less<>> allStoreData;
  std::int64_t storeUID = 0;  // the player that the stores belong to; 0: none
};
