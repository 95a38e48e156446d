/*
 * Connects one building with the generic item selector: a tap on the building opens the popup with
 * a new provider, which draws the building's slots as a header and turns a chosen item into a
 * command. UpdateBuffSlots is the single path from player data to the widgets; events, the
 * per-second update, an expired rent and a failed purchase all lead there. Free and rented slots
 * form two groups, each numbered from 0, so a slot number means something only together with its
 * group. The constructor subscribes to the managers' events, and Teardown must run to undo that.
 */
#include "client/ui/items/buffs/BuffActivatorISDP.h"

#include <stdexcept>

#include "client/assets/BundleManager.h"
#include "client/core/runtime/Time.h"
#include "client/core/runtime/Util.h"
#include "client/economy/rush/LocalGameExchange.h"
#include "client/fx/FloatingTextManager.h"
#include "client/region/BaseManager.h"
#include "client/region/BuildingWindow.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/DisplayableGood.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/commands/PlayerCommands.h"
#include "client/session/goods/BuffUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/PlayerDataManager.h"
#include "client/session/ZindleManager.h"
#include "client/ui/items/ItemSelectorPopup.h"
#include "client/ui/items/ItemSelectorUtils.h"
#include "client/ui/kit/UIHelper.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

static const BuildingWindow buffActivator(BuildingConfig::BUFF_ACTIVATOR, GameElement::BUFFACTIVATOR,
                                          [](const auto& building) {
                                            ItemSelectorPopup::Open(std::make_shared<BuffActivatorISDP>(building));
                                          });

namespace {

std::int32_t UnlockedSlots(std::string_view buff) { return BuffUtils::GetBuffAmount(buff, 1); }
std::int32_t FreeSlots() { return UnlockedSlots(LocalPlayerUtils::BUFF_ACTIVATOR_FREE_SLOT); }
std::int32_t PaidSlots() { return UnlockedSlots(LocalPlayerUtils::BUFF_ACTIVATOR_HC_SLOT); }

// Zero slot times mark a free slot: BuffTimeWidget treats a record as rented as soon as either
// time is not 0.
ActiveBuffSlotHC ToWidgetData(const ActiveBuffSlot& record) { return {record, 0, 0}; }
ActiveBuffSlotHC ToWidgetData(const ActiveBuffSlotHC& record) { return record; }

// A widget's index is its slot number, while records may come in any order and have gaps. With 3
// widgets, 2 unlocked slots and one record for slot 1, widget 0 becomes unlocked, widget 1 shows
// the record and widget 2 is locked. A record for a slot that isn't unlocked is not shown.
void UpdateSlots(const std::vector<engine::Ref<BuffSlotWidget>>& widgets, std::int32_t unlocked, const auto& records) {
  for (std::int32_t i = 0; i < std::ssize(widgets); ++i) {
    BuffSlotWidget& widget = *widgets[i];
    const auto* record = engine::Find(records, i, [](const auto& each) { return each.slot; });
    if (i < unlocked && record) {
      widget.SetData(ToWidgetData(*record));
    } else {
      widget.SetLocked(i >= unlocked);
    }
  }
}

// Returns the lowest slot that accepts an item, or -1 if there is none, also when `unlocked` is 0.
std::int32_t FindSlot(std::int32_t unlocked, bool isRented, const ConsumableBuffData& slots) {
  for (std::int32_t slot = 0; slot < unlocked; ++slot) {
    if (LocalPlayerUtils::CanInsertConsumable(slot, isRented, slots)) return slot;
  }
  return -1;
}

}  // namespace

BuffActivatorISDP::BuffActivatorISDP(const std::shared_ptr<BuildingData>& building)
    : BasicISDP(building), m_buildingData(building) {
  // Without a building nothing is subscribed, so OnBuildingUpgraded, which reads m_buildingData
  // unchecked, is not called.
  if (!building) {
    engine::log::Error("BuffActivatorISDP -- Could not find building data or configuration.");
    return;
  }
  Hux::Zentro::Hub::Find<BaseManager>()->onBuildingFinalized += {this, &BuffActivatorISDP::OnBuildingUpgraded};
  PlayerDataManager::Instance()->onConsumableBuffDataUpdated += {this, &BuffActivatorISDP::UpdateBuffSlots};
}

void BuffActivatorISDP::Teardown() {  // also called after the session has ended, when its managers are gone
  if (auto* bases = Hux::Zentro::Hub::Find<BaseManager>()) {
    bases->onBuildingFinalized -= {this, &BuffActivatorISDP::OnBuildingUpgraded};
  }
  if (auto* player = PlayerDataManager::Instance()) {
    player->onConsumableBuffDataUpdated -= {this, &BuffActivatorISDP::UpdateBuffSlots};
  }
  BasicISDP::Teardown();
}

// ---- The slots

void BuffActivatorISDP::InitUI(engine::SceneObject& parent) {
  engine::SceneObject* header =
      ItemSelectorUtils::AddHeader(parent, BundleManager::Load("UI/StackablePopups/BuffsScrollGrid"));
  slotsGrid = Hux::Util::FindComponent<toolkit::Grid>(header);
  InitializeBuffSlots();
}

// Creates widgets for the maximum number of slots, not just the unlocked ones, so an upgrade only
// changes their states. They must be appended in slot order, because UpdateSlots uses the index as
// slot number.
void BuffActivatorISDP::InitializeBuffSlots() {
  engine::SceneObject* prefab = BundleManager::Load("UI/SharedComponents/Widgets/BuffSlotWidget");
  const auto addSlot = [&](Slots& slots) {
    return slots.emplace_back(UIHelper::AddChild(&slotsGrid->Owner(), prefab)->Get<BuffSlotWidget>()).Get();
  };
  for (std::int32_t slot = 0; slot < LocalBuildingUtils::GetMaxFreeBuffActivatorSlots(); ++slot) {
    addSlot(m_freeBuffSlots)->Initialize(slot);
  }
  for (std::int32_t slot = 0; slot < LocalBuildingUtils::GetMaxPaidBuffActivatorSlots(); ++slot) {
    // Passing both callbacks is what makes a widget rentable.
    addSlot(m_hcBuffSlots)
        ->Initialize(slot, {this, &BuffActivatorISDP::OnBuySlot}, {this, &BuffActivatorISDP::OnHcSlotExpired});
  }
  slotsGrid->Reposition();
  UpdateBuffSlots();
}

// Updates the slots once per second, because they also expire without an event.
void BuffActivatorISDP::UpdateDataProvider() {
  // Further calls within the same second do nothing, also if an event has already updated the
  // slots in that second.
  if (m_updateTS != Hux::Time::Now()) UpdateBuffSlots();
}

void BuffActivatorISDP::UpdateBuffSlots() {
  // The events are subscribed in the constructor, so they can arrive before InitUI has created the
  // grid.
  if (!slotsGrid) return;
  m_updateTS = Hux::Time::Now();
  // Both groups and the rent are derived from this one copy, so they agree with each other.
  const ConsumableBuffData slots = LocalPlayerUtils::CleanupConsumableData();
  UpdateSlots(m_freeBuffSlots, FreeSlots(), slots.free);
  UpdateSlots(m_hcBuffSlots, PaidSlots(), slots.hc);
  const std::int32_t rent = LocalPlayerUtils::GetCurrentHcSlotCost(slots);
  for (const auto& slot : m_hcBuffSlots) slot->RefreshCost(rent);
}

void BuffActivatorISDP::OnBuildingUpgraded(const std::shared_ptr<BuildingData>& building) {
  // The event reports other buildings too. Ids are compared because the event may pass a different
  // object for the same building.
  if (building->entityId == m_buildingData->entityId) UpdateBuffSlots();
}

// `cost` is the rent that the widget showed when it was clicked. If the command fails, the widgets
// are set from the player data again.
void BuffActivatorISDP::OnBuySlot(std::int32_t slot, std::int32_t cost) {
  const auto& base = LocalPlayerUtils::HomeBase()->baseId;
  if (!ZindleManager::TryCommand(std::make_shared<Zindle::Player::BuyActiveBuffSlot>(base, slot, cost))) {
    UpdateBuffSlots();
  }
}

// ---- The items

bool BuffActivatorISDP::ShouldIncludeItem(const ConsumableConfigData& config) const {
  return engine::ContainsText(config.tags, "buff");
}

void BuffActivatorISDP::OnSelected(const Item& item, bool needsBuy) {
  // The price is looked up only if the item has to be bought first. Being unable to pay ends the
  // call normally, without an exception.
  if (needsBuy && !LocalPlayerUtils::CanAffordHardCurrency(LocalGameExchange::HCCostForItem(item.id, 1))) {
    return FloatingTextManager::SpawnTextUI("ID_CANNOT_AFFORD");
  }
  const ConsumableBuffData slots = LocalPlayerUtils::CleanupConsumableData();
  // Free slots are filled before rented ones. If free slots 0 and 1 are taken and rented slot 0 is
  // empty, the first search gives -1, isRented becomes true, and the second search gives 0. The
  // command needs isRented as well, since 0 alone could also mean the first free slot.
  std::int32_t slot = FindSlot(FreeSlots(), /*isRented=*/false, slots);
  const bool isRented = slot < 0;
  if (isRented) slot = FindSlot(PaidSlots(), /*isRented=*/true, slots);
  if (slot < 0) {
    FloatingTextManager::SpawnTextUI("ID_NO_SLOTS_AVAILABLE");
    // Callers must expect this exception: it is how they learn that the item was not used.
    throw std::runtime_error("no slot is free");
  }
  ZindleManager::QueueCommand(std::make_shared<Zindle::Player::ActivateBuffInSlot>(
      item.id, LocalPlayerUtils::HomeBase()->baseId, needsBuy, slot, isRented));
}
