// The player's units: unlocking, ranks and training.

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/RulesIndexer.h"
#include "client/rules/data/UnitRows.h"
#include "client/rules/region/BuildingRules.h"
#include "engine/core/Find.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Bundles.h"
#include "standins/backend/routes/Cheats.h"
#include "standins/backend/routes/Commanders.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/Events.h"
#include "standins/backend/routes/Fights.h"
#include "standins/backend/routes/Stats.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

// Needs the rules to be loaded and indexed, because the pointer is not checked.
const RulesIndexer& RulesIndex() { return *RulesFacade::Instance().rulesIndexer; }

// Unlocks several units for one combined payment. A unit without a configuration or an unlock
// price, or one that the player already has, refuses the whole command.
void UnlockUnits(Call& call, const Json& command) {
  Json units = FindOrAddTable(call.player, "account.playerData.ud");
  std::vector<RedeemerObject> costs;
  for (const Json& id : command["unitIds"].Items()) {
    const UnitConfig* config = RulesFacade::Instance().GetUnitConfig(id.Text());
    const auto* price = engine::FindByKey(RulesIndex().unitUnlockCostCache, id.Text());
    // Each unit is stored before the next is checked, so an id that is listed twice is refused as
    // well.
    if (!config || !price || units.Has(id.Text())) return call.Refuse();
    costs.insert(costs.end(), price->begin(), price->end());
    // A new unit has no training, so its upgradeLevel equals its rank. Everywhere here,
    // upgradeLevel is the sum of rank and trainingLevel.
    const std::int32_t level = config->StartsAtLevel();
    units.Set(id.Text(),
              Json::Table({{"id", id}, {"upgradeLevel", level}, {"rank", level}, {"trainingLevel", 0}, {"ts", 0}}));
  }
  if (!Pay(call, costs, Dot::Bool("buyMissingIngredients", command))) return call.Refuse();
  for (const Json& id : command["unitIds"].Items()) AddToTutorialDeck(call, id.Text());
  NotifyOfStats(call, call.Uid());
  UpdateBundleProgress(call);  // new troops bring renown
}

// Raises a unit's rank or training by one. The rules also name a level for the other of the two, but only as a
// recommendation.
template <class Row>
void UpgradeUnit(Call& call, const Json& command, const RulesIndexer::ByPair<const Row*>& rows, const char* track,
                 const char* other, std::int32_t destination) {
  // Both tracks share these checks. The rules are looked up by unit and destination, so a level
  // that they don't define is refused.
  const std::string id = Dot::String("unitId", command);
  Json unit = call.player["account"]["playerData"]["ud"][id];
  const Row* row = engine::FindByKey(rows, {id, destination});
  // The destination must be the very next level: from rank 2, only 3 is accepted. The order
  // matters too: the row is tested before it is read, and Pay comes last so that a command that
  // fails another check costs nothing.
  if (unit.IsNull() || !row || Dot::Integer(track, unit) + 1 != destination ||
      !BuildingRules::HasBuilding(row->requiredBldgType, row->requiredBldgLevel, Facts(call)) ||
      !Pay(call, row->upgradeCosts, Dot::Bool("buyMissingIngredients", command))) {
    return call.Refuse();
  }
  unit.Set(track, destination);
  // Keeps the sum correct whichever track was raised: rank 3 with training 1 gives 4.
  unit.Set("upgradeLevel", destination + Dot::Integer(other, unit));
  unit.Set("ts", 0);
  CountForEventsAndGoals(call, call.Uid(), "train");
  UpdateGuardOnMap(call);
}

void UpgradeUnitRank(Call& call, const Json& command) {
  UpgradeUnit(call, command, RulesIndex().unitRankConfigsCache, "rank", "trainingLevel",
              Dot::Integer("destinationRank", command));
}
void UpgradeUnitTraining(Call& call, const Json& command) {
  UpgradeUnit(call, command, RulesIndex().unitTrainingConfigsCache, "trainingLevel", "rank",
              Dot::Integer("destinationTrainingLevel", command));
}

// Sets a unit directly, without price, building or step-by-step checks. It replaces the whole
// entry, so a unit that the player already has loses its former levels.
void SetUnit(Call& call, std::string_view id, std::int32_t rank, std::int32_t training) {
  if (!RulesFacade::Instance().GetUnitConfig(id)) return call.Refuse();
  FindOrAddTable(call.player, "account.playerData.ud")
      .Set(
          id,
          Json::Table(
              {{"id", id}, {"upgradeLevel", rank + training}, {"rank", rank}, {"trainingLevel", training}, {"ts", 0}}));
}

void CheatUnits(Call& call, const Json& command) {
  for (const Json& id : command["unitIds"].Items()) {
    const UnitConfig* config = RulesFacade::Instance().GetUnitConfig(id.Text());
    // Units that the player has are left alone, since SetUnit would reset them. The table is read
    // anew for each id, so a repeated id is skipped too.
    const bool isKnown = FindOrAddTable(call.player, "account.playerData.ud").Has(id.Text());
    // The 0 for an unknown unit is never stored, because SetUnit refuses ids without a
    // configuration.
    if (!isKnown) SetUnit(call, id.Text(), config ? config->StartsAtLevel() : 0, 0);
  }
}
// Also adds the unit if the player lacks it. Negative levels become 0, but there is no upper limit
// here.
void CheatUnit(Call& call, const Json& command) {
  SetUnit(call, command["unitId"].Text(), std::max(Dot::Integer("destinationRank", command), 0),
          std::max(Dot::Integer("destinationTraining", command), 0));
}

// Handlers are found by these paths. The two Debug commands bypass payment, so they must stay
// wrapped in AsDeveloper.
const Routes routes({{"POST /world/zindleCommand/Unit/UnlockUnits", DoCommand<UnlockUnits>},
                     {"POST /world/zindleCommand/Unit/UpgradeUnitRank", DoCommand<UpgradeUnitRank>},
                     {"POST /world/zindleCommand/Unit/UpgradeUnitTraining", DoCommand<UpgradeUnitTraining>},
                     {"POST /world/zindleCommand/Unit/Debug_UnlockUnits", DoCommand<AsDeveloper<CheatUnits>>},
                     {"POST /world/zindleCommand/Unit/Debug_UpgradeUnit", DoCommand<AsDeveloper<CheatUnit>>}});

}  // namespace
}  // namespace standins
