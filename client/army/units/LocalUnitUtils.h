#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/army/units/UnitSlotInfo.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/rules/data/UnitData.h"

struct UnitRankConfig;
struct UnitTrainingConfig;
namespace Hux::Zentro {
struct RedeemerItem;
}

// The player's units: how far he has come with each, and what the next step takes. A unit's level is its rank and its
// training together. Main thread.
struct LocalUnitUtils {
  enum class AccessState { Locked, Enabled };
  enum class UpgradeState {
    Error,  // there is no such unit, or no further step
    Locked,
    MissingLevel,  // of a building
    MissingShards,
    MissingResources,
    MissingTraining,
    MissingRank,
    CanUpgrade,
  };
  using Costs = std::vector<RedeemerObject>;

  // ---- How far he is. Null and 0 for a unit that he does not have.
  static bool IsUnit(std::string_view id);
  static AccessState GetUnitAccessState(std::string_view unitId);
  static UnitData* GetUnitData(std::string_view unitId);
  static std::int32_t GetUnitRank(std::string_view unitId);
  static std::int32_t GetUnitTrainingLevel(std::string_view unitId);
  static std::int32_t GetUpgradeLevelAtTime(const UnitData& unit);
  static std::int32_t GetUnitLevel(std::string_view unitId);
  static bool HasUnitOfLevel(std::string_view unitId, std::int32_t level);  // "ANY": any of them

  // ---- The rows of a step; a negative one means the next. Null when there is none.
  static const UnitRankConfig* GetUnitRankConfigForUnitId(std::string_view unitId, std::int32_t rank = -1);
  static const UnitTrainingConfig* GetUnitTrainingConfigForUnitId(std::string_view unitId, std::int32_t level = -1);
  static const std::vector<const UnitRankConfig*>* GetUnitRankConfigsForUnlock(std::string_view unitId);
  static Costs JoinUpgradeCosts(const std::vector<const UnitRankConfig*>& rows);

  // ---- What it takes. Null for a unit that he has, and where nothing of the kind is asked for.
  static const RedeemerObject* GetShardCostForUnlock(std::string_view unitId);
  static const RedeemerObject* GetSoftCurrencyCostForUnlock(std::string_view unitId);
  static std::int32_t GetUnlockShardCount(std::string_view unitId);            // those that he has
  static const RedeemerObject* GetShardCostForUpgrade(std::string_view unitId);  // of a unit that he has
  static bool IsShardReq(const RedeemerObject& cost) { return cost.data.find("shrd") != std::string::npos; }
  static bool IsSoftCurrencyReq(const RedeemerObject& cost) { return cost.data == "sc"; }
  // The unit that an item is a shard of; empty when it is none.
  static std::string_view GetShardUnitId(std::string_view itemId);

  // ---- Whether he can do it now
  static bool CanUnlockUnit(std::string_view unitId);  // by its shards
  static UpgradeState CanRankUpUnit(std::string_view unitId);
  static UpgradeState CanTrainUpUnit(std::string_view unitId);
  static UpgradeState CanUpgradeUnit(std::string_view unitId);  // either of the two
  static UpgradeState MeetsSpendRequirements(const Costs& spends);
  static bool CanUpgradeAnyUnit();
  static bool CanUnlockAnyUnit();

  // ---- The step was taken: the record has it from now on
  static void FinalizeRankUp(UnitData& unit);
  static void FinalizeTrainingUp(UnitData& unit);

  // Unlocks the units whose last shards are among those items. Answers which.
  static std::vector<std::string> UnlockUnitsAwarded(const std::vector<Hux::Zentro::RedeemerItem>& awarded);

  static std::vector<UnitSlotInfo> GetValidUnits();  // those of his faction, as lists show them
};
