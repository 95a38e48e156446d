// The commands for units.

#include <algorithm>

#include "client/army/units/LocalUnitUtils.h"
#include "client/kernel/WylLogger.h"
#include "client/rules/data/UnitRows.h"
#include "client/rules/region/BuildingRules.h"
#include "client/session/commands/ArmyCommands.h"
#include "client/session/commands/CommandParts.h"
#include "client/session/goods/ClientRedeemerService.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerFacts.h"
#include "client/session/LocalPlayerUtils.h"

namespace Zindle::Unit {

REGISTER_CLASS(UnlockUnits, ZindleCommand);
REGISTER_CLASS(UpgradeUnitRank, ZindleCommand);
REGISTER_CLASS(UpgradeUnitTraining, ZindleCommand);
REGISTER_CLASS(Debug_UnlockUnits, ZindleCommand);
REGISTER_CLASS(Debug_UpgradeUnit, ZindleCommand);

namespace {

// Raises a unit's rank or training by one. Throws for any other step, for example after tapping twice.
template <class Row>
bool RaiseByOne(const ZindleCommand& command, const std::string& unitId, const Row* row, std::int32_t UnitData::*field,
                std::int32_t destination, bool buyMissing, void (*finalize)(UnitData&)) {
  const UnitData* unit = LocalUnitUtils::GetUnitData(unitId);
  if (!unit) {
    WylCommon::WylLogger::GetLogger<LocalUnitUtils>().Error("{} unitData == null",
                                                            command.ClassDescription().ShortName());
    // Reports an unknown unit through the log and the result, whereas a wrong step throws below.
    return false;
  }
  // The row must be tested first, because the building check reads it. From rank 3, only
  // destination 4 passes; once the rank is 4, a repeated command for 4 fails, since 4 + 1 is not
  // 4.
  if (!row || unit->*field + 1 != destination ||
      !BuildingRules::HasBuilding(row->requiredBldgType, row->requiredBldgLevel, LocalPlayer())) {
    Refuse("{} cannot go from {} to {}", unitId, unit->*field, destination);
  }
  RedeemerPayload payload = MakePayload(command);
  payload.spends = ResolveSpends(row->upgradeCosts, buyMissing);
  // This line is the same for rank and training. What tells the two apart is the row, the field
  // and `finalize`.
  payload.redeems.push_back({std::string(RedeemerUtil::UNIT_UPGRADE_ID), unitId, 1});
  ClientRedeemerService::Instance().RedeemAndSpend(payload);
  // Looks the unit up again after the payment instead of reusing the earlier pointer. If the
  // player can't pay, RedeemAndSpend throws and this line is not reached.
  finalize(*LocalUnitUtils::GetUnitData(unitId));
  return true;
}

}  // namespace

bool UnlockUnits::ExecuteClient() {
  // After a second tap, the player already has these units, and must not pay for them again.
  std::erase_if(unitIds, [](const std::string& id) { return LocalUnitUtils::GetUnitData(id) != nullptr; });
  // Nothing is left to unlock, so the command ends without a payment or an error.
  if (unitIds.empty()) return false;
  RedeemerPayload payload = MakePayload(*this);
  for (const std::string& id : unitIds) {
    const auto* rows = LocalUnitUtils::GetUnitRankConfigsForUnlock(id);
    // Throwing inside the loop changes no goods, because the loop merely collects costs and units
    // in the payload.
    if (!rows) Refuse("Missing rank config for{}", id);
    const auto costs = LocalUnitUtils::JoinUpgradeCosts(*rows);
    // Tests one unit at a time, so that the message can name it. This can't replace the check of
    // the total: with 10 of an item and two units that need 6 each, both pass here, but together
    // they need 12.
    if (!buyMissingIngredients && !LocalPlayerUtils::CanApplySpends(costs, /*ignoreBuyable=*/false)) {
      Refuse("UnlockUnit failed - cannot satisfy costs for {}", id);
    }
    payload.spends.insert(payload.spends.end(), costs.begin(), costs.end());
    payload.redeems.push_back({std::string(RedeemerUtil::UNIT_UNLOCK_ID), id, 1});
  }
  // Pays for all units together, because several of them may need the same item.
  payload.spends = ResolveSpends(RedeemerObject::Flatten(payload.spends), buyMissingIngredients);
  // The service checks the whole payload before it applies the first step, so a failed check
  // leaves every unit locked and nothing spent.
  ClientRedeemerService::Instance().RedeemAndSpend(payload);
  return true;
}

bool UpgradeUnitRank::ExecuteClient() {
  // Takes the row of the destination, whose costs are the price of reaching that rank. If there is
  // no such row, RaiseByOne refuses.
  return RaiseByOne(*this, unitId, LocalUnitUtils::GetUnitRankConfigForUnitId(unitId, destinationRank), &UnitData::rank,
                    destinationRank, buyMissingIngredients, &LocalUnitUtils::FinalizeRankUp);
}

bool UpgradeUnitTraining::ExecuteClient() {
  // Follows the same path as a rank, with the row, field and final step for training.
  return RaiseByOne(*this, unitId, LocalUnitUtils::GetUnitTrainingConfigForUnitId(unitId, destinationTrainingLevel),
                    &UnitData::trainingLevel, destinationTrainingLevel, buyMissingIngredients,
                    &LocalUnitUtils::FinalizeTrainingUp);
}

bool Debug_UnlockUnits::ExecuteClient() {
  // The payload has no spends, so the units are free. Unlike UnlockUnits, this doesn't filter out
  // units that the player already has.
  RedeemerPayload payload = MakePayload(*this);
  for (const std::string& id : unitIds) {
    payload.redeems.push_back({std::string(RedeemerUtil::UNIT_UNLOCK_ID), id, 1});
  }
  ClientRedeemerService::Instance().RedeemAndSpend(payload);
  return true;
}

bool Debug_UpgradeUnit::ExecuteClient() {
  auto& units = LocalPlayerUtils::UnitData();
  UnitData* existingUnit = units.Find(unitId);
  // Adds the unit if the player lacks it, so the command also works for units that are still
  // locked.
  UnitData& unit = existingUnit ? *existingUnit : units.Add(unitId, UnitData(unitId));
  unit.ts = 0;
  // Writes the values directly, without costs or the check for single steps, so a unit can jump
  // several ranks or go back.
  unit.rank = destinationRank;
  unit.trainingLevel = destinationTraining;
  // Must follow the two assignments above, because it is their sum: rank 3 and training 2 give 5.
  unit.upgradeLevel = unit.rank + unit.trainingLevel;
  return true;
}

}  // namespace Zindle::Unit
