/*
 * Passes inventory updates on to static callbacks that screens can subscribe to. A map of items
 * becomes one call of OnInventoryChange per item, in the order of the ids; an empty map causes
 * none.
 */
#include "client/session/NoxInventoryListener.h"

#include "engine/core/NotifyAll.h"

namespace WYL {

engine::Action<std::string_view, std::int32_t> NoxInventoryListener::OnInventoryChange;
engine::Action<> NoxInventoryListener::OnInventoryMaxChange;

void NoxInventoryListener::NotifyMaxChanged() {
  engine::NotifyAll("NoxInventoryListener.OnInventoryMaxChange", OnInventoryMaxChange);
}

void NoxInventoryListener::OnInventoryUpdated(std::string_view item, std::int32_t quantity) {
  engine::NotifyAll("NoxInventoryListener.OnInventoryChange", OnInventoryChange, item, quantity);
}

void NoxInventoryListener::OnInventoryUpdated(const std::map<std::string, std::int32_t>& items) {
  for (const auto& [item, quantity] : items) OnInventoryUpdated(item, quantity);
}

}  // namespace WYL
