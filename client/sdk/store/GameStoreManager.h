#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "client/sdk/goods/InventoryManager.h"
#include "client/sdk/hub/AutoRefreshingManager.h"
#include "client/sdk/store/GameStoreAPI.h"
#include "client/sdk/store/GameStoreConfig.h"

namespace Hux::Zentro {

// Sells items for in-game goods. Offers, events and alliances take their prices from here. Whether an order is possible
// is checked only by the backend.
class GameStoreManager : public AutoRefreshingManager {
 public:
  using Items = std::vector<GameStoreItemPtr>;
  using Lines = std::vector<RedeemerItem>;
  using Orders = GameStoreAPI::Orders;
  using UseOrders = std::vector<GameStoreUseOrder>;
  using Names = std::vector<std::string>;
  // Receives an error or "", and the goods that were received or are missing.
  using Callback = Action<const std::string&, const Lines&>;
  // Like Callback, but also receives the players who can't get the gift.
  using GiftCallback = Action<const std::string&, const Lines&, const std::vector<Id>&>;
  // Creates one item, for a category whose items have a class of their own.
  using Factory = Function<std::shared_ptr<GameStoreItem>, const std::string&, const std::vector<GameStoreTag>&,
                           const Json&, const std::string&, const std::string&>;

  GameStoreManager() : AutoRefreshingManager("gamestore", GameStoreAPI::GameStoreAPIVersion) {}

  // ---- Queries
  GameStoreItemPtr GetItem(std::string_view itemID) const;  // null if there is none
  const Items& GetAllItems() const { return _items; }
  Items GetItemsForCategory(std::string_view category) const;
  Items GetGiftableItems(const Names& types = {}) const;  // of any of these types; empty: all
  bool HasGiftEntitlement(const Names& giftTypes) const;
  bool UseInventoryMaxCaps() const { return inventoryConfig.UseInventoryMax; }
  const GameStoreReceipt* GetReceipt(std::string_view itemName) const;  // null if the player has never bought it
  const std::map<std::string, GameStoreReceipt, std::less<>>& GameStoreReceipts() const { return _gameStoreReceipts; }
  // Registers a factory for this session; throws if the category already has one.
  void RegisterFactory(const std::string& itemCategory, Factory factory);

  // ---- Buying and selling
  void BuyItems(const Orders& buyOrders, const Callback& cb, bool translateNSF, bool autoUse = false);
  void BuyItem(const GameStoreOrder& buyOrder, const Callback& cb, bool translateNSF, bool autoUse = false) {
    BuyItems({buyOrder}, cb, translateNSF, autoUse);
  }
  void BuyAndUseItems(const Orders& buyOrders, const Callback& cb, bool translateNSF) {
    BuyItems(buyOrders, cb, translateNSF, /*autoUse=*/true);
  }
  void BuyAndUseItem(const GameStoreOrder& buyOrder, const Callback& cb, bool translateNSF) {
    BuyAndUseItems({buyOrder}, cb, translateNSF);
  }
  void GiftItems(const Orders& buyOrders, const std::vector<Id>& giftToIds, const GiftCallback& cb, bool translateNSF);
  void GiftItem(const GameStoreOrder& buyOrder, const std::vector<Id>& giftToIds, const GiftCallback& cb,
                bool translateNSF) {
    GiftItems({buyOrder}, giftToIds, cb, translateNSF);
  }
  void SellItems(const Orders& sellOrders, const Callback& cb);
  void SellItem(const GameStoreOrder& sellOrder, const Callback& cb) { SellItems({sellOrder}, cb); }
  void UseItems(const UseOrders& orders, const Json& context, const Callback& cb);
  void UseItems(const Items& items, const Json& context, const Callback& cb) {
    UseItems(UseOrders(items.begin(), items.end()), context, cb);
  }
  void UseItem(const GameStoreItemPtr& item, const Json& context, const Callback& cb) {
    UseItems(Items{item}, context, cb);
  }

  // ---- For the hub
  void Initialize(const Config& config) override;
  void Connect() override;
  void Disconnect(bool isLogout) override;
  void Async(const std::string& message, const Json& payload) override;
  void OnData(const Json& data, Action<bool> callback) override;

 private:
  // Values that apply to all items of an update.
  struct UpdateValues {
    std::string cdn, versionId;
    Json setIdMap;
  };
  void AddItems(Items& items, const Json& tables, const UpdateValues& values, const std::string& category) const;
  void SetItems(Items items);
  bool UpdatePartly(const AutoRefreshingUpdate& update);
  void UpdateGameStoreReceipts(const Json& data);

  std::optional<GameStoreAPI> _api;
  GameStoreConfig _config;
  InventoryServerConfig inventoryConfig;
  Items _items;
  std::unordered_map<std::string_view, GameStoreItemPtr> _byName;  // the first item of each name
  std::vector<GameStoreTag> _tags;
  std::map<std::string, GameStoreReceipt, std::less<>> _gameStoreReceipts;  // by item name
  std::map<std::string, GamestoreGiftType, std::less<>> _giftTypes;
  std::map<std::string, Factory, std::less<>> _itemFactories;
  bool _insideBuyTransaction = false;
};

}  // namespace Hux::Zentro
