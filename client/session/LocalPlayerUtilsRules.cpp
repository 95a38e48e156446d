/*
 * Decides whether the local player can pay for something, unlock it, build it or put an item into
 * a slot. Lists of costs are first summed by id and then compared with the item counts, and the
 * building checks add that cost result to the obstacle found by the shared BuildingRules. Most
 * answers are computed anew from the loaded rules and the player's current data. The slot checks
 * work on the slots that the caller passes in, apart from the cleanup, which starts from the
 * player's own.
 */
#include <algorithm>
#include <stdexcept>

#include "client/core/runtime/Time.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/UnlocksConfig.h"
#include "client/rules/goods/SlotRules.h"
#include "client/rules/region/BuildingRules.h"
#include "client/session/LocalPlayerFacts.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/PlayerData.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/RequirementUtils.h"
#include "engine/core/Find.h"
#include "engine/core/Saturate.h"

using BuildCheck = LocalPlayerUtils::BuildCheck;
using Obstacle = BuildingRules::Obstacle;

namespace {

using Totals = std::vector<std::pair<std::string_view, std::int64_t>>;

// Adds up the quantities by id, in order of first appearance. `totals` refers to the ids in `spends`, so it is valid
// only as long as these exist.
void SumById(const std::vector<RedeemerObject>& spends, Totals& totals) {
  // Clearing first lets a caller reuse one list, whatever it held before.
  totals.clear();
  for (const RedeemerObject& spend : spends) {
    auto found = std::ranges::find(totals, spend.data, &Totals::value_type::first);
    // Growing the vector invalidates iterators, so `found` is replaced by the one that emplace
    // returns.
    if (found == totals.end()) found = totals.emplace(totals.end(), spend.data, 0);
    // The builtin stores the wrapped sum even when it reports an overflow. INT64_MAX + INT64_MAX
    // would become -2 and look affordable, so the total is pinned to INT64_MAX instead.
    if (__builtin_add_overflow(found->second, spend.quantity, &found->second)) found->second = INT64_MAX;
  }
}

bool HasBuildingAtLevel(const std::string& type, std::int32_t level) {
  // The highest building decides: if it is below the level, so are the others. Without a building
  // of this type the result is false.
  const auto building = LocalBuildingUtils::GetHighestLevelBuildingOfType(type);
  return building && building->level >= level;
}

// An expiry equal to the current time has already passed, and 0 counts as expired. The value is on
// the scale of Now(), not of NowMS().
bool IsUnexpired(std::int32_t expiry) { return Hux::Time::Now() < expiry; }

}  // namespace

// ---- Costs

bool LocalPlayerUtils::CanAffordCost(const RedeemerObject& cost) {
  // "hc" is read as a resource and "sc" as an inventory item. Other ids go through the general
  // item count.
  if (cost.data == "hc") return hc() >= cost.quantity;
  if (cost.data == "sc") return sc() >= cost.quantity;
  return CanApplySpend(cost);
}

bool LocalPlayerUtils::CanAffordCost(const std::vector<RedeemerObject>& flattenedCosts) {
  // Each cost is compared with the full balance, so 30 and 40 wood both pass for a player with 50.
  // An empty list passes.
  return std::ranges::all_of(flattenedCosts, [](const RedeemerObject& cost) { return CanAffordCost(cost); });
}

bool LocalPlayerUtils::CanAffordSoftCurrency(const std::vector<RedeemerObject>& spends) {
  const RedeemerObject* price = engine::Find(spends, "sc", &RedeemerObject::data);
  // A list without an "sc" entry passes, whatever else it asks for.
  return !price || sc() >= price->quantity;
}

bool LocalPlayerUtils::CanApplySpend(const RedeemerObject& spend) {
  return LocalItemUtils::GetItemCount(spend.data) >= spend.quantity;
}

bool LocalPlayerUtils::CanApplySpends(const std::vector<RedeemerObject>& spends, bool ignoreBuyable) {
  // The shared list keeps views into `spends` after this call returns. They must not be read
  // later; the next call clears them before it adds its own.
  SumById(spends, totalItemSpends);
  return std::ranges::all_of(totalItemSpends, [&](const auto& spend) {
    const auto& [id, total] = spend;
    // The config is looked up only when buyable items may be missing. An id without an item
    // config, or with one that isn't buyable, must still be covered by the count.
    const Item* item = ignoreBuyable ? RulesFacade::Instance().GetItemConfig(id) : nullptr;
    return (item && item->isBuyable) || LocalItemUtils::GetItemCount(id) >= total;
  });
}

void LocalPlayerUtils::GetMissingSpends(const std::vector<RedeemerObject>& spends, Table<std::int64_t>& missing) {
  Totals totals;
  SumById(spends, totals);
  for (const auto& [id, total] : totals) {
    const std::int64_t count = LocalItemUtils::GetItemCount(id);
    // Overwrites an older entry for the id rather than adding to it. With 50 wood, costs of 30 and
    // 40 give 70 - 50 = 20.
    if (total > count) missing[std::string(id)] = total - count;
  }
}

// ---- Unlocks

bool LocalPlayerUtils::IsUnlocked(std::string_view unlockId) {
  const auto& unlocks = Record().unlocks;
  return engine::Contains(unlocks, unlockId);
}

bool LocalPlayerUtils::CanUnlock(std::string_view unlockId) {
  const UnlocksConfig* unlock = RulesFacade::Instance().GetUnlocksConfig(unlockId);
  if (!unlock) throw std::invalid_argument(fmt::format("Unknown unlock \"{}\"", unlockId));
  // Looks only at the direct prerequisite, and before the costs, so a locked prerequisite gives
  // false even if the player could pay.
  if (!unlock->preReqId.empty() && !IsUnlocked(unlock->preReqId)) return false;
  return RequirementUtils::FulfillsRequirementsAndCosts(*unlock);
}

// Each building of the required type must reach the level, not just the best one. If the base has
// none of that type, all_of sees an empty range and the answer is true.
bool LocalPlayerUtils::Unlocked(std::string_view configId) {
  const UnlocksConfig* unlock = RulesFacade::Instance().GetUnlocksConfig(configId);
  if (!unlock) throw std::invalid_argument(fmt::format("No unlock config found for configId={}", configId));
  const auto expectOne = [&](std::string_view column, std::size_t count) {
    if (count == 1) return;
    throw std::invalid_argument(
        fmt::format("Unlocks config not properly setup for column id= {} config id= {}", column, configId));
  };
  // Both columns must hold exactly one entry before front() is called, which is undefined on an
  // empty vector.
  expectOne("RequiredBuildingType", unlock->RequiredBuildingType.size());
  expectOne("RequiredBuildingLevel", unlock->RequiredBuildingLevel.size());
  const std::int32_t level = unlock->RequiredBuildingLevel.front();
  return std::ranges::all_of(LocalBuildingUtils::GetBuildingsOfType(unlock->RequiredBuildingType.front()),
                             [&](const auto& building) { return building->level >= level; });
}

// ---- Buildings

// Combines the result of the shared building rules with a check of the costs. Missing resources are reported before a
// player level that is too low.
static BuildCheck CheckCosts(const BuildingConfig& config, Obstacle obstacle) {
  // The order sets which reason the player sees when several apply. An obstacle that isn't named
  // here ends as Success, so CanBuildBuilding has to catch the building limit before it calls
  // this.
  if (obstacle == Obstacle::InsufficientPrereq) return BuildCheck::InsufficientPrereq;
  if (!LocalPlayerUtils::CanAffordBuildCosts(config.id)) return BuildCheck::CannotAffordCost;
  if (obstacle == Obstacle::InsufficientLevel) return BuildCheck::InsufficientLevel;
  return obstacle == Obstacle::BuildQueuesFull ? BuildCheck::BuildQueuesFull : BuildCheck::Success;
}

BuildCheck LocalPlayerUtils::CanBuildBuilding(std::string_view baseId, std::string_view buildingName) {
  const BuildingConfig* config = RulesFacade::Instance().GetBuildingConfig(buildingName, /*allowInvalid=*/false);
  if (!config) return BuildCheck::NoConfig;
  if (AtBuildingLimit(baseId, *config)) return BuildCheck::AtBuildingLimit;
  return CheckCosts(*config, BuildingRules::ObstacleToBuild(*config, LocalPlayer(), Hux::Time::NowMS()));
}

// Unlike CanBuildBuilding, this reports full build queues first.
BuildCheck LocalPlayerUtils::CanUpgradeBuilding(std::string_view, std::string_view buildingName) {
  const BuildingConfig* config = RulesFacade::Instance().GetBuildingConfig(buildingName, /*allowInvalid=*/false);
  if (!config) return BuildCheck::NoConfig;
  const Obstacle obstacle = BuildingRules::ObstacleToUpgrade(*config, LocalPlayer(), Hux::Time::NowMS());
  // Replaces whatever obstacle the rules returned: a missing prerequisite together with a full
  // queue gives BuildQueuesFull. With no obstacle, the queue isn't asked about.
  if (obstacle != Obstacle::None && !LocalBuildingUtils::IsBuildQueueAvailable(*config)) {
    return BuildCheck::BuildQueuesFull;
  }
  return CheckCosts(*config, obstacle);
}

bool LocalPlayerUtils::AtBuildingLimit(std::string_view, const BuildingConfig& config) {
  // True only if the limit is the obstacle that the rules return, so a different result from them
  // gives false.
  return BuildingRules::ObstacleToBuild(config, LocalPlayer(), Hux::Time::NowMS()) == Obstacle::AtBuildingLimit;
}

bool LocalPlayerUtils::SatisfiesBuildingPrereq(std::string_view, const BuildingConfig& config) {
  return BuildingRules::HasBuildings(config, LocalPlayer());
}

bool LocalPlayerUtils::CanAffordBuildCosts(std::string_view buildingConfigId) {
  const BuildingConfig* config = RulesFacade::Instance().GetBuildingConfig(buildingConfigId, /*allowInvalid=*/false);
  return config && CanApplySpends(config->spends, /*ignoreBuyable=*/false);
}

void LocalPlayerUtils::GetMissingBuildingReqs(std::string_view, const BuildingConfig& config,
                                              std::vector<std::string>& missingBuildings,
                                              std::vector<std::int32_t>& buildingLevels) {
  // The two lists run in parallel: entry i of one belongs to entry i of the other. Earlier
  // contents are dropped.
  missingBuildings.clear();
  buildingLevels.clear();
  for (std::size_t i = 0; i < config.RequiredBuildingType.size(); ++i) {
    // at() throws if the config has fewer levels than types, instead of reading past the end.
    const std::int32_t level = config.RequiredBuildingLevel.at(i);
    if (HasBuildingAtLevel(config.RequiredBuildingType[i], level)) continue;
    missingBuildings.push_back(config.RequiredBuildingType[i]);
    buildingLevels.push_back(level);
  }
}

// ---- Slots

ConsumableBuffData LocalPlayerUtils::CleanupConsumableData() {
  return SlotRules::CleanUp(ActiveConsumableBuffs(), LocalPlayer(), Hux::Time::NowMS());
}

// This asks about the item, while IsSlotActive asks about the bought slot itself, which has its
// own expiry and can outlast the item.
bool LocalPlayerUtils::IsConsumableActive(const ActiveBuffSlot& buff) { return IsUnexpired(buff.expiry); }
bool LocalPlayerUtils::IsSlotActive(const ActiveBuffSlotHC& buff) { return IsUnexpired(buff.slotExpiry); }
// Ignores the clock, so an expired item still fills its slot until it is cleaned up.
bool LocalPlayerUtils::HasConsumableData(const ActiveBuffSlot& buff) { return buff.expiry > 0 && !buff.id.empty(); }

bool LocalPlayerUtils::CanInsertConsumable(std::int32_t slot, bool hc, const ConsumableBuffData& cbd) {
  // A free slot is taken as soon as an entry has its number, even an expired one. A bought slot
  // works the other way round: its entry must exist, and must hold no item.
  if (!hc) return !engine::Contains(cbd.free, slot, &ActiveBuffSlot::slot);
  const ActiveBuffSlotHC* boughtSlot = engine::Find(cbd.hc, slot, &ActiveBuffSlotHC::slot);
  return boughtSlot && !HasConsumableData(*boughtSlot);
}

bool LocalPlayerUtils::CanBuySlot(std::int32_t slot, const ConsumableBuffData& cbd) {
  return !engine::Contains(cbd.hc, slot, &ActiveBuffSlotHC::slot);
}

std::int32_t LocalPlayerUtils::GetCurrentHcSlotCost(const ConsumableBuffData& cbd) {
  return SlotRules::NextSlotPrice(cbd);
}
