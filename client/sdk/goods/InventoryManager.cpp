/*
 * Keeps item counts that react to the game at once and are corrected by the backend later.
 * GetCount subtracts the pending amounts in `_used` from the stored counts, so the stored counts
 * alone are not what the player sees. Replies come back through OnSync, OnAdd or OnPurchase, and
 * pushed messages enter through Async. A sync replaces the stored counts and rebuilds `_used` from
 * the end of `_usesInSession`, whereas a pushed update settles `_used` item by item in Set.
 * Initialize has to run first, because it stores the listener and creates `_api`.
 */
#include "client/sdk/goods/InventoryManager.h"

#include <algorithm>
#include <cmath>
#include <span>
#include <stdexcept>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Debug.h"
#include "client/core/runtime/Util.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Saturate.h"
#include "engine/core/Text.h"

namespace Hux::Zentro {
namespace {

// An item that is not in the map counts as 0, and looking it up does not insert it.
std::int32_t CountIn(const std::map<std::string, std::int32_t, std::less<>>& counts, std::string_view item) {
  const std::int32_t* count = engine::FindByKey(counts, item);
  return count ? *count : 0;
}

int SignOf(std::int32_t number) { return (number > 0) - (number < 0); }

}  // namespace

void DefaultInventoryListener::OnInventoryUpdated(std::string_view item, std::int32_t quantity) {
  OnInventoryUpdated({{std::string(item), quantity}});
}
void DefaultInventoryListener::OnInventoryUpdated(const std::map<std::string, std::int32_t>& items) {
  Util::BroadcastMessage("OnInventoryUpdated", engine::WriteRecord(items));
}
void DefaultInventoryListener::OnInventorySynced(std::int32_t) { Util::BroadcastMessage("OnInventorySynced"); }
void DefaultInventoryListener::OnInventoryItemsAdded(std::int32_t, const engine::Json& items) {
  Util::BroadcastMessage("OnInventoryItemsAdded", items);
}
void DefaultInventoryListener::OnInventoryPurchaseFailed(std::int32_t) {
  Util::BroadcastMessage("OnInventoryPurchaseFailed");
}

InventoryServerConfig::InventoryServerConfig(const engine::Json& table)
    : UseInventoryMax(Dot::Bool("use_gamestore_item_max", table)) {}

// Refuses a config without a listener here, because the notifications later call it without a
// check.
void InventoryManager::Initialize(const Config& config) {
  _config = config.InventoryConfig;
  if (!_config.Listener) throw std::invalid_argument("Must provide a valid inventory listener");
  _api = std::make_shared<InventoryAPI>(*Hub().ApiEndPoint());
}

// An inventory in the login data replaces the first request. The uses recorded so far then count
// as included, so none stays pending.
void InventoryManager::Connect() {
  SetState(SubSystemState::Connecting);
  const Json inventory = Dot::Object("inventory", Hub().LoginManager->LoginData());
  if (inventory.IsTable()) {
    OnSync(0, {}, inventory, _usesInSession.size());
  } else {
    Sync();
  }
}

// The new `_api` also protects the emptied `_usesInSession`: a late sync reply would bring a
// position from the old list, which could lie past the end.
void InventoryManager::Disconnect(bool) {
  _api = std::make_shared<InventoryAPI>(*Hub().ApiEndPoint());  // drops pending requests, which may never be answered
  _data.clear();
  _used.clear();
  _usesInSession.clear();
  _overrides.clear();
  _overrideKeys.clear();
}

void InventoryManager::OnEnteredForeground() {
  if (State() == SubSystemState::Connected) Sync();
}

// Subtracts in 64 bits, because a pending gain is negative: INT32_MAX stored with -3 pending would
// overflow 32 bits. The result is limited to 0 and INT32_MAX.
std::int32_t InventoryManager::GetCount(std::string_view item) const {
  const std::int64_t count = std::int64_t{CountIn(Inventory(), item)} - CountIn(_used, item);
  return static_cast<std::int32_t>(std::clamp<std::int64_t>(count, 0, INT32_MAX));
}

std::vector<std::string> InventoryManager::ItemIDs() const {
  std::vector<std::string> ids;
  for (const auto& [item, count] : Inventory()) ids.push_back(item);
  return ids;
}

bool InventoryManager::IsEmpty() const {
  return !EverythingFree &&
         std::ranges::none_of(Inventory(), [&](const auto& item) { return GetCount(item.first) > 0; });
}

// A negative quantity passes the check, since GetCount is at least 0. `_used` changes the count
// now, and `_usesInSession` lets OnSync restore a use that a reply did not include.
bool InventoryManager::UseInGame(std::string_view item, std::int32_t quantity) {
  if (GetCount(item) < quantity) return false;
  _used[std::string(item)] += quantity;
  _usesInSession.emplace_back(item, quantity);
  _config.Listener->OnInventoryUpdated(item, quantity);
  return true;
}

InventoryAPI::Listener InventoryManager::MakeListener(void (InventoryManager::*method)(std::int32_t, const std::string&,
                                                                                       const Json&)) {
  return [this, method] { return InventoryAPI::Callback(this, method); };
}

// Stores the number of uses when the request is sent, because the reply includes these uses, but no later ones.
InventoryAPI::Listener InventoryManager::MakeSyncListener() {
  return [this]() -> InventoryAPI::Callback {
    // The inner lambda captures the size, so it is read when the outer one runs. Reading it
    // already in MakeSyncListener would deduct a use made before sending twice: in the reply and
    // again in OnSync.
    return [this, countedUses = _usesInSession.size()](std::int32_t requestId, const std::string& error,
                                                       const Json& table) {
      OnSync(requestId, error, table, countedUses);
    };
  };
}

std::int32_t InventoryManager::AddItems(const Items& items) {
  return _api->Add(items, MakeListener(&InventoryManager::OnAdd));
}
// The reply goes to OnSync and replaces the stored counts, so it has to hold the whole inventory.
std::int32_t InventoryManager::UseItems(const Items& items) { return _api->Use(items, MakeSyncListener()); }
std::int32_t InventoryManager::PurchaseItems(const Items& items, std::int32_t cost) {
  return cost < 1 ? AddItems(items) : _api->Purchase(items, cost, MakeListener(&InventoryManager::OnPurchase));
}
std::int32_t InventoryManager::Sync() { return _api->Sync(MakeSyncListener()); }

std::string InventoryManager::GetOverrideItem(std::int32_t index) const {
  if (index >= 0 && index < std::ssize(_overrideKeys)) return _overrideKeys[index];
  Debug::LogWarning("Warning: index out of range, returning empty string");
  return {};
}

void InventoryManager::AddOverride(const std::string& name, std::int32_t count) {
  _overrides[name] = count;
  _overrideKeys.push_back(name);
}

void InventoryManager::ClearOverride() {
  _overrides.clear();
  _overrideKeys.clear();
  ForceOverride = EverythingFree = false;
}

InventoryManager::Counts InventoryManager::SafeNames(const Json& table) {
  Counts counts;
  for (const auto& [item, count] : table.Members()) {
    // Rounds first, so 2.6 becomes 3, where a plain cast would give 2.
    counts[std::string(item)] = engine::Saturate<std::int32_t>(std::nearbyint(count.Number()));
  }
  return counts;
}

void InventoryManager::OnSync(std::int32_t requestId, const std::string& error, const Json& table,
                              std::size_t countedUses) {
  if (error == "nsf") return;
  if (!error.empty()) return FatalError(error);
  SetState(SubSystemState::Connected);
  _data = SafeNames(table);
  _used.clear();
  // Makes the uses after the first `countedUses` pending again. With the uses a 1, a 2, b 1 and
  // `countedUses` 1, a reply of a 4, b 1 leads to the counts a 2, b 0.
  for (const auto& [item, quantity] : std::span(_usesInSession).subspan(countedUses)) _used[item] += quantity;
  if (!table.IsTable()) {
    Debug::LogWarning("ZentroInventoryManager > data is null");
    // Depends on the reply being no table at all. An empty table is a valid inventory and gets no
    // starting items.
    if (!_config.StartingInventory.empty()) {
      Debug::Log("ZentroInventoryManager > OnSync > initializing inventory");
      AddItems(_config.StartingInventory);
    }
  }
  _config.Listener->OnInventorySynced(requestId);
}

void InventoryManager::OnAdd(std::int32_t requestId, const std::string& error, const Json& table) {
  if (!error.empty()) return SetState(SubSystemState::Error);
  // The reply holds new totals, not gains, so they are assigned. While overrides are active, they
  // go into the override counts.
  for (const auto& [item, count] : SafeNames(table)) Inventory()[item] = count;
  _config.Listener->OnInventoryItemsAdded(requestId, table);
}

void InventoryManager::OnPurchase(std::int32_t requestId, const std::string& error, const Json& table) {
  // Being unable to pay leaves the state as it is, whereas OnAdd turns other errors into the Error
  // state.
  if (error == "nsf") return _config.Listener->OnInventoryPurchaseFailed(requestId);
  OnAdd(requestId, error, table);
}

void InventoryManager::Async(const std::string& message, const Json& payload) {
  const std::string action = engine::ToLower(message);
  if (action == "update") OnUpdate(payload);
  if (action != "sync") return;
  Debug::Log("recieved sync notification");
  Sync();
}

void InventoryManager::OnUpdate(const Json& payload) {
  const std::vector<Json> singleUpdate{payload};
  std::map<std::string, std::int32_t> items;
  bool isChanged = false;
  for (const Json& update : payload.IsList() ? payload.Items() : std::span<const Json>(singleUpdate)) {
    const std::string item = Dot::String("item", update);
    const std::int32_t quantity = Dot::Integer("quantity", update, -1);
    if (item.empty()) {
      engine::log::Warning("Invalid item name ({})", item);
    } else if (quantity < 0) {
      engine::log::Warning("Invalid quantity ({}) for item {}", quantity, item);
    } else {
      // Compares what the player sees, not what is stored: with 5 stored and 2 pending, an update
      // to 3 settles the uses, and the count is 3 before and after.
      const std::int32_t countBefore = GetCount(item);
      Set(item, quantity);
      isChanged |= GetCount(item) != countBefore;
      items[item] = quantity;
    }
  }
  if (isChanged) _config.Listener->OnInventoryUpdated(items);
}

// Stores a new count from the backend. A decrease settles pending uses, and an increase settles pending gains, by the
// amount of the change.
void InventoryManager::Set(const std::string& item, std::int32_t quantity) {
  const std::int32_t oldQuantity = std::exchange(_data[item], quantity);
  std::int32_t* pendingUse = engine::FindByKey(_used, item);
  if (!pendingUse) return;
  const std::int32_t delta = quantity - oldQuantity;
  // Only opposite signs settle. From 5 to 3 with 2 pending, 0 is left. From 3 to 9 with 2 pending,
  // the 2 stay and the count is 7. From 6 to 8 with -3 pending, -1 is left and the count stays 9.
  if (delta == 0 || SignOf(delta) != -SignOf(*pendingUse)) return;
  *pendingUse += SignOf(delta) * std::min(std::abs(delta), std::abs(*pendingUse));
}

}  // namespace Hux::Zentro
