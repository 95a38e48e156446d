/*
 * Answers what the player's units have reached and what they can do next, by combining the
 * player's unit records with indexed rules and the goods the player owns. The checks build on each
 * other: a rank or training check finds the next row, tests building, prerequisite and costs in
 * that order, and the broader checks ask it for each unit. Only the finalizing functions change a
 * record here; unlocking is queued as a command.
 */
#include "client/army/units/LocalUnitUtils.h"

#include <algorithm>

#include "client/core/runtime/Time.h"
#include "client/kernel/WylLogger.h"
#include "client/progression/quests/model/QuestUtils.h"
#include "client/region/data/BuildingData.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/RulesIndexer.h"
#include "client/rules/data/UnitRows.h"
#include "client/sdk/goods/RedeemerItem.h"
#include "client/session/commands/ArmyCommands.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/ZindleManager.h"
#include "client/ui/items/LocalItemUtils.h"
#include "engine/core/Find.h"

namespace {

const RulesIndexer& UnitIndex() { return *RulesFacade::Instance().rulesIndexer; }

const RedeemerObject* FindUnlockCost(std::string_view unitId, bool (*isWanted)(const RedeemerObject&)) {
  // A unit with a record is already unlocked and has no unlock cost. CanUnlockUnit relies on this
  // to refuse such units.
  if (LocalUnitUtils::GetUnitData(unitId)) return nullptr;
  const auto* costs = engine::FindByKey(UnitIndex().unitUnlockCostCache, unitId);
  return costs ? engine::FindIf(*costs, isWanted) : nullptr;
}

// Returns the state of the next rank or training level. A rank can require a training level, and a training level a
// rank: if `reached` is below `required`, returns `missing`.
template <class Row>
LocalUnitUtils::UpgradeState FindUpgradeState(std::string_view unitId, const Row* row, std::int32_t required,
                                              std::int32_t reached, LocalUnitUtils::UpgradeState missing) {
  using enum LocalUnitUtils::UpgradeState;
  // The order decides which obstacle is reported. With a missing building and too few goods the
  // result is MissingLevel, and costs are checked only when nothing else is in the way.
  if (unitId.empty()) return Error;
  if (!LocalUnitUtils::GetUnitData(unitId)) return Locked;
  // The unit is unlocked but has no next row, as at its highest rank or training level.
  if (!row) return Error;
  if (!LocalBuildingUtils::HasRequiredBuildingTypeLevel(row->requiredBldgType, row->requiredBldgLevel)) {
    return MissingLevel;
  }
  return reached < required ? missing : LocalUnitUtils::MeetsSpendRequirements(row->upgradeCosts);
}

void AddLevel(UnitData& unit, std::int32_t UnitData::*step) {
  ++(unit.*step);
  // GetUpgradeLevelAtTime adds 1 once this time has passed, so it must be cleared when the step is
  // booked. With rank 2, training 3 and a finished upgrade, the level reads 5 + 1 = 6; booking the
  // rank stores 3 + 3 = 6. A leftover time would make it 7.
  unit.ts = 0;
  unit.upgradeLevel = unit.rank + unit.trainingLevel;
  // Credit is given for the new total, so the level has to be updated first.
  QuestUtils::GiveUnitQuestCredit(unit.id, unit.upgradeLevel);
}

}  // namespace

// ---- Progress

bool LocalUnitUtils::IsUnit(std::string_view id) { return RulesFacade::Instance().GetUnitConfig(id) != nullptr; }

LocalUnitUtils::AccessState LocalUnitUtils::GetUnitAccessState(std::string_view unitId) {
  return GetUnitData(unitId) ? AccessState::Enabled : AccessState::Locked;
}

UnitData* LocalUnitUtils::GetUnitData(std::string_view unitId) { return LocalPlayerUtils::UnitData().Find(unitId); }

std::int32_t LocalUnitUtils::GetUnitRank(std::string_view unitId) {
  const UnitData* unit = GetUnitData(unitId);
  return unit ? unit->rank : 0;
}

std::int32_t LocalUnitUtils::GetUnitTrainingLevel(std::string_view unitId) {
  const UnitData* unit = GetUnitData(unitId);
  return unit ? unit->trainingLevel : 0;
}

std::int32_t LocalUnitUtils::GetUpgradeLevelAtTime(const UnitData& unit) {
  // The time is in milliseconds, and 0 means that no upgrade is running. A finished upgrade counts
  // at once, even before it is booked into the record.
  return unit.upgradeLevel + (unit.ts > 0 && Hux::Time::NowMS() >= unit.ts);
}

std::int32_t LocalUnitUtils::GetUnitLevel(std::string_view unitId) {
  const UnitData* unit = GetUnitData(unitId);
  return unit ? GetUpgradeLevelAtTime(*unit) : 0;
}

bool LocalUnitUtils::HasUnitOfLevel(std::string_view unitId, std::int32_t level) {
  // Only units with a record are searched, so a unit that the player lacks fails even for level 0,
  // although GetUnitLevel returns 0 for it.
  return std::ranges::any_of(LocalPlayerUtils::UnitData(), [&](const auto& unit) {
    return (unitId == "ANY" || unit.key == unitId) && GetUpgradeLevelAtTime(unit.row) >= level;
  });
}

// ---- Rows of the next steps

const UnitRankConfig* LocalUnitUtils::GetUnitRankConfigForUnitId(std::string_view unitId, std::int32_t rank) {
  // Only negative values mean the next rank; 0 is looked up as rank 0. A unit without a record has
  // rank 0, so its next rank is 1.
  return engine::FindByKey(UnitIndex().unitRankConfigsCache, {unitId, rank < 0 ? GetUnitRank(unitId) + 1 : rank});
}

const UnitTrainingConfig* LocalUnitUtils::GetUnitTrainingConfigForUnitId(std::string_view unitId, std::int32_t level) {
  return engine::FindByKey(UnitIndex().unitTrainingConfigsCache,
                           {unitId, level < 0 ? GetUnitTrainingLevel(unitId) + 1 : level});
}

const std::vector<const UnitRankConfig*>* LocalUnitUtils::GetUnitRankConfigsForUnlock(std::string_view unitId) {
  if (!IsUnit(unitId)) {
    // Only an unknown unit is logged. A known unit without such rows gives null silently.
    WylCommon::WylLogger::GetLogger<LocalUnitUtils>().Error("Could not find UnitRankConfig for unitId= {}", unitId);
    return nullptr;
  }
  return engine::FindByKey(UnitIndex().startUnitRankConfigsCache, unitId);
}

LocalUnitUtils::Costs LocalUnitUtils::JoinUpgradeCosts(const std::vector<const UnitRankConfig*>& rows) {
  Costs all;
  // Equal goods are not merged: two rows that each cost 10 of the same good give two entries of
  // 10.
  for (const UnitRankConfig* row : rows) all.insert(all.end(), row->upgradeCosts.begin(), row->upgradeCosts.end());
  return all;
}

// ---- Costs

const RedeemerObject* LocalUnitUtils::GetShardCostForUnlock(std::string_view unitId) {
  return FindUnlockCost(unitId, &IsShardReq);
}
const RedeemerObject* LocalUnitUtils::GetSoftCurrencyCostForUnlock(std::string_view unitId) {
  return FindUnlockCost(unitId, &IsSoftCurrencyReq);
}

std::int32_t LocalUnitUtils::GetUnlockShardCount(std::string_view unitId) {
  const RedeemerObject* shards = GetShardCostForUnlock(unitId);
  // Also 0 once the unit is unlocked, however many shards the player holds.
  return shards ? LocalItemUtils::GetItemCount(shards->data) : 0;
}

const RedeemerObject* LocalUnitUtils::GetShardCostForUpgrade(std::string_view unitId) {
  const UnitRankConfig* next = GetUnitRankConfigForUnitId(unitId);
  return next ? engine::FindIf(next->upgradeCosts, &IsShardReq) : nullptr;
}

std::string_view LocalUnitUtils::GetShardUnitId(std::string_view itemId) {
  constexpr std::string_view kShardPrefix = "shrd_";
  if (!itemId.starts_with(kShardPrefix)) return {};
  // "shrd_ant" gives "ant" if that is a unit. The result points into `itemId`, so it is valid only
  // as long as that text.
  const std::string_view unit = itemId.substr(kShardPrefix.size());
  return IsUnit(unit) ? unit : std::string_view();
}

// ---- Checks

bool LocalUnitUtils::CanUnlockUnit(std::string_view unitId) {
  const RedeemerObject* shards = GetShardCostForUnlock(unitId);
  // Exactly enough is enough: 10 shards meet a cost of 10.
  return shards && LocalItemUtils::GetItemCount(shards->data) >= shards->quantity;
}

LocalUnitUtils::UpgradeState LocalUnitUtils::CanRankUpUnit(std::string_view unitId) {
  const UnitRankConfig* row = GetUnitRankConfigForUnitId(unitId);
  // The row may be null here. The requirement of 0 is then a mere placeholder, because
  // FindUpgradeState returns before comparing it.
  return FindUpgradeState(unitId, row, row ? row->requiredUnitTraining : 0, GetUnitTrainingLevel(unitId),
                          UpgradeState::MissingTraining);
}

LocalUnitUtils::UpgradeState LocalUnitUtils::CanTrainUpUnit(std::string_view unitId) {
  const UnitTrainingConfig* row = GetUnitTrainingConfigForUnitId(unitId);
  return FindUpgradeState(unitId, row, row ? row->requiredUnitRank : 0, GetUnitRank(unitId), UpgradeState::MissingRank);
}

LocalUnitUtils::UpgradeState LocalUnitUtils::CanUpgradeUnit(std::string_view unitId) {
  const UpgradeState rank = CanRankUpUnit(unitId);
  // Training matters only if it can be bought. MissingShards for the rank and CanUpgrade for
  // training give CanUpgrade; MissingTraining and MissingResources give MissingTraining.
  return rank != UpgradeState::CanUpgrade && CanTrainUpUnit(unitId) == UpgradeState::CanUpgrade
             ? UpgradeState::CanUpgrade
             : rank;
}

LocalUnitUtils::UpgradeState LocalUnitUtils::MeetsSpendRequirements(const Costs& spends) {
  Table<std::int64_t> missing;
  LocalPlayerUtils::GetMissingSpends(spends, missing);
  if (missing.empty()) return UpgradeState::CanUpgrade;
  // One missing shard good outweighs other missing goods. Goods without an item config count as
  // resources.
  const bool lacksShards = std::ranges::any_of(missing, [](const auto& good) {
    const Item* item = WorldRulesFacade::Instance().GetItemConfig(good.key);
    return item && item->type == Item::ItemType::Shard;
  });
  return lacksShards ? UpgradeState::MissingShards : UpgradeState::MissingResources;
}

bool LocalUnitUtils::CanUpgradeAnyUnit() {
  // Goes through all unit configs, not just those of the player's faction as GetValidUnits does,
  // and stops at the first match.
  return std::ranges::any_of(RulesFacade::Instance().GetAllUnitConfigs(), [](const UnitConfig* unit) {
    return CanUpgradeUnit(unit->id) == UpgradeState::CanUpgrade;
  });
}

bool LocalUnitUtils::CanUnlockAnyUnit() {
  return std::ranges::any_of(RulesFacade::Instance().GetAllUnitConfigs(),
                             [](const UnitConfig* unit) { return CanUnlockUnit(unit->id); });
}

void LocalUnitUtils::FinalizeRankUp(UnitData& unit) { AddLevel(unit, &UnitData::rank); }
void LocalUnitUtils::FinalizeTrainingUp(UnitData& unit) { AddLevel(unit, &UnitData::trainingLevel); }

std::vector<std::string> LocalUnitUtils::UnlockUnitsAwarded(const std::vector<Hux::Zentro::RedeemerItem>& awarded) {
  std::vector<std::string> unlocked;
  for (const auto& item : awarded) {
    const std::string_view unit = GetShardUnitId(item.Data);
    // Reads the player's current shard count, not the awarded amount, so the award must already be
    // booked. Two items with shards of the same unit unlock it once.
    if (unit.empty() || !CanUnlockUnit(unit) || engine::Contains(unlocked, unit)) continue;
    unlocked.emplace_back(unit);
  }
  if (!unlocked.empty())
    ZindleManager::QueueCommand(std::make_shared<Zindle::Unit::UnlockUnits>(unlocked, /*buyMissingIngredients=*/false));
  // The ids are returned once the command is queued, without waiting for its outcome.
  return unlocked;
}

std::vector<UnitSlotInfo> LocalUnitUtils::GetValidUnits() {
  std::vector<UnitSlotInfo> units;
  for (const std::string_view id : RulesFacade::Instance().GetUnitIdsForFaction(LocalPlayerUtils::Faction())) {
    // Hidden units are left out entirely, whereas units that are merely inactive are listed as
    // locked.
    if (FeatureKillManager::IsFeatureHidden(id)) continue;
    using enum UnitSlotInfo::State;
    UnitSlotInfo::State state = GetUnitData(id) && FeatureKillManager::IsFeatureActive(id) ? Enabled : Locked;
    // Replaces only Locked, because CanUnlockUnit is false for a unit that the player already has.
    if (CanUnlockUnit(id)) state = PendingUnlock;
    units.push_back({std::string(id), state});
  }
  return units;
}
