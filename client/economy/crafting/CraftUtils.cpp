/*
 * Connects the queues stored in building records with the rules in CraftQueue. Small helpers look
 * up a building's queues and config and pack the config, the local player and the time into a
 * Workshop, from which CraftQueue works out durations and finished orders. Nothing is cached here,
 * so results follow the current record, inventory and rules. A building without a queue list reads
 * as one with no queues, but GetCraftData() and AddCraftData() need the list to exist, which
 * InitCraftData() ensures. The recipe functions follow the UpgradesTo links from level to level.
 */
#include "client/economy/crafting/CraftUtils.h"

#include <algorithm>
#include <stdexcept>

#include "client/core/runtime/Time.h"
#include "client/region/data/BaseData.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/ClientConfig.h"
#include "client/rules/data/CraftRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/economy/CraftQueue.h"
#include "client/session/LocalPlayerFacts.h"
#include "client/session/LocalPlayerUtils.h"
#include "engine/core/Log.h"
#include "engine/core/Saturate.h"
#include "engine/core/Text.h"

namespace {

using Queues = CraftQueue::Queues;

// Gives buildings without a list a shared empty one, so that callers can loop without a null
// check. Otherwise the reference points into the record and is valid only as long as its list.
const Queues& QueuesOf(const BuildingData& building) {
  static const Queues none;
  return building.craftList ? *building.craftList : none;
}

CraftQueue::Workshop MakeWorkshop(const BuildingConfig& config, std::int64_t now) {
  return {.building = config, .player = LocalPlayer(), .now = now};
}

// Looks in the home base only. Null if the building is not there or has no config, which callers
// must check.
const BuildingConfig* ConfigOf(std::string_view entityId) {
  const auto building = LocalPlayerUtils::HomeBase()->BuildingDataForEntityId(entityId);
  return building ? building->Config() : nullptr;
}

// Adds up in 64 bits and saturates at the end, so a huge total stops at the 32-bit maximum instead
// of wrapping to a negative number.
std::int32_t Sum(const Queues& queues, std::int32_t CraftData::*count) {
  std::int64_t sum = 0;
  for (const CraftData& queue : queues) sum += queue.*count;
  return engine::Saturate<std::int32_t>(static_cast<double>(sum));
}

// Returns the recipes that `next` has in addition to those of the lower level `before`.
std::vector<std::string> AddedRecipes(const BuildingConfig& before, const BuildingConfig& next) {
  const auto& recipes = next.Craftables();
  // Relies on a level listing the recipes of the lower one first: from "cord|net" to
  // "cord|net|lamp", two are skipped and "lamp" is left. The minimum keeps the start within the
  // list if the next level has fewer recipes; the result is then empty.
  const auto oldCount = static_cast<std::ptrdiff_t>(std::min(before.Craftables().size(), recipes.size()));
  return {recipes.begin() + oldCount, recipes.end()};
}

// Null ends the loops over the levels below.
const BuildingConfig* NextLevel(const BuildingConfig& config) {
  return RulesFacade::Instance().GetBuildingConfig(config.UpgradesTo, /*allowInvalid=*/false);
}

}  // namespace

// ---- The queues of a building

void CraftUtils::InitCraftData(BuildingData& building) {
  // An existing list is kept, and with it the orders in progress.
  if (!building.craftList) building.craftList.emplace();
  if (const BuildingConfig* config = building.Config()) CraftQueue::AddMissingQueues(*building.craftList, *config);
}

bool CraftUtils::HasCraftData(const BuildingData& building) { return !QueuesOf(building).empty(); }

CraftData* CraftUtils::GetCraftData(BuildingData& building, std::string_view recipeId) {
  return building.craftList ? CraftQueue::Find(*building.craftList, recipeId) : nullptr;
}

std::int32_t CraftUtils::GetCraftIndex(const BuildingData& building, std::string_view recipeId) {
  const Queues& queues = QueuesOf(building);
  const CraftData* queue = CraftQueue::Find(queues, recipeId);
  // The queues lie in one contiguous array, so the distance from its start is the index.
  return queue ? static_cast<std::int32_t>(queue - queues.data()) : -1;
}

std::int32_t CraftUtils::AddCraftData(BuildingData& building, std::string_view recipeId) {
  if (!building.craftList) return -1;
  // Appends without looking for a queue of the same recipe. The array may move as it grows, which
  // invalidates pointers from GetCraftData().
  building.craftList->emplace_back().craftRecipeId = recipeId;
  return static_cast<std::int32_t>(building.craftList->size()) - 1;
}

void CraftUtils::CatchUpToNow(BuildingData& building, std::int64_t now) {
  // Also guarantees that the list exists before it is dereferenced below.
  if (!HasCraftData(building)) return;
  if (const BuildingConfig* config = building.Config()) {
    CraftQueue::CatchUp(*building.craftList, MakeWorkshop(*config, now));
  }
}

void CraftUtils::SetCraftDone(CraftData& queue, std::int32_t count, std::string_view entityId) {
  if (const BuildingConfig* config = ConfigOf(entityId)) {
    CraftQueue::Finish(queue, count, MakeWorkshop(*config, Hux::Time::NowMS()));
  }
}

std::int32_t CraftUtils::GetNumReady(const BuildingData& building) {
  return Sum(QueuesOf(building), &CraftData::numReady);
}
std::int32_t CraftUtils::GetNumPending(const BuildingData& building) {
  return Sum(QueuesOf(building), &CraftData::numQueued);
}

std::int32_t CraftUtils::GetNumReadyRedeemable(const CraftData& queue) {
  // Ready orders of a recipe that has left the rules stay in the queue but count as 0 here.
  if (RulesFacade::Instance().GetCraftRecipeConfig(queue.craftRecipeId)) return queue.numReady;
  engine::log::Error("CraftUtils::GetNumReadyRedeemable failed to get craft config for {}", queue.craftRecipeId);
  return 0;
}

std::int32_t CraftUtils::GetNumQueuedRedeemable(const CraftData& queue) { return queue.numQueued; }

bool CraftUtils::CanCollectReadyCrafts(const BuildingData& building) {
  return std::ranges::any_of(QueuesOf(building), [](const CraftData& queue) {
    // Checking numReady first keeps empty queues of removed recipes from logging an error.
    return queue.numReady > 0 && GetNumReadyRedeemable(queue) > 0;
  });
}

// ---- Time

std::int32_t CraftUtils::GetCraftDurationMS(std::string_view recipeId, std::string_view entityId) {
  const BuildingConfig* config = ConfigOf(entityId);
  return config ? CraftQueue::OrderDurationMS(recipeId, MakeWorkshop(*config, Hux::Time::NowMS())) : 0;
}

std::int32_t CraftUtils::GetCraftTimeLeft(const CraftData& queue, std::int64_t now) {
  return CraftQueue::SecondsLeft(queue, now < 0 ? Hux::Time::NowMS() : now);
}

std::int64_t CraftUtils::GetAllCraftsCompleteTimestamp(const CraftData& queue) { return CraftQueue::EndTime(queue); }

std::int64_t CraftUtils::GetAllCraftsCompleteTimestamp(const BuildingData& building) {
  // Idle queues end at 0, so the result stays 0 if no queue is running.
  std::int64_t latestEnd = 0;
  for (const CraftData& queue : QueuesOf(building)) latestEnd = std::max(latestEnd, CraftQueue::EndTime(queue));
  return latestEnd;
}

std::int32_t CraftUtils::GetNumCompletedByReduction(const CraftData& queue, std::int64_t reduction, std::int64_t now,
                                                    std::int64_t& timeLeft) {
  // Only calculates: the queue is const and keeps its orders and times.
  const CraftQueue::Reduction result = CraftQueue::CalculateReduction(queue, reduction, now);
  timeLeft = result.left;
  return result.completed;
}

// ---- Limits

std::int32_t CraftUtils::GetMaxCraftCount(const BuildingData& building, std::string_view recipeId) {
  const BuildingConfig* config = building.Config();
  return config ? CraftQueue::QueueLimit(recipeId, *config) : 0;
}

std::int32_t CraftUtils::GetMaxStorage(std::string_view recipeId) {
  return CraftQueue::CapOf(recipeId, LocalPlayer(), Hux::Time::NowMS());
}

std::int32_t CraftUtils::GetStorageRemaining(std::string_view recipeId) {
  // An inventory above the limit gives 0, not a negative number. Orders in queues are not
  // subtracted here, unlike in CanCraft().
  return std::max(0, GetMaxStorage(recipeId) - LocalPlayerUtils::GetInventoryCount(recipeId));
}

bool CraftUtils::CanCraft(const BuildingData& building, std::string_view recipeId, std::int32_t amount, bool& canQueue,
                          bool& canStore) {
  const CraftData* queue = CraftQueue::Find(QueuesOf(building), recipeId);
  // Includes finished orders that are not collected yet: they take up places in the queue and will
  // need storage. With a limit of 5 and five ready orders, one more makes 6 and canQueue is false.
  const std::int64_t queuedCount = CraftQueue::TotalCount(queue);
  canQueue = !queue || queuedCount + amount <= GetMaxCraftCount(building, recipeId);
  // Must be strictly below the limit: 3 ready and 9 stored of 12 leave no room.
  canStore = queuedCount + LocalPlayerUtils::GetInventoryCount(recipeId) < GetMaxStorage(recipeId);
  return canQueue && canStore;
}

bool CraftUtils::CanCraft(const BuildingData& building, std::string_view recipeId, std::int32_t amount) {
  bool canQueue = false, canStore = false;
  return CanCraft(building, recipeId, amount, canQueue, canStore);
}

// Takes the smallest of several limits. With 1 cord ready, 6 stored and 9 wood at 2 per order, a
// maximum order of 4, a queue limit of 5 and storage for 12, these are 4, 5 - 1 = 4, 12 - 1 - 6 =
// 5 and 9 / 2 = 4, so the result is 4.
std::int32_t CraftUtils::GetMaxPossibleCraftTillLimit(const BuildingData& building, std::string_view recipeId) {
  const CraftData* queue = CraftQueue::Find(QueuesOf(building), recipeId);
  const CraftRecipe* recipe = RulesFacade::Instance().GetCraftRecipeConfig(recipeId);
  if (!queue || !recipe) return 0;
  const std::int64_t queuedCount = CraftQueue::TotalCount(queue);
  std::int64_t maxCount =
      std::min<std::int64_t>({BalanceDataFacade::Instance().Section(&BalanceData::client_config).MaxCraftAmount,
                              GetMaxCraftCount(building, recipeId) - queuedCount,
                              GetMaxStorage(recipeId) - queuedCount - LocalPlayerUtils::GetInventoryCount(recipeId)});
  for (const RedeemerObject& ingredient : recipe->craftReqs) {
    // Skips requirements without a quantity, which would divide by zero. The integer division
    // drops a remainder too small for another order.
    if (ingredient.quantity > 0) {
      maxCount = std::min(maxCount, LocalPlayerUtils::GetInventoryCount(ingredient.data) / ingredient.quantity);
    }
  }
  // Can be negative if the queue or the inventory already exceeds its limit, so callers must
  // compare with 1 rather than test for 0.
  return static_cast<std::int32_t>(maxCount);
}

// ---- Recipes by building level

std::vector<std::string> CraftUtils::GetUnlockList(const BuildingData& building) {
  const BuildingConfig* config = building.Config();
  return config ? config->Craftables() : std::vector<std::string>();
}

std::vector<std::string> CraftUtils::GetPreviewListAndLevel(const BuildingData& building, std::int32_t& level) {
  const BuildingConfig* config = building.Config();
  level = building.level;
  for (const BuildingConfig* next = config ? NextLevel(*config) : nullptr; next; next = NextLevel(*next)) {
    // Counts the upgrade steps from the building's own level instead of reading the Level of the
    // config.
    ++level;
    // Each later level is compared with the building's current one, so levels that add no recipes
    // are passed over.
    if (next->UnlockOptions == config->UnlockOptions) continue;
    // AddedRecipes() cuts by position, so the old options must still be contained in the new ones;
    // otherwise the search ends with a warning and no preview.
    if (engine::ContainsText(next->UnlockOptions, config->UnlockOptions)) return AddedRecipes(*config, *next);
    engine::log::Warning(
        "Building config {0} does not fully include all of the previous unlock options of {1}. Respectively: {0}=({2}) "
        "vs {1}=({3})",
        next->id, config->id, next->UnlockOptions, config->UnlockOptions);
    break;
  }
  // Reached without a config, after the last level, or after the warning above.
  level = -1;
  return {};
}

std::vector<CraftUtils::Option> CraftUtils::GetAllCraftOptions(std::string_view buildingType,
                                                               std::string_view faction) {
  std::vector<Option> options;
  const BuildingConfig* config = RulesFacade::Instance().GetFirstBuilding(buildingType, faction);
  if (!config)
    throw std::invalid_argument(fmt::format("{} have no building of the type \"{}\"", faction, buildingType));
  while (const BuildingConfig* next = NextLevel(*config)) {
    if (next->UnlockOptions != config->UnlockOptions) {
      // The list is a temporary, so its strings can be moved out.
      for (std::string& recipeId : AddedRecipes(*config, *next)) options.push_back({std::move(recipeId), next->Level});
    }
    // Each level is compared with the one just before it, so a recipe gets the level that adds it.
    config = next;
  }
  return options;
}
