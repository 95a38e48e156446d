/*
 * Holds the store's catalog and the player's receipts, and passes orders on to GameStoreAPI. A
 * full catalog comes in through OnData and a partial one through UpdatePartly; both build items
 * with AddItems and install them with SetItems, which keeps the list and the name index in step.
 * Receipts arrive separately, at login and by message, and items read them back when they
 * calculate prices. Initialize has to run before any order, because it creates the API object that
 * orders use. One flag, shared by BuyItems and UseItems, keeps them from overlapping with a
 * pending purchase.
 */
#include "client/sdk/store/GameStoreManager.h"

#include <algorithm>
#include <stdexcept>

#include "client/core/data/Dot.h"
#include "client/core/data/StringUtil.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/rewards/CurvesManager.h"
#include "client/sdk/services/URLManager.h"
#include "client/sdk/store/GameEntitlementsManager.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

namespace Hux::Zentro {
namespace {

using engine::Json;
using engine::log::Error;

// Replies come in two shapes: a list under "redeemers", or a reply that is itself a single line.
// If that single line isn't valid, the result is empty.
GameStoreManager::Lines ReadLines(const Json& reply) {
  if (reply["redeemers"].IsList()) return Dot::List<RedeemerItem>("redeemers", reply);
  const RedeemerItem singleLine(reply);
  return singleLine.IsValid() ? GameStoreManager::Lines{singleLine} : GameStoreManager::Lines();
}

// "7^.boosts|1a.chests|9c": a version, and the hash of each category.
struct CategoryHashes {
  std::string version;
  std::vector<std::pair<std::string, std::string>> categories;  // in the string's order

  static std::optional<CategoryHashes> Read(std::string_view text) {
    CategoryHashes hashes;
    const std::size_t end = text.find('^');
    if (end == text.npos) {
      Error("Error in partial update, version seperator not found.");
      return std::nullopt;
    }
    hashes.version = text.substr(0, end);
    // Skips the '^' and the '.' after it, so the example above is split into "boosts|1a" and
    // "chests|9c". For a text that ends with '^', std::min keeps the start within the string;
    // substr would throw otherwise.
    for (const std::string& entry : StringUtil::Split(text.substr(std::min(end + 2, text.size())), '.')) {
      const std::size_t separator = entry.find('|');
      if (separator == entry.npos) {
        Error("Error, hash is missing category delimiter");
        return std::nullopt;
      }
      hashes.categories.emplace_back(entry.substr(0, separator), entry.substr(separator + 1));
    }
    return hashes;
  }
  // Reverses Read, with the categories in the same order. UpdatePartly relies on this when it
  // compares the result with the current hash as plain text.
  std::string ToText() const {
    std::string text = version + "^";
    for (const auto& [category, hash] : categories) text += "." + category + "|" + hash;
    return text;
  }
};

}  // namespace

// ---- For the hub

void GameStoreManager::Initialize(const Config& config) {
  AutoRefreshingManager::Initialize(config);
  _config = config.GameStoreConfig;
  _api.emplace(*Hub().ApiEndPoint());
  if (!Hub().URLManager) return;
  Hub().URLManager->Register("/gamestore/gift/:uid", [this](const URLRequest& request) {
    const std::int64_t uid = request.GetLong("uid");
    // Links without a positive player ID are ignored, as are links when the game has set no
    // JumpToGift action.
    if (uid > 0 && _config.JumpToGift) _config.JumpToGift(uid);
  });
}

void GameStoreManager::Connect() {
  // The receipts from the login are stored before the base class connects, so prices can already
  // take earlier purchases into account.
  UpdateGameStoreReceipts(Hub().LoginManager->LoginData()["gamestore_receipts"]);
  AutoRefreshingManager::Connect();
}

// Drops what belongs to the session but keeps the API, the configuration and the inventory
// settings. Factories go too, so they have to be registered again for the next session. Resetting
// the flag lets the next session buy even if a purchase was still waiting for its reply.
void GameStoreManager::Disconnect(bool isLogout) {
  AutoRefreshingManager::Disconnect(isLogout);
  _insideBuyTransaction = false;
  SetItems({});
  _tags.clear();
  _gameStoreReceipts.clear();
  _giftTypes.clear();
  _itemFactories.clear();
}

// Message names are matched regardless of case; a message not handled here goes to the base class
// with its original spelling.
void GameStoreManager::Async(const std::string& message, const Json& payload) {
  const std::string lowerMessage = engine::ToLower(message);
  if (lowerMessage == "partialrefresh") {
    UpdatePartly(AutoRefreshingUpdate(Name(), payload));
  } else if (lowerMessage == "receiptsrefresh") {
    UpdateGameStoreReceipts(payload);
  } else {
    AutoRefreshingManager::Async(message, payload);
  }
}

// ---- Catalog

void GameStoreManager::OnData(const Json& data, Action<bool> callback) {
  // Gift types are merged into the known ones: a type that the new data doesn't mention stays
  // until Disconnect.
  for (const auto& [name, type] : data["giftTypes"].Members()) {
    _giftTypes.insert_or_assign(std::string(name), GamestoreGiftType(type));
  }
  // Tags must be read before the items, because prices look up their tags while they are
  // constructed.
  _tags = Dot::List<GameStoreTag>("tags", data);
  if (auto* curves = Hub::Find<CurvesManager>()) {
    curves->AddCurves("gamestore", data["curves"].IsList() ? data["curves"] : Json::List());
  }
  Items items;
  // In a list, items carry their own version and category. Otherwise, "items" maps categories to
  // tables that share one version and one set ID map.
  if (data["items"].IsList()) {
    AddItems(items, data["items"], {.cdn = Dot::String("cdn", data), .versionId = {}, .setIdMap = {}}, {});
  } else {
    const UpdateValues values{Dot::String("cdn", data), Dot::String("version_id", data),
                              Dot::Object("setIdMap", data, Json::Table())};
    for (const auto& [category, tables] : data["items"].Members()) {
      AddItems(items, tables, values, std::string(category));
    }
  }
  SetItems(std::move(items));
  if (data["inventory_config"].IsTable()) inventoryConfig = InventoryServerConfig(data["inventory_config"]);
  callback(true);
}

void GameStoreManager::AddItems(Items& items, const Json& tables, const UpdateValues& values,
                                const std::string& category) const {
  for (const Json& table : tables.Items()) {
    if (!table.IsTable()) continue;
    const std::string cdn = Dot::String("cdn", table, values.cdn);
    const std::string itemCategory = category.empty() ? Dot::String("category", table) : category;
    // Factories are looked up when an item is created, so one that is registered later doesn't
    // affect items already in the catalog.
    const Factory* factory = engine::FindByKey(_itemFactories, itemCategory);
    const auto item = factory ? (*factory)(cdn, _tags, table, values.versionId, itemCategory)
                              : std::make_shared<GameStoreItem>(cdn, _tags, table, values.versionId, itemCategory);
    // A factory may return null to leave an item out. Items without a version or name are dropped
    // as well.
    if (!item || !item->IsValid()) continue;
    // Has to happen here, while the item can still be changed: the catalog holds pointers to
    // const.
    item->NameSets(values.setIdMap);
    items.push_back(item);
  }
}

// The index's keys are views of the names inside the items, and the pointer in the same entry
// keeps that name alive. try_emplace keeps the first item of a name, key and pointer together;
// overwriting just the pointer could leave the key dangling.
void GameStoreManager::SetItems(Items items) {
  _byName.clear();
  _items = std::move(items);
  for (const GameStoreItemPtr& item : _items) _byName.try_emplace(item->Name, item);
}

// Replaces the categories whose hash has changed. If the update doesn't match the current catalog, nothing changes.
bool GameStoreManager::UpdatePartly(const AutoRefreshingUpdate& update) {
  if (update.CheckHash.empty() || CheckHash().empty()) {
    Error("Missing Curr/NextHash");
    return false;
  }
  auto currentHashes = CategoryHashes::Read(CheckHash());
  const auto nextHashes = CategoryHashes::Read(update.CheckHash);
  if (!currentHashes || !nextHashes) return false;
  if (currentHashes->version != nextHashes->version) {
    Error("Different version, skipping: {} CURR: {}", update.CheckHash, CheckHash());
    return false;
  }
  const Json& tables = update.Data["items"];
  std::vector<std::string> changedCategories;
  // A category is replaced if the update has both a hash and items for it; others keep their old
  // hash, so the stored text still describes what is held. If "7^.boosts|1a.chests|9c" meets
  // "7^.boosts|2b.chests|4d" with items for boosts alone, the result is "7^.boosts|2b.chests|9c".
  // Categories that are new in the update are not added.
  for (auto& [category, hash] : currentHashes->categories) {
    const auto* nextHash = engine::Find(nextHashes->categories, category, &std::pair<std::string, std::string>::first);
    if (!nextHash || !tables.Has(category)) continue;
    // Without this check, a category that the hash names twice would have its items added twice.
    if (!engine::Contains(changedCategories, category)) changedCategories.push_back(category);
    hash = nextHash->second;
  }
  const std::string newHash = currentHashes->ToText();
  // Nothing has been modified up to here, so returning leaves the catalog as it was.
  if (newHash == CheckHash()) {
    Error("FINAL HASH EQUAL!");
    return false;
  }

  // Items that stay keep their old tags, since prices hold copies of them.
  _tags = Dot::List<GameStoreTag>("tags", update.Data);
  const UpdateValues values{Dot::String("cdn", update.Data), Dot::String("version_id", update.Data),
                            Dot::Object("setIdMap", update.Data, Json::Table())};
  // Copies pointers, not items, so unchanged categories share their objects with the old list. New
  // items go to the end, which can change the order of categories.
  Items items = _items;
  std::erase_if(items,
                [&](const GameStoreItemPtr& item) { return engine::Contains(changedCategories, item->Category); });
  for (const std::string& category : changedCategories) AddItems(items, tables[category], values, category);
  SetItems(std::move(items));
  SetCheckHash(newHash);
  // Comes last, so that whoever reacts finds the new items and hash in place.
  TriggerDataChanged();
  return true;
}

// The table replaces all earlier receipts, so an empty one clears them. Data that isn't a table
// changes nothing.
void GameStoreManager::UpdateGameStoreReceipts(const Json& data) {
  if (!data.IsTable()) return;
  _gameStoreReceipts.clear();
  for (const auto& [item, receipt] : data.Members()) {
    if (!receipt.IsNull()) _gameStoreReceipts.emplace(item, GameStoreReceipt(receipt));
  }
}

// ---- Queries

GameStoreItemPtr GameStoreManager::GetItem(std::string_view itemID) const { return engine::FindByKey(_byName, itemID); }

GameStoreManager::Items GameStoreManager::GetItemsForCategory(std::string_view category) const {
  Items items;
  std::ranges::copy_if(_items, std::back_inserter(items), [&](const auto& item) { return item->Category == category; });
  return items;
}

// Items without gift types are left out even if `types` is empty, because there is no type to
// match.
GameStoreManager::Items GameStoreManager::GetGiftableItems(const Names& types) const {
  Items items;
  std::ranges::copy_if(_items, std::back_inserter(items), [&](const GameStoreItemPtr& item) {
    const auto isRequested = [&](const std::string& type) { return types.empty() || engine::Contains(types, type); };
    return std::ranges::any_of(item->GiftTypes, isRequested);
  });
  return items;
}

// The player needs the entitlements of all the given types together. An unknown type means no,
// while types that need no entitlements pass even without a GameEntitlementsManager.
bool GameStoreManager::HasGiftEntitlement(const Names& giftTypes) const {
  Names needed;
  for (const std::string& name : giftTypes) {
    const GamestoreGiftType* type = engine::FindByKey(_giftTypes, name);
    if (!type) return false;
    needed.insert(needed.end(), type->Entitlements.begin(), type->Entitlements.end());
  }
  const auto* entitlements = Hub::Find<GameEntitlementsManager>();
  return needed.empty() || (entitlements && entitlements->HasEntitlements(needed));
}

// The pointer leads into the receipts map, which is cleared by the next update or Disconnect, so
// it shouldn't be kept.
const GameStoreReceipt* GameStoreManager::GetReceipt(std::string_view itemName) const {
  return engine::FindByKey(_gameStoreReceipts, itemName);
}

void GameStoreManager::RegisterFactory(const std::string& itemCategory, Factory factory) {
  if (!_itemFactories.emplace(itemCategory, std::move(factory)).second) {
    throw std::invalid_argument("the category " + itemCategory + " has a factory already");
  }
}

// ---- Buying and selling

void GameStoreManager::BuyItems(const Orders& buyOrders, const Callback& cb, bool translateNSF, bool autoUse) {
  if (_insideBuyTransaction) {
    constexpr const char* kNested =
        "GameStore: nested buy transactions are not allowed. Group your buy orders into one transaction.";
    Error(kNested);
    // A refused order calls back at once, before BuyItems returns.
    return cb(kNested, {});
  }
  _insideBuyTransaction = true;
  _api->BuyItems(buyOrders, autoUse, translateNSF, InSession([=, this](const std::string& error, const Json& reply) {
                   // Clears the flag when the callback ends, even by an exception. Until then it
                   // stays set, so `cb` can't start another purchase or use items from within.
                   struct End {
                     bool& isInside;
                     ~End() { isInside = false; }
                   } end{_insideBuyTransaction};
                   cb(error, ReadLines(reply));
                 }));
}

void GameStoreManager::GiftItems(const Orders& buyOrders, const std::vector<Id>& giftToIds, const GiftCallback& cb,
                                 bool translateNSF) {
  _api->GiftItems(buyOrders, giftToIds, translateNSF, [cb](const std::string& error, const Json& reply) {
    std::vector<Id> invalid;
    // The IDs of players who can't get the gift are read just for failed orders; on success the
    // list is empty.
    if (!error.empty()) {
      for (const Json& id : reply["invalidIds"].Items()) invalid.emplace_back(id);
    }
    cb(error, ReadLines(reply), invalid);
  });
}

void GameStoreManager::SellItems(const Orders& sellOrders, const Callback& cb) {
  _api->SellItems(sellOrders, [cb](const std::string& error, const Json& reply) { cb(error, ReadLines(reply)); });
}

void GameStoreManager::UseItems(const UseOrders& orders, const Json& context, const Callback& cb) {
  // Refused from the start of a purchase until its callback has returned. To use items as they are
  // bought, pass `autoUse` to BuyItems.
  if (_insideBuyTransaction) {
    constexpr const char* kNested =
        "GameStore: using an item within a buy transaction is not allowed. Either flag the "
        "item(s) as auto-use or call the BuyAndUse() API.";
    Error(kNested);
    return cb(kNested, {});
  }
  _api->UseItems(orders, context, [cb](const std::string& error, const Json& reply) { cb(error, ReadLines(reply)); });
}

}  // namespace Hux::Zentro
