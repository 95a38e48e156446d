// Commands that change the player's home base. The client has already shown the change; this saves it.

#include "standins/backend/routes/Region.h"

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/RegionGrid.h"
#include "client/rules/economy/CraftQueue.h"
#include "client/rules/region/BuildingRules.h"
#include "client/rules/region/HarvestRules.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/Battles.h"
#include "standins/backend/routes/Buffs.h"
#include "standins/backend/routes/Cheats.h"
#include "standins/backend/routes/Commanders.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/Events.h"
#include "standins/backend/routes/Fights.h"
#include "standins/backend/routes/Instances.h"
#include "standins/backend/routes/Marches.h"
#include "standins/backend/routes/PlayerTexts.h"
#include "standins/backend/routes/Trading.h"
#include "standins/backend/World.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

// Reads the position from a "pos" table, which commands and stored buildings both hold, so the
// same helper serves either side of an overlap check.
RegionPos PosOf(const Json& data) { return {Dot::Integer("pos.px", data), Dot::Integer("pos.py", data)}; }
Json WritePos(RegionPos pos) { return Json::Table({{"px", pos.px}, {"py", pos.py}}); }

// Tells the client which building changed, by its entity id alone. Where the backend's figures
// differ from the client's, the handlers send the whole base with SendBase before this.
void PushBuilding(Call& call, std::string_view message, const Json& command) {
  call.Push("BaseManager", message, Json::Table({{"entityId", command["entityId"]}}));
}

// Checks that a building of this type would lie within the region at this position and overlap no
// other building. Entries whose type is unknown have no size to compare, so they don't block the
// place.
bool DoesFit(const Json& buildings, const BuildingConfig& config, RegionPos pos) {
  const auto& region = BalanceDataFacade::Instance().Section(&BalanceData::client_config).RegionConfig;
  return RegionGrid::IsWithin(region, config, pos) && std::ranges::none_of(buildings.Items(), [&](const Json& each) {
           const BuildingConfig* other = BuildingConfigOf(each);
           // While a building is being moved, the list still holds it at its old place. Comparing
           // the config pointers skips that entry, so a building can shift by less than its own
           // size. This needs BuildingConfigOf to return the same object for the same id.
           return other && other != &config &&
                  RegionGrid::DoOverlap(pos, RegionGrid::SizeOf(config), PosOf(each), RegionGrid::SizeOf(*other));
         });
}

// "ts" is the time in milliseconds at which the upgrade ends, and 0 means that none is running. An
// upgrade whose end has passed still counts as running until FinalizeBuildingUpgrade sets "ts"
// back to 0.
bool IsUpgrading(const Json& building) { return building["ts"].Integer() > 0; }

// Takes the cost and starts the upgrade. Returns false if there is no next level, or the player can't pay.
bool BeginUpgrade(Call& call, const Json& command, const BuildingConfig& config, Json building) {
  // The duration and the builder are determined before anything is paid, from the player's state
  // at the time of the command.
  const Facts player(call);
  const std::int64_t now = CommandTimeMS(call, command);
  const std::int64_t duration = BuildingRules::UpgradeDuration(config, player, now);
  const std::int32_t builder = BuildingRules::FindFreeBuilder(config, player, now);
  // Pay comes last in this condition, because it takes the cost. If there is no next level or no
  // duration, the evaluation stops before it and the player keeps the resources.
  if (config.UpgradesTo.empty() || duration <= 0 ||
      !Pay(call, config.spends, Dot::Bool("buyMissingIngredients", command))) {
    return false;
  }
  // The building is a handle to shared data, so these changes reach the caller's building although
  // it is passed by value. An upgrade of 40 seconds that starts at 1,000,000 gets the end
  // 1,040,000.
  building.Set("ts", now + duration);
  building.Set("builderIndex", builder);
  building.Set("timerHelps", 0);
  building.Set("helpRequested", /*value=*/false);
  return true;
}

// Tells whether the client calculated the same upgrade as the backend. The time differs if
// CommandTimeMS did not accept the client's clock as it was, and the builder differs if the client
// chose another one. In both cases the callers send the base, so that the client shows the saved
// values.
bool MatchesClient(const Call& call, const Json& command, const Json& building) {
  return command["nowMS"] == CommandTimeMS(call, command) && command["builderIndex"] == building["builderIndex"];
}

// Adds a building that the player has placed, and at once starts its first upgrade. The client
// chooses the entity id and the position, so both are checked here. The level comes from the
// config, and the builder and the end of the upgrade from BeginUpgrade.
void AddNewBuilding(Call& call, const Json& command) {
  Json buildings = FindBase(call, command)["buildingData"];
  const BuildingConfig* config = BuildingConfigOf(command);
  constexpr std::int64_t kMaxIdLength = 50;  // characters; the id is also sent to allies whom the player asks for help
  // The null check of the config must stay first, since the later conditions dereference it.
  const bool canBuild = config && IsValidLine(command["entityId"].Text(), 1, kMaxIdLength) &&
                        BuildingRules::ObstacleToBuild(*config, Facts(call), CommandTimeMS(call, command)) ==
                            BuildingRules::Obstacle::None;
  // An id that is already in the base is refused, because FindBuilding returns the first match and
  // a second building with that id could not be reached. DoesFit comes after canBuild, which
  // guarantees that the config is not null.
  if (!buildings.IsList() || !canBuild || !FindBuilding(call, command).IsNull() ||
      !DoesFit(buildings, *config, PosOf(command))) {
    return call.Refuse();
  }
  Json building = Json::Table({{"entityId", command["entityId"]},
                               {"buildingConfigId", config->id},
                               {"level", config->Level},
                               {"pos", WritePos(PosOf(command))}});
  // These start empty. The queues of a crafting building are added by UpdateQueues when an upgrade
  // is finished.
  if (config->BuildingClass == BuildingConfig::HARVESTER) building.Set("harvestData", Json::Table());
  if (config->BuildingClass == BuildingConfig::CRAFTING) building.Set("craftList", Json::List());
  // The building joins the list only after BeginUpgrade has succeeded, so a player who can't pay
  // gets no building.
  if (!BeginUpgrade(call, command, *config, building)) return call.Refuse();
  AddBoats(call, command, *config);
  buildings.Append(building);
  // This must follow Append, or the base that is sent would lack the new building.
  if (!MatchesClient(call, command, building)) SendBase(call, command);
  PushBuilding(call, "base-building-add", command);
}

// Starts the upgrade of an existing building to its next level. A building that is already
// upgrading is refused, or a second tap would take the cost again and restart the timer.
void StartBuildingUpgrade(Call& call, const Json& command) {
  Json building = FindBuilding(call, command);
  const BuildingConfig* config = BuildingConfigOf(building);
  const bool canBegin = config && !IsUpgrading(building) &&
                        BuildingRules::ObstacleToUpgrade(*config, Facts(call), CommandTimeMS(call, command)) ==
                            BuildingRules::Obstacle::None;
  if (!canBegin || !BeginUpgrade(call, command, *config, building)) return call.Refuse();
  if (!MatchesClient(call, command, building)) SendBase(call, command);
  PushBuilding(call, "base-building-startUpgrade", command);
}

// Updates the town on the map, which shows the levels of its commons and gate. Each level of the gate has more health
// than the one before, so a fallen gate stands again, and the town no longer has to move.
void UpdateBaseOnMap(Call& call, const BuildingConfig& config) {
  using WorldShared::EntityAttribute;
  const bool isCommons = config.BuildingClass == BuildingConfig::COMMONS;
  if (!isCommons && config.BuildingClass != BuildingConfig::GATE) return;
  World& world = World::Of(call);
  const World::Entity home = WorldShared::EntityUtils::GetHomeBase(world.Context(), call.Uid());
  if (!home) return;
  // The changes are made to a copy, which replaces the entity on the map only when it is put back
  // below.
  WorldShared::EntityData changedBase = *home;
  EntityAttribute level;
  level.type = isCommons ? EntityAttribute::COMMONS_LEVEL : EntityAttribute::BASE_GATE_LEVEL;
  level.data = config.Level;
  level.source = EntityAttribute::SOURCE_BASE;
  WorldShared::EntityAttributeUtils::UpdateAttribute(changedBase, level);
  if (!isCommons) {
    WorldShared::EntityAttributeUtils::RemoveByType(changedBase, EntityAttribute::BASE_CRITICAL_COOLDOWN);
  }
  // The power is updated before Put, so that the map receives it together with the new level.
  UpdatePower(call, changedBase);
  world.Put(call, changedBase);
  NotifyOfMemberChange(call, home->uid);
}

// Reads the queues into a record, adds those that the new level brings, and writes the whole list
// back. Starting from the stored record keeps the queues that exist already.
void UpdateQueues(Json building, const BuildingConfig& config) {
  auto queues = engine::ReadRecord<CraftQueue::Queues>(building["craftList"], "craftList");
  CraftQueue::AddMissingQueues(queues, config);
  building.Set("craftList", engine::WriteRecord(queues));
}

// Completes an upgrade, either after its time has passed or early for pearls. The backend works
// out the price from the time left, and the client's expected cost serves as a limit: with a price
// of 1, an expected cost of 3 is accepted and 1 is charged, while 0 is refused.
void FinalizeBuildingUpgrade(Call& call, const Json& command) {
  Json building = FindBuilding(call, command);
  const BuildingConfig* config = BuildingConfigOf(building);
  const BuildingConfig* next =
      config ? RulesFacade::Instance().GetBuildingConfig(config->UpgradesTo, /*allowInvalid=*/true) : nullptr;
  const Facts player(call);
  const std::int64_t now = CommandTimeMS(call, command);
  // The end is not simply "ts": the helps received so far go into it as well.
  const std::int64_t end =
      BuildingRules::UpgradeEnd(Dot::Long("ts", building), Dot::Integer("timerHelps", building), player, now);
  // Without the check for a running upgrade, an idle building could gain a level without
  // StartBuildingUpgrade and its cost. The payment comes last, so that a refused request takes no
  // pearls.
  if (!next || !IsUpgrading(building) ||
      !PayHardCurrency(call, BuildingRules::PriceToFinish(end, player, now), Dot::Long("expectedCost", command))) {
    return call.Refuse();
  }
  // The config id and the level must change together, since the rules read the config while the
  // level is stored beside it.
  building.Set("buildingConfigId", next->id);
  building.Set("level", building["level"].Integer() + 1);
  // Ends the upgrade: with "ts" at 0 the next one can start, and -1 stands for no builder. The
  // helps are cleared so that they don't shorten the next upgrade.
  building.Set("ts", 0);
  building.Set("builderIndex", -1);
  building.Set("timerHelps", 0);
  building.Set("helpRequested", /*value=*/false);
  // Replaces the old harvest data, so the next harvest is calculated without an earlier leftover
  // or harvest time.
  if (next->BuildingClass == BuildingConfig::HARVESTER) building.Set("harvestData", Json::Table());
  if (next->BuildingClass == BuildingConfig::CRAFTING) UpdateQueues(building, *next);
  AddBoats(call, command, *next);
  UpdateBaseOnMap(call, *next);
  NotifyOfBuildingBuffs(call, *config, *next);
  Give(call, next->Redeems);
  CountForEventsAndGoals(call, call.Uid(), "build");
  PushBuilding(call, "base-building-finalized", command);
}

// Shortens a running upgrade with an item. Items that skip no time are refused, and PayForItem
// comes last so that an item is not spent on a building that isn't upgrading.
void UseItemOnBuildingUpgrade(Call& call, const Json& command) {
  Json building = FindBuilding(call, command);
  const auto* item = WorldRulesFacade::Instance().GetConsumableConfigData(Dot::String("itemId", command));
  const std::int64_t skipped = item ? BuildingRules::SpeedupMS(*item) : 0;
  if (skipped <= 0 || !IsUpgrading(building) || !PayForItem(call, command)) return call.Refuse();
  // The end may move into the past. With 40 seconds left, an item that skips 300 seconds puts it
  // 260 seconds back. The building still counts as upgrading, and the client finishes it with
  // FinalizeBuildingUpgrade.
  building.Set("ts", building["ts"].Integer() - skipped);
  PushBuilding(call, "base-building-modified", command);
}

// Moves what a harvester has produced into the stores. The backend calculates the yield itself and
// uses the client's amount only as a request, which it checks against that yield.
void HarvestBuilding(Call& call, const Json& command) {
  Json building = FindBuilding(call, command);
  const BuildingConfig* config = BuildingConfigOf(building);
  const HarvesterConfig* harvester = config ? HarvestRules::ConfigOf(*config) : nullptr;
  if (!harvester) return call.Refuse();
  const std::int64_t now = CommandTimeMS(call, command);
  const HarvestRules::Harvest harvest =
      HarvestRules::CalculateHarvest(*config, *harvester, Dot::Single("harvestData.uncollected", building),
                                     Dot::Long("harvestData.lastHarvestTime", building), Facts(call), now);
  // An army may have come home and filled the stores before this request arrived. So the player may ask for more than
  // fits, and the rest stays in the building.
  const std::int64_t requestedAmount = Dot::Long("harvestAmount", command);
  // The whole yield is the part that can be given now plus the rest. With 1990 of 2000 in the
  // stores and 50 in the building, the amount is 10 and the rest 40, so a request for 50 passes,
  // 10 are given and 40 stay.
  const float total = static_cast<float>(harvest.amount) + harvest.leftOver;
  if (requestedAmount < 1 || static_cast<float>(requestedAmount) > total) return call.Refuse();
  const std::int64_t amount = std::min<std::int64_t>(requestedAmount, harvest.amount);
  Give(call, {{"inv", harvester->Item, amount}});
  CountForEventsAndGoals(call, call.Uid(), "harvest", amount);
  // Fractions are kept, so growth isn't lost to rounding: after 3 of 3.5 are taken, 0.5 remains.
  // The time must be set with it, or the same growth would be counted again.
  building.Set("harvestData",
               Json::Table({{"uncollected", total - static_cast<float>(amount)}, {"lastHarvestTime", now}}));
  if (amount != requestedAmount || command["nowMS"] != now) SendBase(call, command);
  PushBuilding(call, "base-building-harvested", command);
}

// Moves a building at no cost. It may be upgrading meanwhile, as its timer doesn't depend on its
// place.
void MoveBuilding(Call& call, const Json& command) {
  Json building = FindBuilding(call, command);
  const BuildingConfig* config = BuildingConfigOf(building);
  if (!config || !DoesFit(FindBase(call, command)["buildingData"], *config, PosOf(command))) return call.Refuse();
  building.Set("pos", WritePos(PosOf(command)));
  PushBuilding(call, "base-building-move", command);
}

// Remembers the building types that the player has looked at. The command itself carries the
// config id, so BuildingConfigOf can check it like a building. A repeated type is not stored
// twice, but the client still gets its reply.
void SeenBuilding(Call& call, const Json& command) {
  Json seenBuildings = FindOrAddList(FindOrAddTable(call.player, "account.playerData"), "sb");
  const Json& config = command["buildingConfigId"];
  if (!BuildingConfigOf(command)) return call.Refuse();
  if (!engine::Contains(seenBuildings.Items(), config)) seenBuildings.Append(config);
  call.Push("BaseManager", "base-seen-building", Json::Table({{"buildingConfigId", config}}));
}

// Sets the commander and army that guard the gate. An empty commander removes the guard, and then
// the army is cleared too, whatever the command says. Otherwise the commander needs health and
// must be neither leading an army nor on the islands.
void SetBaseDefender(Call& call, const Json& command) {
  Json base = call.player["account"]["bases"][0];
  const std::string commander = Dot::String("gateCommanderId", command);
  const std::string army = commander.empty() ? "" : ValidDeckNumber(Dot::String("gateArmyId", command));
  const bool canDefend = commander.empty() || (FindCommander(call, commander)["health"].Number() > 0 &&
                                               !ArmyLedBy(call, commander) && !IsOnIslands(call, commander));
  if (!base.IsTable() || !canDefend) return call.Refuse();
  base.Set("gateArmyId", army);
  base.Set("gateCommanderId", commander);
  UpdateGuardOnMap(call);
  call.Push("BaseManager", "base-defender-update",
            Json::Table({{"baseId", base["baseId"]}, {"armyId", army}, {"commanderId", commander}}));
}

// Opens a pack: takes one from the inventory and gives its contents. A pack without contents is
// refused before the payment, so it isn't used up for nothing.
void UseItemPack(Call& call, const Json& command) {
  const Item* pack = WorldRulesFacade::Instance().GetItemConfig(Dot::String("itemId", command));
  if (!pack || pack->packRedeemers.empty() || !Pay(call, {{"inv", pack->id, 1}})) return call.Refuse();
  Give(call, pack->packRedeemers);
}

void CheatHarvesters(Call& call, const Json& command) {
  const std::int64_t now = CommandTimeMS(call, command);
  const Json base = call.player["account"]["bases"][0];
  // Each building is a handle to the stored one, so Set changes the player's base although the
  // loop variable is a copy.
  for (Json building : base["buildingData"].Items()) {
    const BuildingConfig* config = BuildingConfigOf(building);
    const HarvesterConfig* harvester = config ? HarvestRules::ConfigOf(*config) : nullptr;
    if (!harvester) continue;
    const std::int32_t maxYield = HarvestRules::MaxYield(*config, *harvester, Facts(call), now);
    building.Set("harvestData", Json::Table({{"uncollected", maxYield}, {"lastHarvestTime", now}}));
  }
  call.Push("BaseManager", "baseUpdated", base.DeepCopy());
}

// Connects the paths to the handlers. The last part of a path is the name of the command that the
// client sends, so it can't be renamed here alone.
const Routes routes({{"POST /world/zindleCommand/Region/Debug_SetHarvestersToMaxUncollected",
                      DoCommand<AsDeveloper<CheatHarvesters>>},
                     {"POST /world/zindleCommand/Region/AddNewBuilding", DoCommand<AddNewBuilding>},
                     {"POST /world/zindleCommand/Region/StartBuildingUpgrade", DoCommand<StartBuildingUpgrade>},
                     {"POST /world/zindleCommand/Region/FinalizeBuildingUpgrade", DoCommand<FinalizeBuildingUpgrade>},
                     {"POST /world/zindleCommand/Region/UseItemOnBuildingUpgrade", DoCommand<UseItemOnBuildingUpgrade>},
                     {"POST /world/zindleCommand/Region/HarvestBuilding", DoCommand<HarvestBuilding>},
                     {"POST /world/zindleCommand/Region/MoveBuilding", DoCommand<MoveBuilding>},
                     {"POST /world/zindleCommand/Region/SeenBuilding", DoCommand<SeenBuilding>},
                     {"POST /world/zindleCommand/Region/SetBaseDefender", DoCommand<SetBaseDefender>},
                     {"POST /world/zindleCommand/Region/UseItemPack", DoCommand<UseItemPack>}});

}  // namespace

// The result shares its data with the player's state. Handlers rely on this: what they set or
// append to it is what gets saved.
Json FindBase(const Call& call, const Json& command) {
  for (const Json& base : call.player["account"]["bases"].Items()) {
    if (base["baseId"] == command["baseId"]) return base;
  }
  return {};
}

// Searches only the base that the command names, so a building of another base is not found by its
// id.
Json FindBuilding(const Call& call, const Json& command) {
  const Json base = FindBase(call, command);
  for (const Json& building : base["buildingData"].Items()) {
    if (building["entityId"] == command["entityId"]) return building;
  }
  return {};
}

// Also accepts a command that carries a "buildingConfigId", as AddNewBuilding and SeenBuilding use
// it.
const BuildingConfig* BuildingConfigOf(const Json& building) {
  return RulesFacade::Instance().GetBuildingConfig(building["buildingConfigId"].Text(), /*allowInvalid=*/true);
}

void SendBase(Call& call, const Json& command) {
  if (const Json base = FindBase(call, command); !base.IsNull()) {
    // The copy keeps the message as it is now, because the base itself shares its data with the
    // player's state and may change later in the same call.
    call.Push("BaseManager", "baseUpdated", base.DeepCopy());
  }
}

}  // namespace standins
