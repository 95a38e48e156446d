/*
 * Collects, starts and speeds up the orders of workshops. The commands first bring the building's
 * queues up to the time of the command, then check them, send one payload and change the queue
 * last. This order matters: a payment that throws leaves the orders where they were, and counts
 * read before the update would be stale. An order moves from waiting to ready as time passes, and
 * leaves the queue when its items are granted.
 */
#include "client/session/commands/CraftingCommands.h"

#include "client/economy/crafting/CraftUtils.h"
#include "client/economy/rush/LocalGameExchange.h"
#include "client/fx/rewards/DooberManager.h"
#include "client/kernel/WylLogger.h"
#include "client/region/data/RegionViewUtils.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/GameData.h"
#include "client/rules/economy/CraftQueue.h"
#include "client/session/commands/CommandParts.h"
#include "client/session/goods/ClientRedeemerService.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerFacts.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/view/ViewStateTracker.h"
#include "engine/core/Log.h"

namespace Zindle::Crafting {

REGISTER_CLASS(CollectBuildingCrafts, ZindleCommand);
REGISTER_CLASS(CollectCraft, ZindleCommand);
REGISTER_CLASS(Debug_FinishAllCrafts, ZindleCommand);
REGISTER_CLASS(RushCraft, ZindleCommand);
REGISTER_CLASS(StartCraft, ZindleCommand);
REGISTER_CLASS(UseItemOnCraft, ZindleCommand);

namespace {

// Returns the building of a command, after updating its queues to the time of the command.
std::shared_ptr<BuildingData> GetUpdatedWorkshop(const auto& command) {
  // Refuses for a missing building, one without queues and one without a config, so callers can
  // use craftList and Config() without testing them.
  const auto building = FindBuilding(command.baseId, command.entityId);
  if (!building || !building->craftList || !building->Config()) {
    Refuse("The building {} is not a workshop", command.entityId);
  }
  // Orders that have finished since the last update must count as ready before the caller reads
  // numReady or numQueued.
  CraftUtils::CatchUpToNow(*building, command.nowMS);
  return building;
}

// Puts the ids after the reason, as in "reason:entityId craftId".
[[noreturn]] void RefuseCraft(const auto& command, std::string_view reason) {
  Refuse("{}:{} {}", reason, command.entityId, command.craftId);
}

// Returns the queue of a command. Throws if no orders are waiting in it.
CraftData& RequireBusyQueue(const auto& command, BuildingData& building, std::string_view errorMessage) {
  CraftData* queue = CraftUtils::GetCraftData(building, command.craftId);
  // A craft without a queue and a queue with nothing waiting are treated alike. Orders that are
  // ready but not collected don't count as waiting.
  if (!queue || queue->numQueued <= 0) RefuseCraft(command, errorMessage);
  return *queue;
}

// A count of 0 adds no entry, so a reduction that finishes no order needs no special case.
void AddCraftedItems(RedeemerPayload& payload, const CraftData& queue, std::int32_t count) {
  if (count > 0) payload.redeems.push_back(CraftQueue::ResultOf(queue.craftRecipeId, count));
}

}  // namespace

// ---- Collecting

bool CollectBuildingCrafts::ExecuteClient() {
  const auto building = GetUpdatedWorkshop(*this);
  RedeemerPayload payload = MakePayload(*this);
  // Points into craftList, so the list must not grow or shrink before the second loop has run.
  std::vector<CraftData*> readyQueues;
  for (CraftData& queue : *building->craftList) {
    // A queue that can't be collected is skipped here, while CollectCraft refuses in the same
    // case. One blocked queue doesn't hold up the others.
    if (queue.numReady < 1 || CraftUtils::GetNumReadyRedeemable(queue) < 1) continue;
    AddCraftedItems(payload, queue, queue.numReady);
    readyQueues.push_back(&queue);
  }
  // One payload pays out all chosen queues, before TakeReady empties them. If it throws, none of
  // them has lost its orders.
  ClientRedeemerService::Instance().RedeemAndSpend(payload);
  const auto* views = ReactiveViewLayer::ViewStateTracker::Instance();
  for (CraftData* queue : readyQueues) {
    // Must run before the test of the view, because the orders have been paid out even if the
    // player isn't looking at the region.
    const std::int32_t count = CraftQueue::TakeReady(*queue);
    if (!views || !views->AtRegion()) continue;
    // Purely for show: the goods are granted and the queue is emptied by now.
    engine::Guarded("showing the crafted items", [&] {
      RegionViewUtils::SpawnDoobers(queue->craftRecipeId, count, DooberManager::LastTappedWorldUiPos, 1);
    });
  }
  NotifyBases();
  return true;
}

bool CollectCraft::ExecuteClient() {
  const auto building = GetUpdatedWorkshop(*this);
  CraftData* queue = CraftUtils::GetCraftData(*building, craftId);
  if (!queue || queue->numReady < 1 || CraftUtils::GetNumReadyRedeemable(*queue) < 1) {
    RefuseCraft(*this, "CollectCraft failed -- this building doesn't have ready crafts");
  }
  RedeemerPayload payload = MakePayload(*this);
  AddCraftedItems(payload, *queue, queue->numReady);
  ClientRedeemerService::Instance().RedeemAndSpend(payload);
  // The granted orders leave the queue only now, after the payment.
  CraftQueue::TakeReady(*queue);
  NotifyBases();
  return true;
}

// ---- Orders

bool StartCraft::ExecuteClient() {
  using enum CraftQueue::Obstacle;
  const auto building = GetUpdatedWorkshop(*this);
  // The same facts and the same time serve the check and the start, so both judge the queue alike.
  const CraftQueue::Workshop workshop{.building = *building->Config(), .player = LocalPlayer(), .now = nowMS};
  const CraftQueue::Obstacle obstacle = CraftQueue::ObstacleToStart(*building->craftList, craftId, amount, workshop);
  if (obstacle == NotOffered) {
    RefuseCraft(*this, "StartCraft failed -- this building doesn't contain this craftId");
  }
  // Whatever the obstacle, apart from a craft that isn't offered, the message gives the queue
  // limit.
  if (obstacle != None) {
    Refuse("StartCraft failed -- already at max craft count: {}", CraftQueue::QueueLimit(craftId, workshop.building));
  }
  // Charges for the whole amount at once, before the orders enter the queue.
  PayCosts(*this, CraftQueue::CostOf(craftId, amount), buyMissingIngredients);
  CraftQueue::Start(*building->craftList, craftId, amount, workshop);
  NotifyBases();
  return true;
}

// ---- Speeding up

bool RushCraft::ExecuteClient() {
  const auto building = GetUpdatedWorkshop(*this);
  CraftData& queue =
      RequireBusyQueue(*this, *building, "RushCraft failed -- this building doesn't have pending crafts");
  // The time left must be known first, because the price is worked out from it. Both are fields of
  // the command and are sent with it.
  timeLeft = CraftQueue::SecondsLeft(queue, nowMS);
  hcCost = LocalGameExchange::HCCostForSpeedup(timeLeft, RushCost::RushCostType::Crafting);
  WylCommon::WylLogger::GetLogger<RushCraft>().Info("RushCraft timeLeft {0} nowMS {1} craftTS {2}", timeLeft, nowMS,
                                                    queue.craftReadyTimestamp);
  if (!LocalPlayerUtils::CanAffordHardCurrency(hcCost)) {
    Refuse("RushCraft failed -- unable to afford rush cost {}", hcCost);
  }
  RedeemerPayload payload = MakePayload(*this);
  AddHCSpend(payload, hcCost);
  // Grants the waiting orders only. With 2 ready and 3 waiting, the payload holds the result of 3,
  // and the 2 are left for a collecting command.
  AddCraftedItems(payload, queue, queue.numQueued);
  ClientRedeemerService::Instance().RedeemAndSpend(payload);
  CraftQueue::TakeQueued(queue);
  NotifyBases();
  return true;
}

bool UseItemOnCraft::ExecuteClient() {
  const auto building = GetUpdatedWorkshop(*this);
  RedeemerPayload payload = MakePayload(*this);
  // Only writes the purchase into the payload. The refusals further down still cost nothing,
  // because the payload is sent after them.
  if (needsBuy && WorldRulesFacade::Instance().GetItemConfig(itemId)) {
    AddItemPurchase(payload, itemId, "Cannot afford to buy consumable to reduce duration");
  }
  CraftData& queue =
      RequireBusyQueue(*this, *building, "UseItemOnCraft failed -- this building doesn't have ready crafts");
  const auto refuse = [](std::string_view reason, std::string_view value) {
    Refuse("UseItemOnCraft failed -- {}={}", reason, value);
  };
  const auto* config = WorldRulesFacade::Instance().GetConsumableConfigData(itemId);
  if (!config) refuse("Unable to find ConsumableConfigData", itemId);
  const std::int64_t skippedTime = CraftQueue::SpeedupMS(*config);
  // A skip of 0 marks an item that doesn't speed up crafting. Refusing here keeps it from being
  // used up for nothing.
  if (skippedTime <= 0) refuse("ConsumableConfigData method not upgrade speed", config->id);
  // A bought item arrives through this same payload, so the inventory is tested only when the
  // player uses one of their own.
  if (!needsBuy && LocalPlayerUtils::GetInventoryCount(itemId) <= 0) refuse("localPlayer doesn't own enough", itemId);
  // For a bought item, this spend cancels the one that AddItemPurchase added, and what remains is
  // the price in "hc".
  RedeemerUtil::AddSpend(payload, itemId, 1);

  // The reduction is tried on a copy, because the payload needs the number of orders it finishes
  // before the payment is known to succeed.
  CraftData newQueue = queue;
  AddCraftedItems(payload, queue, CraftQueue::ApplyReduction(newQueue, skippedTime, nowMS));
  ClientRedeemerService::Instance().RedeemAndSpend(payload);
  // The shortened queue takes effect only after the payment.
  queue = newQueue;
  NotifyBases();
  return true;
}

}  // namespace Zindle::Crafting
