/*
 * Runs a building's craft orders, with one CraftData per recipe that holds finished pieces,
 * waiting orders and the end of the running order. No timer is involved: CatchUp works out from
 * the current time which orders have ended and has Finish move them to the ready pieces. So call
 * it before reading or changing queues whose running order may have ended. ObstacleToStart tells
 * whether orders may be added, and Start adds them without checking again. Throughout, a
 * craftReadyTimestamp of 0 means that nothing is running, and Start relies on this to decide
 * whether to set the clock.
 */
#include "client/rules/economy/CraftQueue.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/ClientConfig.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/CraftRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/goods/BuffRules.h"
#include "client/rules/goods/StorageRules.h"
#include "client/rules/goods/TimerBuffs.h"
#include "engine/core/Find.h"
#include "engine/core/Saturate.h"

namespace {

const CraftRecipe* FindRecipe(std::string_view id) { return RulesFacade::Instance().GetCraftRecipeConfig(id); }

// Returns how many orders fit into `time`, using single precision like the game server.
double CountOrdersWithin(std::int64_t time, std::int32_t duration) {
  // `duration` must not be 0; both callers handle that case first. A float is exact for whole
  // numbers only up to 2^24, about 4.7 hours in milliseconds, so integer division could give
  // another count for longer times.
  return std::floor(static_cast<float>(time) / static_cast<float>(duration));
}

std::int32_t LimitToQueued(const CraftData& queue, double count) {
  // The limit is applied while the count is still a double, so a huge count cannot overflow the
  // integer.
  return engine::Saturate<std::int32_t>(std::min(count, static_cast<double>(queue.numQueued)));
}

}  // namespace

// ---- Recipes

void CraftQueue::AddMissingQueues(Queues& queues, const BuildingConfig& building) {
  // Queues and recipes are matched by position: entry i takes the id of recipe i and keeps its
  // counts and times. Entries beyond the last recipe stay untouched.
  const auto& recipes = building.Craftables();
  if (queues.size() < recipes.size()) queues.resize(recipes.size());
  for (std::size_t i = 0; i < recipes.size(); ++i) queues[i].craftRecipeId = recipes[i];
}

const CraftData* CraftQueue::Find(const Queues& queues, std::string_view recipeId) {
  // An empty id would otherwise match a queue whose recipe has not been set.
  return recipeId.empty() ? nullptr : engine::Find(queues, recipeId, &CraftData::craftRecipeId);
}

CraftData* CraftQueue::Find(Queues& queues, std::string_view recipeId) {
  // Casting const away is allowed here, because the queues were passed in as mutable.
  return const_cast<CraftData*>(Find(std::as_const(queues), recipeId));
}

std::int64_t CraftQueue::TotalCount(const CraftData* queue) { return queue ? queue->GetTotalCount() : 0; }

bool CraftQueue::IsUnlocked(std::string_view recipeId, const Workshop& workshop) {
  const auto& recipes = workshop.building.Craftables();
  const CraftRecipe* recipe = engine::Contains(recipes, recipeId) ? FindRecipe(recipeId) : nullptr;
  return recipe &&
         (recipe->requiredBuffId.empty() || BuffRules::IsActive(workshop.player, recipe->requiredBuffId, workshop.now));
}

std::int32_t CraftQueue::OrderDurationMS(std::string_view recipeId, const Workshop& workshop) {
  const CraftRecipe* recipe = FindRecipe(recipeId);
  // With a duration of 0, CatchUp finishes all orders of an unknown recipe at once.
  if (!recipe) return 0;
  const DurationBuffInfo buffed = TimerBuffs::GetDurationBuffInfo(workshop.player.Buffs(), "craftTimer",
                                                                  {workshop.building.BuildingType, recipe->id},
                                                                  recipe->duration, BuffRules::ToSeconds(workshop.now));
  // The rules give seconds and the queues need milliseconds. An int32 holds about 24.8 days of
  // them; longer durations are capped there.
  return engine::Saturate<std::int32_t>(buffed.duration * 1000);
}

std::int32_t CraftQueue::QueueLimit(std::string_view recipeId, const BuildingConfig& building) {
  const auto& recipes = building.Craftables();
  const auto index = static_cast<std::size_t>(std::ranges::find(recipes, recipeId) - recipes.begin());
  // An unknown recipe gets the index recipes.size() and thus fails the check, as does a recipe
  // beyond the end of MaxCraftCounts. Both get a limit of 0, so nothing can be ordered.
  return index < std::min(recipes.size(), building.MaxCraftCounts.size()) ? building.MaxCraftCounts[index] : 0;
}

std::int32_t CraftQueue::CapOf(std::string_view recipeId, const PlayerFacts& player, std::int64_t now) {
  const CraftRecipe* recipe = FindRecipe(recipeId);
  // A nonzero maximum in the recipe takes precedence over the storage rules, which look up the
  // item under the recipe's id.
  if (recipe && recipe->inventoryMax != 0) return recipe->inventoryMax;
  return StorageRules::CapOf(WorldRulesFacade::Instance().GetItemConfig(recipeId), player, now);
}

std::vector<RedeemerObject> CraftQueue::CostOf(std::string_view recipeId, std::int32_t amount) {
  const CraftRecipe* recipe = FindRecipe(recipeId);
  // Works on a copy, so that multiplying does not change the rules. An unknown recipe yields an
  // empty cost.
  std::vector<RedeemerObject> cost = recipe ? recipe->craftReqs : std::vector<RedeemerObject>();
  for (RedeemerObject& entry : cost) entry.quantity *= amount;
  return cost;
}

RedeemerObject CraftQueue::ResultOf(std::string_view recipeId, std::int32_t amount) {
  const CraftRecipe* recipe = FindRecipe(recipeId);
  if (!recipe) return {};
  // Only type and data come from the recipe; the quantity is `amount` itself.
  return {.type = recipe->result.type, .data = recipe->result.data, .quantity = amount};
}

std::int64_t CraftQueue::SpeedupMS(const ConsumableConfigData& item) {
  static constexpr std::array<std::string_view, 2> kMethods = {"upgrade_speedup", "craft_upgrade_speedup"};
  return item.Intersects(kMethods) ? item.SkippedMS() : 0;
}

// ---- Time

void CraftQueue::CatchUp(Queues& queues, const Workshop& workshop) {
  for (CraftData& queue : queues) {
    // An order is done as soon as `now` equals its end.
    if (queue.numQueued <= 0 || queue.craftReadyTimestamp == 0 || workshop.now < queue.craftReadyTimestamp) continue;
    // Counts the orders that ended after the running one. If that ended at 10,000, each takes
    // 4,000 and it is now 19,000, floor(9,000 / 4,000) = 2 more are done, so 3 in total.
    const double furtherOrders = queue.curDurationMS > 0
                                     ? CountOrdersWithin(workshop.now - queue.craftReadyTimestamp, queue.curDurationMS)
                                     : queue.numQueued;  // they take no time
    Finish(queue, LimitToQueued(queue, furtherOrders + 1), workshop);
  }
}

// The next order gets the duration that applies now. The finished orders count as if each took as long as the first.
void CraftQueue::Finish(CraftData& queue, std::int32_t count, const Workshop& workshop) {
  queue.numReady += count;
  queue.numQueued -= count;
  // The old duration is still needed below for the orders that are now finished.
  const std::int64_t oldDuration = std::exchange(queue.curDurationMS, OrderDurationMS(queue.craftRecipeId, workshop));
  if (queue.numQueued < 1) {
    queue.craftReadyTimestamp = 0;
  } else {
    // Continues from the old end and not from now, so no time is lost between two calls. In the
    // example of CatchUp, 10,000 + 4,000 + 4,000 * 2 = 22,000 is the end of the fourth order.
    queue.craftReadyTimestamp += queue.curDurationMS + oldDuration * (count - 1);
  }
}

std::int64_t CraftQueue::EndTime(const CraftData& queue) {
  if (queue.numQueued == 0) return 0;
  // The running order ends at the timestamp and each one behind it adds a full duration: 10,000
  // with 3 queued at 4,000 gives 18,000. The product is calculated in 64 bits, as it may exceed
  // 32.
  return queue.craftReadyTimestamp + std::int64_t{queue.numQueued - 1} * queue.curDurationMS;
}

std::int32_t CraftQueue::SecondsLeft(const CraftData& queue, std::int64_t now) {
  return queue.numQueued == 0 ? 0 : BuffRules::ToSeconds(EndTime(queue) - now);
}

CraftQueue::Reduction CraftQueue::CalculateReduction(const CraftData& queue, std::int64_t reduction, std::int64_t now) {
  // What remains of the reduction once the running order is done; below 0 if it does not even
  // reach that end.
  const std::int64_t surplus = reduction - (queue.craftReadyTimestamp - now);
  if (surplus < 0) return {0, surplus};
  if (queue.curDurationMS <= 0) return {queue.numQueued, surplus};
  const double furtherOrders = CountOrdersWithin(surplus, queue.curDurationMS);
  // With 3,000 left to run, a reduction of 12,000 and 4,000 per order, the surplus is 9,000. That
  // covers 2 further orders, so 3 are completed and 1,000 is left for the next one.
  const double reductionLeft = static_cast<double>(surplus) - queue.curDurationMS * furtherOrders;
  return {LimitToQueued(queue, furtherOrders + 1), engine::Saturate<std::int64_t>(reductionLeft)};
}

// ---- Player actions

CraftQueue::Obstacle CraftQueue::ObstacleToStart(const Queues& queues, std::string_view recipeId, std::int32_t amount,
                                                 const Workshop& workshop) {
  const int maxAmount = BalanceDataFacade::Instance().Section(&BalanceData::client_config).MaxCraftAmount;
  if (amount < 1 || amount > maxAmount || !IsUnlocked(recipeId, workshop)) return Obstacle::NotOffered;
  const std::int64_t orderCount = TotalCount(Find(queues, recipeId));
  // `amount` is not part of this check: with a cap of 10 and 9 pieces in stock or in the queue,
  // more can still be ordered. A full storage is reported before the queue limit.
  if (orderCount + workshop.player.CountOf(recipeId) >= CapOf(recipeId, workshop.player, workshop.now))
    return Obstacle::StorageFull;
  // Pieces that wait to be collected take up room in the queue as well, because TotalCount
  // includes them.
  return orderCount + amount > QueueLimit(recipeId, workshop.building) ? Obstacle::AtLimit : Obstacle::None;
}

void CraftQueue::Start(Queues& queues, std::string_view recipeId, std::int32_t amount, const Workshop& workshop) {
  CraftData* queue = Find(queues, recipeId);
  if (!queue) {
    queue = &queues.emplace_back();
    queue->craftRecipeId = recipeId;
  }
  queue->numQueued += amount;
  // A running order keeps its end and duration; the new ones just line up behind it. If that end
  // had already passed without CatchUp, the new orders would count as started back then.
  if (queue->craftReadyTimestamp != 0) return;
  queue->curDurationMS = OrderDurationMS(recipeId, workshop);
  queue->craftReadyTimestamp = workshop.now + queue->curDurationMS;
}

std::int32_t CraftQueue::ApplyReduction(CraftData& queue, std::int64_t reduction, std::int64_t now) {
  // An order that is brought exactly to `now` is not counted here; the next CatchUp finishes it.
  if (queue.craftReadyTimestamp - reduction >= now) {
    queue.craftReadyTimestamp -= reduction;
    return 0;
  }
  const Reduction reduced = CalculateReduction(queue, reduction, now);
  queue.numQueued -= reduced.completed;
  // The next order starts now with the rest of the reduction already taken off: with 1,000 left
  // and 4,000 per order it ends at now + 3,000. It keeps the stored duration, unlike in Finish.
  queue.craftReadyTimestamp = queue.numQueued < 1 ? 0 : now - reduced.left + queue.curDurationMS;
  // These orders have left the queue but are not added to numReady, so the caller has to account
  // for them.
  return reduced.completed;
}

std::int32_t CraftQueue::TakeReady(CraftData& queue) {
  // If the rules no longer know the recipe, the pieces stay in the queue instead of being lost.
  return FindRecipe(queue.craftRecipeId) ? std::exchange(queue.numReady, 0) : 0;
}

std::int32_t CraftQueue::TakeQueued(CraftData& queue) {
  // Without this reset, Start would take the emptied queue for a running one and not set a new
  // end.
  queue.craftReadyTimestamp = 0;
  return std::exchange(queue.numQueued, 0);
}
