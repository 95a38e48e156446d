/*
 * Manages the slots in which a player activates buff items. Free and paid slots are numbered
 * separately from 0, and buffs determine how many of each are unlocked. CleanUp has to run first,
 * as Fill, Buy and NextSlotPrice take the entries that it keeps as the slots in use. Fill and Buy
 * check everything before they change the data, and return an error text, or an empty string on
 * success. Charging the price and using up the item are left to the caller.
 */
#include "client/rules/goods/SlotRules.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/goods/BuffRules.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"

namespace {

// Returns an empty string if the item can be activated. The null check must stay first, since the
// later ones read the item; Fill also relies on it.
std::string GetItemError(const ConsumableConfigData* item, std::string_view itemId, std::int32_t slot,
                         const PlayerFacts& player) {
  if (!item) return fmt::format("ActivateBuffInSlot failed -- Unable to find ConsumableConfigData={}", itemId);
  if (!engine::ContainsText(item->tags, "buff")) {
    return fmt::format("ActivateBuffInSlot failed -- consumable is not tagged as a buff={}", itemId);
  }
  if (item->duration < 1) {
    return fmt::format("ActivateBuffInSlot failed -- consumable does not have a duration > 0, item ={}", itemId);
  }
  if (slot < 0) {
    return fmt::format("ActivateBuffInSlot failed -- Invalid slot number, Cannot insert into invalid slot {}", slot);
  }
  if (item->buffs.empty()) {
    return fmt::format("ActivateBuffInSlot failed -- consumable does not provide redeemers for any buffs={}", itemId);
  }
  for (const RedeemerObject& buff : item->buffs) {
    if (!player.BuffCatalog().GetBuffDetails(buff.data)) {
      return fmt::format("ActivateBuffInSlot Warning: Trying to activate Buff '{}' == null!", buff.data);
    }
  }
  return {};
}

std::string FillFree(ConsumableBuffData& slots, const ActiveBuffSlot& filled, bool isHcSlot,
                     std::int32_t freeSlotCount) {
  if (isHcSlot) return "ActivateBuffInSlot failed - expecting free slot available, got paidslot";
  // Slot numbers start at 0, so with 2 unlocked slots only 0 and 1 pass.
  if (filled.slot >= freeSlotCount) {
    return fmt::format("ActivateBuffInSlot failed - free slot {} is not unlocked yet due to building level.",
                       filled.slot);
  }
  // An entry in the free list means that the slot is occupied, whatever its expiry, because
  // CleanUp has dropped the ended ones.
  if (engine::Contains(slots.free, filled.slot, &ActiveBuffSlot::slot)) {
    return fmt::format("ActivateBuffInSlot failed - free slot {} is not available.", filled.slot);
  }
  slots.free.push_back(filled);
  return {};
}

std::string FillPaid(ConsumableBuffData& slots, const ActiveBuffSlot& filled, bool isHcSlot, std::int32_t paidSlotCount,
                     std::int64_t now) {
  if (filled.slot >= paidSlotCount) {
    return fmt::format("ActivateBuffInSlot failed - paid slot {} is not unlocked yet due to building level.",
                       filled.slot);
  }
  // Paid slots have an entry from the time they are bought, even without an item, so a missing
  // entry means that the slot is not rented.
  ActiveBuffSlotHC* boughtSlot = engine::Find(slots.hc, filled.slot, &ActiveBuffSlotHC::slot);
  if (!boughtSlot) {
    return fmt::format("ActivateBuffInSlot failed - could not find hc slot {}, has not been unlocked and/or purchased.",
                       filled.slot);
  }
  const std::int64_t nowSeconds = (now + 999) / 1000;  // rounded up
  // This agrees with CleanUp at the same time: at 10,500 ms, CleanUp compares with second 10 and
  // keeps items that end at 11 or later, which block the slot here. Ended items were reset to 0
  // and do not.
  if (boughtSlot->expiry >= nowSeconds) {
    return fmt::format("ActivateBuffInSlot failed -- paid slot {} already has a non-expired consumable in it!",
                       filled.slot);
  }
  if (!isHcSlot) return "ActivateBuffInSlot failed - expecting paid slot available, got freeslot";
  static_cast<ActiveBuffSlot&>(*boughtSlot) = filled;  // keeps the time for which the slot is rented
  return {};
}

}  // namespace

// Returns the entries that still count. It also changes its argument: ended items are cleared from
// the paid slots in `slots` itself.
ConsumableBuffData SlotRules::CleanUp(ConsumableBuffData& slots, const PlayerFacts& player, std::int64_t now) {
  const std::int32_t nowSeconds = BuffRules::ToSeconds(now);
  const auto isUnlocked = [&](std::int32_t slot, std::string_view unlockingBuff) {
    // With a value of 1, the buff amount is the number of unlocked slots.
    return slot >= 0 && slot < BuffRules::GetBuffAmount(player, unlockingBuff, 1, now);
  };
  ConsumableBuffData cleaned;
  for (const ActiveBuffSlot& freeSlot : slots.free) {
    if (isUnlocked(freeSlot.slot, kFree) && nowSeconds < freeSlot.expiry) cleaned.free.push_back(freeSlot);
  }
  for (ActiveBuffSlotHC& paidSlot : slots.hc) {
    if (!isUnlocked(paidSlot.slot, kPaid)) continue;
    const bool isRunning = nowSeconds < paidSlot.expiry;
    if (!isRunning) static_cast<ActiveBuffSlot&>(paidSlot) = {paidSlot.slot, {}, 0, 0};  // removes only the item
    // An item may outlast the rent of its slot: the entry stays until both have ended. A rented
    // slot without an item stays as well, so that Fill can find it.
    if (isRunning || nowSeconds < paidSlot.slotExpiry) cleaned.hc.push_back(paidSlot);
  }
  return cleaned;
}

std::int32_t SlotRules::NextSlotPrice(const ConsumableBuffData& cleaned) {
  const auto& prices = BalanceDataFacade::Instance().global_values().BuffActivatorPaidSlotCost;
  if (prices.empty()) throw std::out_of_range("The balance data have no prices for slots");
  // The price depends on how many paid slots are held, not on the slot's number. With prices of 10
  // and 20, the first slot costs 10 and each further one 20. Expired entries would raise it, hence
  // the need for CleanUp.
  return prices[std::min(cleaned.hc.size(), prices.size() - 1)];
}

std::string SlotRules::Fill(ConsumableBuffData& cleaned, std::string_view itemId, std::int32_t slot, bool isHcSlot,
                            const PlayerFacts& player, std::int64_t now) {
  const ConsumableConfigData* item = WorldRulesFacade::Instance().GetConsumableConfigData(itemId);
  if (std::string error = GetItemError(item, itemId, slot, player); !error.empty()) return error;
  const ActiveBuffSlot filled{slot, item->id, item->duration, BuffRules::ToSeconds(now) + item->duration};
  const std::int32_t freeSlotCount = BuffRules::GetBuffAmount(player, kFree, 1, now);
  // The number of occupied free slots decides, not the caller's wish: while a free slot is left, a
  // request for a paid one fails. Once all are occupied, a request for a free one fails in
  // FillPaid.
  if (std::ssize(cleaned.free) < freeSlotCount) return FillFree(cleaned, filled, isHcSlot, freeSlotCount);
  return FillPaid(cleaned, filled, isHcSlot, BuffRules::GetBuffAmount(player, kPaid, 1, now), now);
}

std::string SlotRules::Buy(ConsumableBuffData& cleaned, std::int32_t slot, std::int32_t cost, const PlayerFacts& player,
                           std::int64_t now) {
  if (slot < 0 || slot >= BuffRules::GetBuffAmount(player, kPaid, 1, now)) {
    return fmt::format("BuyActiveBuffSlot failed -- Invalid slot number, Cannot unlock invalid slot {}", slot);
  }
  // `cost` is what the caller expects to pay; a price that has changed since then is refused.
  if (const std::int32_t price = NextSlotPrice(cleaned); price != cost) {
    return fmt::format("BuyActiveBuffSlot failed -- Expected cost for slot {} = {}, instead = {}", slot, price, cost);
  }
  if (engine::Contains(cleaned.hc, slot, &ActiveBuffSlotHC::slot)) {
    return fmt::format("BuyActiveBuffSlot failed -- Expected slot {} to have no ConsumableBuffData entry.", slot);
  }
  const std::int32_t duration = BalanceDataFacade::Instance().global_values().BuffActivatorPaidSlotDuration;
  // Nothing is added until all checks have passed, so a failed purchase leaves `cleaned` as it
  // was. The new entry holds only the rent; Fill adds the item.
  ActiveBuffSlotHC& bought = cleaned.hc.emplace_back();
  bought.slot = slot;
  bought.slotDuration = duration;
  bought.slotExpiry = BuffRules::ToSeconds(now) + duration;
  return {};
}
