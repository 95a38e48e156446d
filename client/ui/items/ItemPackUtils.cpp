/*
 * Opens the item selector for packs and, for each pack chosen there, queues its use, shows its
 * contents flying out and notifies the caller.
 */
#include "client/ui/items/ItemPackUtils.h"

#include "client/fx/rewards/DooberManager.h"
#include "client/rules/data/DisplayableGood.h"
#include "client/session/commands/RegionCommands.h"
#include "client/session/ZindleManager.h"
#include "client/ui/items/ItemPackDataISDP.h"
#include "client/ui/items/ItemSelectorPopup.h"

void ItemPackUtils::OpenSelector(const Item& pack, std::int32_t requiredAmount, const engine::Vector3& from,
                                 const Hux::Action<>& onOpened) {
  // Captures by value, because the selector calls it after OpenSelector() has returned.
  const auto open = [from, onOpened](const Item& chosen) {
    ZindleManager::QueueCommand(std::make_shared<Zindle::Region::UseItemPack>(chosen.id));
    DooberManager::SpawnDoobersUI(from, chosen.packRedeemers);
    if (onOpened) onOpened();
  };
  ItemSelectorPopup::Open(std::make_shared<ItemPackDataISDP>(pack, requiredAmount, open));
}
