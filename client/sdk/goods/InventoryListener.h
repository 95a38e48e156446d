#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

#include "engine/core/Json.h"

namespace Hux::Zentro {

// Hears how many of each item the player has. `requestId` is what the InventoryManager gave when it was asked.
class InventoryListener {
 public:
  virtual ~InventoryListener() = default;
  virtual void OnInventoryUpdated(std::string_view item, std::int32_t quantity) = 0;        // the game used so many
  virtual void OnInventoryUpdated(const std::map<std::string, std::int32_t>& items) = 0;    // there are so many now
  virtual void OnInventorySynced(std::int32_t requestId) = 0;
  virtual void OnInventoryItemsAdded(std::int32_t requestId, const engine::Json& items) = 0;
  virtual void OnInventoryPurchaseFailed(std::int32_t requestId) = 0;  // for want of money
};

}  // namespace Hux::Zentro
