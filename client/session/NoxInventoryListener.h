#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

#include "client/sdk/goods/InventoryListener.h"
#include "engine/core/Callback.h"

namespace WYL {

// Notifies screens when the player's items change, so that they don't need the hub.
class NoxInventoryListener : public Hux::Zentro::InventoryListener {
 public:
  // Receives an item's id and its new count. But when the game itself uses an item, it receives the number used
  // instead.
  static engine::Action<std::string_view, std::int32_t> OnInventoryChange;
  static engine::Action<> OnInventoryMaxChange;  // the maximum number of an item has changed
  static void NotifyMaxChanged();

  void OnInventoryUpdated(std::string_view item, std::int32_t quantity) override;
  void OnInventoryUpdated(const std::map<std::string, std::int32_t>& items) override;
  void OnInventorySynced(std::int32_t) override {}
  void OnInventoryItemsAdded(std::int32_t, const engine::Json&) override {}
  void OnInventoryPurchaseFailed(std::int32_t) override {}
};

}  // namespace WYL
