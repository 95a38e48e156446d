/*
 * Tests the numbers and links in the tables of the rules, and the store and town files that depend
 * on them. CheckRules walks through the tables and hands rows to the helpers; CheckShards first
 * gathers what players can get and then compares costs with it; CheckTown rebuilds the base cell
 * by cell. Errors add up in the Report, and where a lookup may throw, Report::Try limits the
 * damage to one row. Some helpers read the shared instances of BalanceDataFacade and RulesFacade
 * instead of their parameter, so these must hold the same rules before a check is called.
 */
#include <map>
#include <set>

#include "client/combat/scene/EntityLinks.h"
#include "client/progression/campaign/map/CampaignNodeLocations.h"
#include "client/rules/data/AllianceRows.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/ClientConfig.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/CraftRows.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/data/UnitRows.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/Factions.h"
#include "client/rules/progression/CampaignMap.h"
#include "client/rules/world/ArmyPowerUtils.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"
#include "tools/content_check/Checks.h"

using engine::Json;

namespace {

constexpr std::string_view kFactions[] = {Factions::Tehlani, Factions::Kovant};

// Compares only sizes, not positions; a building exactly as large as the initial base still fits.
// False without a footprint, so callers may use the footprint once this returns true.
bool FitsTown(const BuildingConfig& building) {
  const auto& region = BalanceDataFacade::Instance().balancedata->client_config->RegionConfig;
  const auto& size = building.BoundingFootprint();
  return size && size->px > 0 && size->py > 0 && size->px <= region.InitialBaseBoundsX &&
         size->py <= region.InitialBaseBoundsY;
}

void CheckBuilding(const RulesFacade& rules, const BuildingConfig& building, Report& report) {
  const std::string location = "BuildingConfigs: " + building.id;
  // Classes take precedence: the types only set the count if no class is given. Two types with one
  // level are an error, as each level belongs to the building at the same index.
  const std::size_t requiredCount = building.RequiredBuildingClass.empty() ? building.RequiredBuildingType.size()
                                                                           : building.RequiredBuildingClass.size();
  if (requiredCount != building.RequiredBuildingLevel.size()) {
    report.Error("{}.RequiredBuildingLevel: {} levels for {} buildings, but each building needs one", location,
                 building.RequiredBuildingLevel.size(), requiredCount);
  }
  for (std::size_t i = 0; i < std::min(building.RequiredBuildingType.size(), requiredCount); ++i) {
    // If there are fewer levels than types, at() throws. CheckRules reports that through Try, and
    // the remaining checks of this building are skipped.
    const int level = building.RequiredBuildingLevel.at(i);
    if (!rules.GetBuildingConfigForType(building.RequiredBuildingType[i], level, /*allowFail=*/true)) {
      report.Error("{}.RequiredBuildingLevel: {} has no level {}", location, building.RequiredBuildingType[i], level);
    }
  }
  if (!building.BoundingFootprint()) {
    report.Error("{}.Footprint must be two numbers, such as 3|2", location);
  } else if (!FitsTown(building)) {
    report.Error("{}.Footprint: {} is too large for a town", location, building.Footprint);
  }
  // Null if no building has this id, as at the highest level; the checks of the next level are
  // then left out.
  const BuildingConfig* next = rules.GetBuildingConfig(building.UpgradesTo, /*allowInvalid=*/true);
  // Level 3 must lead to level 4 of the same BuildingType. A skipped level or another type is an
  // error.
  if (next && (next->BuildingType != building.BuildingType || next->Level != building.Level + 1)) {
    report.Error("{}.UpgradesTo must be the next level of the same building, not {}", location, next->id);
  }
  constexpr int kMaxBaseHealth = 40;  // maximum that a health bar can show
  if (building.BaseHealth > kMaxBaseHealth) {
    report.Error("{}.BaseHealth must be {} or less", location, kMaxBaseHealth);
  }
  // The duration matters only while there is a next level, so the last one may have 0.
  if (next && building.duration <= 0) report.Error("{}.duration must be above 0", location);
  if (building.BuildingClass == BuildingConfig::HARVESTER && building.Level > 0) {
    const auto& harvesters = rules.rules->HarvesterConfig;
    // A row counts if its Level is equal and its list has this type, so types can share a row but
    // levels cannot. Level 0 needs none.
    const bool exists = std::any_of(harvesters.begin(), harvesters.end(), [&](const auto& entry) {
      return entry.row.Level == building.Level &&
             engine::Contains(entry.row.BuildingTypeList, std::string_view(building.BuildingType));
    });
    if (!exists) report.Error("{}: HarvesterConfig needs a row for this building and level", location);
  }
}

// A queue keeps its index when its workshop reaches the next level, so new recipes must come last. The window has space
// for six recipes.
void CheckWorkshop(const RulesFacade& rules, const BuildingConfig& building, Report& report) {
  const auto& recipes = building.Craftables();
  const BuildingConfig* next = rules.GetBuildingConfig(building.UpgradesTo, /*allowInvalid=*/true);
  if (recipes.size() > 6 || building.MaxCraftCounts.size() != recipes.size()) {
    report.Error(
        "BuildingConfigs: {}.MaxCraftCounts: {} values for {} recipes; each needs one, and at most 6 recipes are "
        "allowed",
        building.id, building.MaxCraftCounts.size(), recipes.size());
  }
  // Compares the beginning of the text, so order counts: after A and B, the next level may have A,
  // B and C, but not C, A and B. Unchanged options pass too.
  if (next && !next->UnlockOptions.starts_with(building.UnlockOptions)) {
    report.Error("BuildingConfigs: {}.UnlockOptions must begin with those of the previous level", next->id);
  }
}

// Queues and stores count items by the id of their recipe, so an item and its recipe must have the same id.
void CheckRecipe(const RulesFacade& rules, const std::string& id, const CraftRecipe& recipe, Report& report) {
  // One building that offers the recipe is enough, at whichever level.
  const auto makesIt = [&id](const BuildingConfig* building) { return engine::Contains(building->Craftables(), id); };
  if (std::ranges::none_of(rules.GetAllBuildingConfigs(), makesIt)) {
    report.Error("CraftRecipes: {} is missing in the UnlockOptions of all workshops", id);
  }
  // With a quantity of 2, the number of finished recipes would no longer be the number of items.
  if (recipe.result.data != id || recipe.result.quantity != 1) {
    report.Error("CraftRecipes: {}.result must be 1 of the item with the same ID", id);
  }
  if (recipe.duration <= 0) report.Error("CraftRecipes: {}.duration must be above 0", id);
}

void CheckCommander(const RulesFacade& rules, const CommanderConfig& commander, Report& report) {
  // Looks up just the level at which the commander starts; gaps at higher levels are not found
  // here.
  if (!rules.GetCommanderLevelConfig(commander.id, commander.StartsAtLevel())) {
    report.Error("Commanders: {}: CommanderLevels has no row for {}, rarity {}, level {}", commander.id,
                 commander.classId, commander.rarity, commander.StartsAtLevel());
  }
}

void CheckSlots(Report& report) {
  const GlobalValues::Info& values = BalanceDataFacade::Instance().global_values();
  if (values.BuffActivatorPaidSlotDuration <= 0) {
    report.Error("global_values: BuffActivatorPaidSlotDuration must be above 0");
  }
}

// Whether an entity spawns or creates itself again, directly or through others. The game does not report this: its
// searches just stop when they come back to an entity.
bool SpawnsItself(const EntityConfig& entity, const EntityConfig& current, const EntityPath* previous) {
  // The path is a chain through the stack: each call links its entity to that of its caller. It
  // must not outlive the call.
  const EntityPath path(current, previous);
  // Ends the search at an entity that is already on the path, but counts it only if it is the one
  // where the search began. With A to B to C to B, the search from A returns false, and the loop
  // is reported for B and C.
  if (path.IsCycle()) return &current == &entity;
  const auto leadsBack = [&](const EntityConfig& next) { return SpawnsItself(entity, next, &path); };
  const EntityConfig* spawned = EntityLinks::Spawned(current);
  const EntityConfig* spawnedOnDeath = EntityLinks::SpawnedOnDeath(current);
  const AttackConfig* attack = EntityLinks::Attack(current);
  const auto& entities = RulesFacade::Instance().rules->EntityConfigs;
  // An attack may name no entity to create, or one that does not exist; both give null and end
  // this branch.
  const EntityConfig* created = attack ? entities.Find(attack->CreateEntityConfig) : nullptr;
  // Follows four kinds of links: spawned, spawned on death, created by the attack, and children. A
  // new way to spawn entities must be added here, or loops through it go unnoticed.
  return (spawned && leadsBack(*spawned)) || (spawnedOnDeath && leadsBack(*spawnedOnDeath)) ||
         (created && leadsBack(*created)) || EntityLinks::SearchChildren(current, leadsBack);
}

void CheckLevels(const WorldRules& world, Report& report) {
  // Sorted by number, so level 10 comes after 9. Sorted as text it would follow 1, and the
  // comparison of neighbors would be wrong. An id that is not a number counts as level 0.
  std::map<int, int> ends;  // the XP at which each alliance level ends
  for (const auto& [id, level] : world.AllianceConfig)
    ends[engine::TextToInteger<int>(id).value_or(0)] = level.allianceXP;
  int previousEnd = 0;
  for (const auto& [level, end] : ends) {
    if (end <= previousEnd)
      report.Error("AllianceConfig: {}.allianceXP is {}, but must be above {}, that of the previous level", level, end,
                   previousEnd);
    // Keeps the highest end so far, so one low value does not excuse those after it. With 100, 50,
    // 80 and 120, both 50 and 80 are reported, and 120 passes.
    previousEnd = std::max(previousEnd, end);
  }
  const auto& sites = world.SacredSiteLevelupConfig;
  // Levels must count up from 0 without gaps: three rows named 0, 1 and 3 lack level 2. An empty
  // table still runs one round, so it is reported for lacking level 0.
  for (std::size_t level = 0; level < std::max<std::size_t>(sites.size(), 1); ++level) {
    if (!sites.Find(std::to_string(level))) report.Error("SacredSiteLevelupConfig: level {} is missing", level);
  }
}

// Searches in depth for a way from one battle to nodeId. Passing the battle's own id finds loops.
bool LeadsTo(const CampaignConfig& from, std::string_view nodeId, std::set<std::string_view>& visited) {
  const auto& rows = RulesFacade::Instance().rules->CampaignConfig;
  return std::ranges::any_of(CampaignMap::NextNodeIds(from), [&](std::string_view next) {
    const CampaignConfig* row = rows.Find(next);
    // Compares before it looks at visited, so the target is found on each way to it. A battle seen
    // before is not followed again, which ends loops that bypass the target and saves work where
    // paths join. The set keeps views of ids in the table, which outlive the search.
    return next == nodeId || (row && visited.insert(row->id).second && LeadsTo(*row, nodeId, visited));
  });
}

void CheckCampaign(std::string_view faction, Report& report) {
  const CampaignMap map(faction);
  const CampaignNodeLocations locations(map);
  for (const CampaignMap::Chapter& chapter : map.Chapters()) {
    for (const CampaignConfig* node : chapter.nodes) {
      // Each battle needs an empty set. One shared by all would hide loops through battles that an
      // earlier search had visited.
      if (std::set<std::string_view> visited; LeadsTo(*node, node->id, visited)) {
        report.Error("CampaignConfig: {}.next leads back to this battle", node->id);
      }
      if (!locations.Find(node->id)) {
        report.Error("CampaignConfig: {} does not fit on the map, which shows at most two battles side by side",
                     node->id);
      }
      if (!node->reward1Star.empty() || !node->reward2Star.empty()) {
        report.Error("CampaignConfig: {}: only rewardFirstTime and reward3Star are shown to players; use these",
                     node->id);
      }
      for (std::string_view reward : engine::Split(node->rewardDaily, ',')) {
        if (reward.starts_with("redeemer[res:camp:")) continue;
        report.Error("CampaignConfig: {}.rewardDaily may only contain tokens (res:camp)", node->id);
        // One error for each battle is enough, however many of its daily rewards are wrong.
        break;
      }
    }
  }
}

}  // namespace

void CheckRules(const RulesFacade& rules, Report& report) {
  for (const BuildingConfig* building : rules.GetAllBuildingConfigs()) {
    // An exception ends the check of this building only; the loop goes on with the next.
    report.Try("BuildingConfigs: " + building->id, [&] { CheckBuilding(rules, *building, report); });
    if (building->BuildingClass == BuildingConfig::CRAFTING) CheckWorkshop(rules, *building, report);
  }
  for (const auto& [id, recipe] : rules.rules->CraftRecipes) CheckRecipe(rules, id, recipe, report);
  for (const auto& [id, harvester] : rules.rules->HarvesterConfig) {
    if (harvester.TimePerUnit <= 0) report.Error("HarvesterConfig: {}.TimePerUnit must be above 0", id);
  }
  CheckSlots(report);
  for (const auto& [id, entity] : rules.rules->EntityConfigs) {
    // Gives the bindings names in the capture, as not all compilers let lambdas capture structured
    // bindings implicitly.
    report.Try("EntityConfigs: " + id, [&, &id = id, &entity = entity] {
      if (SpawnsItself(entity, entity, nullptr))
        report.Error("EntityConfigs: {} spawns itself, directly or through others", id);
    });
  }
  CheckLevels(*rules.worldRules, report);
  for (const auto& [id, commander] : rules.worldRules->Commanders) CheckCommander(rules, commander, report);
  for (const auto& [id, item] : rules.worldRules->Items) {
    // Null if factionSwap names no item. Links must go both ways: if A names B but B names C, A is
    // reported. Items for "All" may do without a counterpart, but if they have one, the same rule
    // holds.
    const Item* counterpart = rules.GetItemConfig(item.factionSwap);
    if (counterpart && counterpart->factionSwap != id)
      report.Error("Items: {}.factionSwap: {} does not name this item as its own factionSwap", id, counterpart->id);
    if (item.faction != "All" && !counterpart)
      report.Error("Items: {}.factionSwap must be an item of the other faction", id);
  }
  for (const auto& [id, npc] : rules.worldRules->WorldNPCs) {
    const std::string location = "WorldNPCs: " + id;
    // If the power cannot be calculated and this throws, the level of the commander is not checked
    // in this run.
    report.Try(location, [&, &npc = npc] {
      if (WorldShared::ArmyPowerUtils::CalculateArmyPower(rules.rules, npc) <= 0)
        report.Error("{}: the power of the army must be above 0", location);
      if (!rules.GetCommanderLevelConfig(npc.commanderId, npc.commanderLv)) {
        report.Error("{}.commanderLv: this level is missing in CommanderLevels", location);
      }
    });
  }
  for (const std::string_view faction : kFactions) {
    report.Try("CampaignConfig", [&] { CheckCampaign(faction, report); });
    // The results of this and the following lookups are not used. They run only to see whether
    // they throw, which Try reports under the name of the table.
    report.Try("Unlocks", [&] { rules.GetUnlockLevelForRallyHarvest(faction); });
    report.Try("CommanderHealing", [&] { rules.GetCommanderHealingConfigOptions(1, faction); });
  }
  report.Try("Unlocks", [&] { rules.GetUnlockLevelForNPCRally(); });
  report.Try("AllianceConfig", [&] { rules.GetMaxRallySize(); });
  report.Try("CommonsToObjectLevelConfig", [&] { rules.GetFirstWMBasePrefab(true); });
}

void CheckShards(const RulesFacade& rules, const engine::FileSet& content, Report& report) {
  constexpr const char* kStore = "text/standins/store.json";
  const engine::ParsedJson store = engine::ReadJson(engine::AsText(content.Read(kStore)));
  // Stops here, because without the store its shards would all seem impossible to get.
  if (!store.error.empty()) return report.Error("{}: {}", kStore, store.error);
  std::set<std::string, std::less<>> available;
  const auto add = [&](std::string_view goods) {
    for (const RedeemerObject& good : RedeemerObject::FromRedeemerString(goods)) {
      available.insert(good.data);
      // Goods for one side also count for the other: a chest with a shard makes its factionSwap
      // available too.
      if (const Item* item = rules.GetItemConfig(good.data)) available.emplace(item->factionSwap);
    }
  };
  for (const auto& [category, prizes] : store.value["gacha"]["categories"].Members()) {
    // The goods are the keys of a category; their weights play no part here.
    for (const auto& [goods, weight] : prizes.Members()) add(goods);
  }
  for (const auto& [id, shop] : store.value["stores"].Members()) {
    for (const Json& offer : shop["items"].Items()) {
      for (const Json& goods : offer["redeemers"].Items()) add(goods.Text());
    }
  }
  for (const auto& [id, battle] : rules.rules->CampaignConfig) {
    // The two rewards that CheckCampaign accepts as shown to players. Daily rewards hold only
    // tokens, so they cannot give shards.
    for (const std::string* goods : {&battle.rewardFirstTime, &battle.reward3Star}) add(*goods);
  }
  const auto check = [&](std::string_view table, const std::string& id, const std::vector<RedeemerObject>& costs) {
    for (const RedeemerObject& cost : costs) {
      const Item* item = rules.GetItemConfig(cost.data);
      // Passes over costs that are not shards, and ids that are no items, as this check is only
      // about where shards come from.
      if (!item || item->type != Item::ItemType::Shard || available.contains(cost.data)) continue;
      report.Error("{}: {}: no chest, store or battle of the campaign gives {}", table, id, cost.data);
    }
  };
  for (const auto& [id, rank] : rules.rules->UnitRankConfigs) check("UnitRankConfigs", id, rank.upgradeCosts);
  for (const auto& [id, rank] : rules.worldRules->CommanderRanks) check("CommanderRanks", id, rank.costData);
}

void CheckTown(const RulesFacade& rules, const engine::FileSet& content, const std::string& file, Report& report) {
  const engine::ParsedJson town = engine::ReadJson(engine::AsText(content.Read(file)));
  if (!town.error.empty()) return report.Error("{}: {}", file, town.error);
  const Json account = town.value["account"];

  const auto& region = BalanceDataFacade::Instance().balancedata->client_config->RegionConfig;
  // Maps each occupied cell to the building on it, so that an overlap can name both buildings.
  std::map<std::pair<int, int>, std::string> cells;
  std::map<std::string_view, int> classes;
  for (const Json& building : account["bases"][0]["buildingData"].Items()) {
    const std::string id(building["buildingConfigId"].Text());
    const BuildingConfig* config = rules.GetBuildingConfig(id, /*allowInvalid=*/true);
    // Such a building is left out of the cells and class counts, so a gate with an unknown id also
    // leads to the error about the number of gates. What passes has a footprint, which is used
    // below without another test.
    if (!config || !FitsTown(*config)) {
      report.Error("{}: the building {} is unknown or too large for a town", file, id);
      continue;
    }
    // Counted before the test for a fixed position, so that buildings outside the cells also count
    // toward the required classes.
    ++classes[config->BuildingClass];
    if (rules.GetRegionLocatorConfig(config->BuildingType)) continue;  // it has a fixed position outside the cells
    const int left = static_cast<int>(building["pos"]["px"].Integer());
    const int bottom = static_cast<int>(building["pos"]["py"].Integer());
    const RegionPos size = *config->BoundingFootprint();
    // A building of 3|2 at 4, 5 covers x from 4 to 6 and y from 5 to 6. Another at 7, 5 touches it
    // without an overlap.
    for (int x = left; x < left + size.px; ++x) {
      for (int y = bottom; y < bottom + size.py; ++y) {
        // emplace keeps an existing entry, so on a clash `cell` still names the building that was
        // there first.
        const auto [cell, isFree] = cells.emplace(std::pair(x, y), id);
        // The first overlap ends the whole check of this file, including inventory and commanders,
        // so run it again after a correction.
        if (!isFree) return report.Error("{}: {} overlaps {}", file, id, cell->second);
      }
    }
    // The far edge may touch the border. With origin 0 and a width of 20, a building 3 wide fits
    // at 17, as 17 + 3 = 20, but not at 18.
    if (left < region.BaseOriginX || bottom < region.BaseOriginY ||
        left + size.px > region.BaseOriginX + region.InitialBaseBoundsX ||
        bottom + size.py > region.BaseOriginY + region.InitialBaseBoundsY) {
      report.Error("{}: {} lies outside the town", file, id);
    }
  }
  for (const std::string_view buildingClass : {BuildingConfig::COMMONS, BuildingConfig::GATE}) {
    // A class that did not occur is created with 0 here, so a missing building is reported as well
    // as a second one.
    if (classes[buildingClass] != 1)
      report.Error("{}: a base must have one {}, not {}", file, buildingClass, classes[buildingClass]);
  }

  for (const auto& [id, count] : account["inventory"].Members()) {
    if (!rules.GetItemConfig(id)) report.Error("{}: inventory: unknown item {}", file, id);
  }
  for (const Json& commander : account["commanders"].Items()) {
    const std::string_view id = commander["commanderId"].Text();
    if (!rules.GetCommanderConfig(id)) report.Error("{}: unknown commander {}", file, id);
    for (const Json& deck : commander["decks"].Items()) {
      // Starts anew for each deck, so the limit holds for one army and not for the sum of a
      // commander's decks.
      std::map<std::string_view, int> counts;
      for (const Json& unit : deck.Items()) ++counts[unit.Text()];
      for (const auto& [name, count] : counts) {
        const UnitConfig* unit = rules.GetUnitConfig(name);
        // A unit without a rating is treated like an unknown one, since its limit cannot be looked
        // up.
        const UnitRating* rating = unit ? rules.GetUnitRating(unit->Rating()) : nullptr;
        if (!rating) {
          report.Error("{}: {}: unknown unit {}", file, id, name);
        } else if (count > rating->maxInArmy) {
          report.Error("{}: {}: an army may have {} {}, not {}", file, id, rating->maxInArmy, name, count);
        }
        // Independent of the test above, so one unit can cause two errors, such as too many copies
        // of a unit that is also locked.
        if (!account["playerData"]["ud"].Has(name))
          report.Error("{}: {}: the player has not unlocked {}", file, id, name);
      }
    }
  }
}
