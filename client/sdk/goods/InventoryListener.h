#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

#include "engine/core/Json.h"

namespace Hux::Zentro {

// Gets notified about changes of the player's items. `requestId` is the ticket that the InventoryManager returned. But
// after InventoryManager::Sync it is the id of the web request, and for the data of a login it is 0.
class InventoryListener {
 public:
  virtual ~InventoryListener() = default;
  virtual void OnInventoryUpdated(std::string_view item, std::int32_t quantity) = 0;  // the game used `quantity` items
  virtual void OnInventoryUpdated(const std::map<std::string, std::int32_t>& items) = 0;  // new counts
  virtual void OnInventorySynced(std::int32_t requestId) = 0;
  virtual void OnInventoryItemsAdded(std::int32_t requestId, const engine::Json& items) = 0;
  virtual void OnInventoryPurchaseFailed(std::int32_t requestId) = 0;  // the player cannot pay
};

}  // namespace Hux::Zentro
