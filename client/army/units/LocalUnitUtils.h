#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/army/units/UnitSlotInfo.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/rules/data/UnitData.h"
#include "engine/core/Text.h"

struct UnitRankConfig;
struct UnitTrainingConfig;
namespace Hux::Zentro {
struct RedeemerItem;
}

// The progress of the player's units, and what the next rank or training level of each requires. A unit's level is the
// sum of its rank and its training level. For units that the player does not have, ranks and levels are 0. Functions
// that return a pointer return null if there is no such record, rule or cost. Main thread.
struct LocalUnitUtils {
  enum class AccessState { Locked, Enabled };
  enum class UpgradeState {
    Error,  // there is no such unit, or no further rank or training level
    Locked,
    MissingLevel,  // a building's level is too low
    MissingShards,
    MissingResources,
    MissingTraining,
    MissingRank,
    CanUpgrade,
  };
  using Costs = std::vector<RedeemerObject>;

  // ---- Progress
  static bool IsUnit(std::string_view id);
  static AccessState GetUnitAccessState(std::string_view unitId);
  static UnitData* GetUnitData(std::string_view unitId);
  static std::int32_t GetUnitRank(std::string_view unitId);
  static std::int32_t GetUnitTrainingLevel(std::string_view unitId);
  static std::int32_t GetUpgradeLevelAtTime(const UnitData& unit);
  static std::int32_t GetUnitLevel(std::string_view unitId);
  static bool HasUnitOfLevel(std::string_view unitId, std::int32_t level);  // "ANY" matches any unit

  // ---- Rules for a rank or training level
  // A negative `rank` means the next one.
  static const UnitRankConfig* GetUnitRankConfigForUnitId(std::string_view unitId, std::int32_t rank = -1);
  // A negative `level` means the next one.
  static const UnitTrainingConfig* GetUnitTrainingConfigForUnitId(std::string_view unitId, std::int32_t level = -1);
  static const std::vector<const UnitRankConfig*>* GetUnitRankConfigsForUnlock(std::string_view unitId);
  static Costs JoinUpgradeCosts(const std::vector<const UnitRankConfig*>& rows);

  // ---- Costs
  static const RedeemerObject* GetShardCostForUnlock(std::string_view unitId);         // null: already unlocked
  static const RedeemerObject* GetSoftCurrencyCostForUnlock(std::string_view unitId);  // null: already unlocked
  static std::int32_t GetUnlockShardCount(std::string_view unitId);                    // shards that the player has
  static const RedeemerObject* GetShardCostForUpgrade(std::string_view unitId);        // shards for the next rank
  static bool IsShardReq(const RedeemerObject& cost) { return engine::ContainsText(cost.data, "shrd"); }
  static bool IsSoftCurrencyReq(const RedeemerObject& cost) { return cost.data == "sc"; }
  // Returns the id of the unit that the item is a shard of; empty if it is not a unit shard.
  static std::string_view GetShardUnitId(std::string_view itemId);

  // ---- Checks
  static bool CanUnlockUnit(std::string_view unitId);  // checks the shards only
  static UpgradeState CanRankUpUnit(std::string_view unitId);
  static UpgradeState CanTrainUpUnit(std::string_view unitId);
  // Returns CanUpgrade if the next rank or training level can be bought, otherwise the state of the next rank.
  static UpgradeState CanUpgradeUnit(std::string_view unitId);
  static UpgradeState MeetsSpendRequirements(const Costs& spends);
  static bool CanUpgradeAnyUnit();
  static bool CanUnlockAnyUnit();

  // ---- Changes
  static void FinalizeRankUp(UnitData& unit);      // adds one rank to the record
  static void FinalizeTrainingUp(UnitData& unit);  // adds one training level to the record

  // Unlocks the units whose shards are among these items, if the player now has enough. Returns their ids.
  static std::vector<std::string> UnlockUnitsAwarded(const std::vector<Hux::Zentro::RedeemerItem>& awarded);

  static std::vector<UnitSlotInfo> GetValidUnits();  // units of the player's faction, for lists
};
