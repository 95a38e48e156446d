#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/sdk/goods/InventoryAPI.h"
#include "client/sdk/goods/InventoryConfig.h"
#include "client/sdk/hub/SubSystem.h"

namespace Hux::Zentro {

struct InventoryServerConfig {
  bool UseInventoryMax = false;

  InventoryServerConfig() = default;
  explicit InventoryServerConfig(const engine::Json& table);
};

// Counts the player's items. What the game uses or gains is counted immediately, and settled when the backend's own
// counts arrive. Requests return a ticket for Wait, and change the counts only when the reply arrives.
//
// Developers can override the counts.
class InventoryManager : public SubSystem {
 public:
  using Items = InventoryAPI::Items;
  using Counts = std::map<std::string, std::int32_t, std::less<>>;

  bool ForceOverride = false;   // use the override counts even if there are none
  bool EverythingFree = false;  // IsEmpty is never true

  std::int32_t GetCount(std::string_view item) const;
  std::vector<std::string> ItemIDs() const;
  bool IsEmpty() const;

  // Uses items, or adds some if the quantity is negative. Returns false if there are too few. The backend learns of it
  // from the game's own commands.
  bool UseInGame(std::string_view item, std::int32_t quantity);

  // ---- Requests
  std::int32_t AddItem(const std::string& item, std::int32_t quantity) { return AddItems({{item, quantity}}); }
  std::int32_t AddItems(const Items& items);
  std::int32_t UseItem(const std::string& item, std::int32_t quantity) { return UseItems({{item, quantity}}); }
  std::int32_t UseItems(const Items& items);
  std::int32_t PurchaseItems(const Items& items, std::int32_t cost);
  std::int32_t Sync();
  Coroutines::RoutineHandle Wait(std::int32_t requestId) { return _api->Wait(requestId); }

  // ---- Overrides
  bool IsOverriden() const { return !_overrides.empty() || ForceOverride; }
  std::int32_t OverrideCount() const { return static_cast<std::int32_t>(_overrides.size()); }
  std::string GetOverrideItem(std::int32_t index) const;  // returns an item's name; 0: the first that was added
  void Override(const Items& items) { _overrides = Counts(items.begin(), items.end()); }
  void AddOverride(const std::string& name, std::int32_t count);
  void AddOverrideKey(const std::string& key) { _overrideKeys.push_back(key); }
  void ClearOverrideKeys() { _overrideKeys.clear(); }
  void ClearOverride();

  // ---- Names of items
  static std::string SafeName(std::string name) { return name; }  // names are always strings, so nothing is converted
  static Counts SafeNames(const Json& table);
  static Json SafeHashtableNames(Json table) { return table; }

  // ---- For the hub
  void Initialize(const Config& config) override;
  void OnEnteredForeground() override;
  void Async(const std::string& message, const Json& payload) override;
  void Connect() override;
  void Disconnect(bool isLogout) override;

 private:
  Counts& Inventory() { return IsOverriden() ? _overrides : _data; }
  const Counts& Inventory() const { return IsOverriden() ? _overrides : _data; }
  void OnSync(std::int32_t requestId, const std::string& error, const Json& table, std::size_t countedUses);
  void OnAdd(std::int32_t requestId, const std::string& error, const Json& table);
  void OnPurchase(std::int32_t requestId, const std::string& error, const Json& table);
  void OnUpdate(const Json& payload);
  void Set(const std::string& item, std::int32_t quantity);
  InventoryAPI::Listener MakeListener(void (InventoryManager::*method)(std::int32_t, const std::string&, const Json&));
  InventoryAPI::Listener MakeSyncListener();

  InventoryConfig _config;
  std::shared_ptr<InventoryAPI> _api;
  Counts _data;  // as received from the backend
  Counts _used;  // used by the game, but not yet deducted in `_data`; negative: gained
  std::vector<std::pair<std::string, std::int32_t>> _usesInSession;  // all uses in this session, in order
  Counts _overrides;
  std::vector<std::string> _overrideKeys;
};

}  // namespace Hux::Zentro
