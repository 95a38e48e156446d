#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "client/sdk/goods/InventoryListener.h"

namespace Hux::Zentro {

// Broadcasts each notification to all scene objects, as a message with the name of the method.
class DefaultInventoryListener : public InventoryListener {
 public:
  void OnInventoryUpdated(std::string_view item, std::int32_t quantity) override;
  void OnInventoryUpdated(const std::map<std::string, std::int32_t>& items) override;
  void OnInventorySynced(std::int32_t requestId) override;
  void OnInventoryItemsAdded(std::int32_t requestId, const engine::Json& items) override;
  void OnInventoryPurchaseFailed(std::int32_t requestId) override;
};

struct InventoryConfig {
  std::shared_ptr<InventoryListener> Listener = std::make_shared<DefaultInventoryListener>();
  bool Enabled = true;                                    // whether there is an InventoryManager
  std::map<std::string, std::int32_t> StartingInventory;  // given to players who have no inventory on the backend yet
};

}  // namespace Hux::Zentro
