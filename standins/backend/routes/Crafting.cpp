// Orders to the player's workshops. Client and backend bring the queues up to the time of the command by the same
// rules.

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/GameData.h"
#include "client/rules/economy/CraftQueue.h"
#include "client/rules/goods/Prices.h"
#include "engine/core/Class.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Cheats.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/Quests.h"
#include "standins/backend/routes/Region.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

// The building that a command is for, with its queues at the time of the command.
struct CraftContext {
  Call& call;
  const Json& command;
  const std::string craftId = Dot::String("craftId", command);
  // Taken once, so that catching up, prices and reductions in one command all use the same moment.
  const std::int64_t now = CommandTimeMS(call, command);
  const Facts player{call};
  Json building = FindBuilding(call, command);
  const BuildingConfig* const config = BuildingConfigOf(building);  // null if there is no such building
  // A command whose time was not taken over exactly already counts as a mismatch.
  bool matchesClient = command["nowMS"] == now;                     // whether the client has calculated the same queues
  // Must be declared after the members above: they are initialized in this order, and QueuesNow
  // reads the building, its configuration, the player and the time, and may clear `matchesClient`.
  CraftQueue::Queues queues = QueuesNow();

  // Needs a configuration, so callers must check `config` first.
  CraftQueue::Workshop AsWorkshop() const { return {.building = *config, .player = player, .now = now}; }
  // Returns the queues at the time of the command. If buffs have changed the durations, clears `matchesClient`: the
  // client updates its queues more often than the backend, and may have calculated others.
  CraftQueue::Queues QueuesNow() {
    const auto before = engine::ReadRecord<CraftQueue::Queues>(building["craftList"], "craftList");
    auto caughtUp = before;
    // Without a configuration the queues stay as they were stored.
    if (config) CraftQueue::CatchUp(caughtUp, AsWorkshop());
    // A duration that went from 60000 to 48000 while catching up clears the flag. The &= keeps a
    // mismatch in time that was found before.
    matchesClient &= std::ranges::equal(before, caughtUp, {}, &CraftData::curDurationMS, &CraftData::curDurationMS);
    return caughtUp;
  }
  // A queue that holds only finished goods is not busy: with numQueued 0 and numReady 2 the result
  // is null.
  CraftData* FindBusyQueue() {  // null if there is none
    CraftData* queue = CraftQueue::Find(queues, craftId);
    return queue && queue->numQueued > 0 ? queue : nullptr;
  }
  // Stores the queues, and gives the player finished goods.
  void Store(std::string_view message, std::int32_t count = 0) {
    // Until this line only the copy in `queues` has changed, so a handler that refuses before
    // calling Store leaves the building as it was.
    building.Set("craftList", engine::WriteRecord(queues));
    if (count > 0) Give(call, {CraftQueue::ResultOf(craftId, count)});
    // The whole base goes out before the message, so that a client with other queues is corrected
    // first.
    if (!matchesClient) SendBase(call, command);
    call.Push("BaseManager", message,
              Json::Table({{"entityId", command["entityId"]}, {"craftId", craftId}, {"numRedeemed", count}}));
  }
};

void StartCraft(Call& call, const Json& command) {
  CraftContext context{call, command};
  const std::int32_t amount = Dot::Integer("amount", command);
  // The order of these conditions matters. AsWorkshop dereferences the configuration, so that is
  // checked first, and Pay comes last, so that an order with an obstacle costs nothing.
  if (!context.config ||
      CraftQueue::ObstacleToStart(context.queues, context.craftId, amount, context.AsWorkshop()) !=
          CraftQueue::Obstacle::None ||
      !Pay(call, CraftQueue::CostOf(context.craftId, amount), Dot::Bool("buyMissingIngredients", command))) {
    return call.Refuse();
  }
  CraftQueue::Start(context.queues, context.craftId, amount, context.AsWorkshop());
  // Quests count the goods, not the orders: one order for 3 adds 3.
  CountForQuests(call, call.Uid(), "StartCraft", {context.craftId}, amount);
  context.Store("base-building-start-craft");
}

void RushCraft(Call& call, const Json& command) {
  CraftContext context{call, command};
  CraftData* queue = context.FindBusyQueue();
  if (!queue) return call.Refuse();
  // The price follows from the time left in the backend's own queue, whatever cost the client
  // names.
  const std::int32_t price = Prices::OfSpeedup(CraftQueue::SecondsLeft(*queue, context.now),
                                               RushCost::RushCostType::Crafting, context.player, context.now);
  if (!PayHardCurrency(call, price, Dot::Long("hcCost", command))) return call.Refuse();
  // TakeQueued runs before the body of Store, so the queue is already emptied when it is written,
  // and its count becomes the goods to give.
  context.Store("base-building-rush-craft", CraftQueue::TakeQueued(*queue));
}

void UseItemOnCraft(Call& call, const Json& command) {
  CraftContext context{call, command};
  CraftData* queue = context.FindBusyQueue();
  const auto* item = WorldRulesFacade::Instance().GetConsumableConfigData(Dot::String("itemId", command));
  const std::int64_t skipped = item ? CraftQueue::SpeedupMS(*item) : 0;
  // An unknown item, or one that skips no time, ends up with `skipped` at 0 and is refused.
  // PayForItem stands last so that a refused command does not use up the item.
  if (!queue || skipped <= 0 || !PayForItem(call, command)) return call.Refuse();
  // The reduction may finish some goods or none; their number goes to Store, which hands them out
  // at once.
  context.Store("base-building-item-on-craft", CraftQueue::ApplyReduction(*queue, skipped, context.now));
}

void CollectCraft(Call& call, const Json& command) {
  CraftContext context{call, command};
  // Not FindBusyQueue, because a queue whose goods are all finished has nothing queued any more
  // but can still be collected.
  CraftData* queue = CraftQueue::Find(context.queues, context.craftId);
  if (!queue || queue->numReady < 1) return call.Refuse();
  context.Store("base-building-collect-craft", CraftQueue::TakeReady(*queue));
}

// Collects from each queue of the building, with one message per recipe. Finding nothing to
// collect is no reason to refuse.
void CollectBuildingCrafts(Call& call, const Json& command) {
  CraftContext context{call, command};
  if (!context.config) return call.Refuse();
  for (CraftData& queue : context.queues) {
    if (queue.numReady < 1) continue;
    const std::int32_t count = CraftQueue::TakeReady(queue);
    Give(call, {CraftQueue::ResultOf(queue.craftRecipeId, count)});
    call.Push(
        "BaseManager", "base-building-collect-craft",
        Json::Table({{"entityId", command["entityId"]}, {"craftId", queue.craftRecipeId}, {"numRedeemed", count}}));
  }
  // Called without a count, because the loop has already given the goods; a count here would give
  // some of them twice.
  context.Store("base-building-collect-craft");
}

// Finishes what is queued in all buildings of the first base and gives it to the player. The
// stored queues are used without catching up, since the time left no longer matters, and goods
// that were ready before stay to be collected.
void CheatCrafts(Call& call, const Json&) {
  const Json base = call.player["account"]["bases"][0];
  for (Json building : base["buildingData"].Items()) {
    auto queues = engine::ReadRecord<CraftQueue::Queues>(building["craftList"], "craftList");
    for (CraftData& queue : queues) {
      const std::int32_t count = CraftQueue::TakeQueued(queue);
      if (count > 0) Give(call, {CraftQueue::ResultOf(queue.craftRecipeId, count)});
    }
    // Buildings without queues are skipped, so that they do not gain an empty list.
    if (!queues.empty()) building.Set("craftList", engine::WriteRecord(queues));
  }
  // A deep copy, so that later changes to the base do not alter the message.
  call.Push("BaseManager", "baseUpdated", base.DeepCopy());
}

const Routes routes({{"POST /world/zindleCommand/Crafting/Debug_FinishAllCrafts", DoCommand<AsDeveloper<CheatCrafts>>},
                     {"POST /world/zindleCommand/Crafting/StartCraft", DoCommand<StartCraft>},
                     {"POST /world/zindleCommand/Crafting/RushCraft", DoCommand<RushCraft>},
                     {"POST /world/zindleCommand/Crafting/UseItemOnCraft", DoCommand<UseItemOnCraft>},
                     {"POST /world/zindleCommand/Crafting/CollectCraft", DoCommand<CollectCraft>},
                     {"POST /world/zindleCommand/Crafting/CollectBuildingCrafts", DoCommand<CollectBuildingCrafts>}});

}  // namespace
}  // namespace standins
