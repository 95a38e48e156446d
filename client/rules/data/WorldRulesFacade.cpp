/*
 * Answers lookups in the rules' tables: directly where the id is the key, and by a scan where
 * several columns or a threshold choose the row. Init points the facade at rules that it does not
 * own and keeps the index built from them, so the rules must outlive the facade and the row
 * pointers it gives out. Before Init it reads an empty set of rules, so plain lookups find nothing
 * instead of failing. Where FindFirst could match several rows, the first in the table's order
 * wins.
 */
#include "client/rules/data/WorldRulesFacade.h"

#include <fmt/format.h>

#include <algorithm>
#include <limits>
#include <stdexcept>

#include "client/rules/data/AllianceRows.h"
#include "client/rules/data/ChallengeRows.h"
#include "client/rules/data/CombatRows.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/UnlocksConfig.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRulesIndexer.h"
#include "client/rules/Factions.h"
#include "engine/core/Text.h"

namespace {

// Alliance levels are keyed by text. An empty key counts as level 0, and text that is not an
// integer throws instead of being sorted anywhere.
std::int32_t LevelNumber(std::string_view key) {
  if (key.empty()) return 0;
  if (const auto level = engine::TextToInteger(key)) return *level;
  throw std::runtime_error(fmt::format("AllianceConfig: \"{}\" is not a level", key));
}

}  // namespace

WorldRulesFacade::WorldRulesFacade() {
  // One empty set of rules serves all facades that are not initialized yet. It keeps `worldRules`
  // from being null, so the getters need no check.
  static const WorldRules none;
  worldRules = &none;
}

void WorldRulesFacade::Init(const WorldRules& rulesData, const BalanceDataFacade& balance) {
  // The index is built before the other Init runs, so if it throws because of contradictory rows,
  // this facade is unchanged.
  Init(rulesData, std::make_shared<const WorldRulesIndexer>(rulesData, balance));
}

void WorldRulesFacade::Init(const WorldRules& rulesData, std::shared_ptr<const WorldRulesIndexer> rulesIndexer) {
  worldRules = &rulesData;
  worldRulesIndexer = std::move(rulesIndexer);
  // Appends without clearing first, so call Init once per facade. The cached pointers lead into
  // the table and follow its order.
  for (const auto& [id, item] : rulesData.Items) allItemConfigsCache.push_back(&item);
}

const Item* WorldRulesFacade::GetItemConfig(std::string_view itemId) const { return worldRules->Items.Find(itemId); }

Item::ItemType WorldRulesFacade::GetItemType(std::string_view itemId) const {
  const Item* item = GetItemConfig(itemId);
  return item ? item->type : Item::ItemType::None;
}

const ConsumableConfigData* WorldRulesFacade::GetConsumableConfigData(std::string_view configId) const {
  return worldRules->Consumables.Find(configId);
}

const UnlocksConfig* WorldRulesFacade::GetUnlocksConfig(std::string_view id) const {
  return worldRules->Unlocks.Find(id);
}

const CommanderConfig* WorldRulesFacade::GetCommanderConfig(std::string_view id) const {
  return worldRules->Commanders.Find(id);
}

const CommanderClassConfig* WorldRulesFacade::GetCommanderClassConfig(std::string_view id) const {
  return worldRules->CommanderClasses.Find(id);
}

const CommanderLevelConfig* WorldRulesFacade::GetCommanderLevelConfig(std::string_view classId, std::int32_t rarity,
                                                                      std::int32_t level) const {
  // Compares the two numbers before the text, so most rows are rejected cheaply. The scan is
  // linear in the number of rows.
  return worldRules->CommanderLevels.FindFirst([&](const CommanderLevelConfig& row) {
    return row.level == level && row.rarity == rarity && row.classId == classId;
  });
}

const CommanderLevelConfig* WorldRulesFacade::GetCommanderLevelConfig(std::string_view commanderId,
                                                                      std::int32_t level) const {
  const CommanderConfig* commander = GetCommanderConfig(commanderId);
  // A commander has no level rows of its own; its class and rarity select the shared ones.
  return commander ? GetCommanderLevelConfig(commander->classId, commander->rarity, level) : nullptr;
}

float WorldRulesFacade::GetCommanderStat(std::string_view commanderId, std::int32_t level,
                                         std::string_view statID) const {
  const CommanderLevelConfig* row = GetCommanderLevelConfig(commanderId, level);
  const float* stat = row ? row->stats.Find(statID) : nullptr;
  // An unknown commander, a level without a row and a stat missing from the row all end up here as
  // 0, so callers cannot tell them from a real 0.
  return stat ? *stat : 0;
}

const CommanderRankConfig* WorldRulesFacade::GetCommanderRankConfig(std::string_view commanderId,
                                                                    std::int32_t level) const {
  return worldRules->CommanderRanks.FindFirst(
      [&](const CommanderRankConfig& row) { return row.level == level && row.commanderId == commanderId; });
}

const CommanderTrainingConfig* WorldRulesFacade::GetCommanderTrainingConfig(std::string_view commanderId,
                                                                            std::int32_t level) const {
  return worldRules->CommanderTraining.FindFirst(
      [&](const CommanderTrainingConfig& row) { return row.level == level && row.commanderId == commanderId; });
}

// Both the faction and the template must match. The result is empty, never an error, if no army
// does.
std::vector<const StartingArmyConfig*> WorldRulesFacade::GetStartingArmyForTemplate(std::string_view templateId,
                                                                                    std::string_view faction) const {
  std::vector<const StartingArmyConfig*> armies;
  for (const auto& [id, army] : worldRules->StartingArmyConfigs) {
    if (army.faction == faction && army.template_ == templateId) armies.push_back(&army);
  }
  return armies;
}

const StartingArmyConfig* WorldRulesFacade::GetStartingArmyWithCommanderId(std::string_view commanderId) const {
  const auto hasCommander = [&](const StartingArmyConfig& army) { return army.commanderId == commanderId; };
  if (const StartingArmyConfig* army = worldRules->StartingArmyConfigs.FindFirst(hasCommander)) return army;
  throw std::runtime_error(fmt::format("No starting army found with commanderId={}", commanderId));
}

int WorldRulesFacade::AllianceSorter(std::string_view a, std::string_view b) {
  if (a == b) return 0;
  // Compares numbers, not text: "2" comes before "10", though as text it would come after. Equal
  // keys have returned above without being parsed.
  return LevelNumber(a) < LevelNumber(b) ? -1 : 1;
}

// A level's `allianceXP` is the total at which it is completed, so the current level is the lowest
// one that needs more than `xp`. With levels needing 100, 300 and 900, 99 XP is level 1, 100 is
// already level 2, and from 900 on the last level stays.
const AllianceConfig* WorldRulesFacade::GetAllianceConfigForXP(std::int32_t xp) const {
  const Table<AllianceConfig>::Entry* unfinishedLevel = nullptr;  // lowest level that needs more than `xp`
  const Table<AllianceConfig>::Entry* highestLevel = nullptr;
  for (const auto& level : worldRules->AllianceConfig) {
    // Levels are ranked by key because the file may list them in any order.
    if (!highestLevel || AllianceSorter(highestLevel->key, level.key) < 0) highestLevel = &level;
    if (level.row.allianceXP > xp && (!unfinishedLevel || AllianceSorter(level.key, unfinishedLevel->key) < 0))
      unfinishedLevel = &level;
  }
  if (!highestLevel) throw std::runtime_error("AllianceConfig has no levels");
  // With enough XP to complete every level there is no unfinished one, and the highest level
  // applies.
  return &(unfinishedLevel ? unfinishedLevel : highestLevel)->row;
}

// Unlike the lookup by XP, this one ranks levels by their `allianceXP` when it has to fall back,
// and returns null if no row has a positive one.
const AllianceConfig* WorldRulesFacade::GetAllianceConfigForLevel(std::int32_t lvl) const {
  const std::string id = std::to_string(lvl);
  const AllianceConfig* highestLevel = nullptr;
  for (const auto& [key, level] : worldRules->AllianceConfig) {
    if (level.id == id) return &level;
    if (level.allianceXP > (highestLevel ? highestLevel->allianceXP : 0)) highestLevel = &level;
  }
  return highestLevel;
}

std::int32_t WorldRulesFacade::GetMaxRallySize() const {
  // No level can need more than the largest integer, so this request always falls through to the
  // highest level.
  return GetAllianceConfigForXP(std::numeric_limits<std::int32_t>::max())->rallySize;
}

const SSConfig* WorldRulesFacade::GetSSConfig(std::string_view configId) const {
  return worldRules->SSConfigs.Find(configId);
}

std::int32_t WorldRulesFacade::GetSacredSiteRallyXPForLevel(std::int32_t level) const {
  if (level < 0) throw std::runtime_error(fmt::format("level must be greater than 0. level={}", level));
  const auto& levels = worldRules->SacredSiteLevelupConfig;
  // Level 0 is valid and has a row of its own.
  const SacredSiteLevelupConfig* row = levels.Find(std::to_string(level));
  // The last key is taken to be the row count less one, so keys must run from "0" without gaps:
  // three rows end at "2". At throws if that key does not exist, as with an empty table.
  return row ? row->totalXP : levels.At(std::to_string(static_cast<int>(levels.size()) - 1)).totalXP;
}

// Counts the rows whose `totalXP` has been reached, so the rows must be listed by rising XP; their
// keys are not looked at. With 0, 100 and 250, 99 XP passes one row and gives level 0, and 250
// passes all three and gives level 2.
std::int32_t WorldRulesFacade::GetControlPointLvForXP(std::int32_t xp) const {
  if (xp < 0) throw std::runtime_error(fmt::format("xp must be greater than 0. xp={}", xp));
  std::int32_t reachedLevel = -1;
  for (const auto& [key, level] : worldRules->SacredSiteLevelupConfig) {
    // XP below the first row's threshold still counts as level 0, hence the max. An empty table
    // never gets here and yields -1.
    if (xp < level.totalXP) return std::max(reachedLevel, 0);
    ++reachedLevel;
  }
  return reachedLevel;
}

std::int32_t WorldRulesFacade::GetUnlockLevelForRallyHarvest(std::string_view faction) const {
  return GetCommonsLevel(UnlocksConfig::HARVEST_RALLY, faction);
}

// The level is the same for both factions.
std::int32_t WorldRulesFacade::GetUnlockLevelForNPCRally() const {
  // Either faction's row would do; this one is read, so it must exist.
  return GetCommonsLevel(UnlocksConfig::NPC_RALLY, Factions::Kovant);
}

// Finds the row whose key is the unlock's name followed by the faction's, such as
// "harvestRallyTehlani", and expects it to require one building, that faction's commons. Any other
// setup throws, so that a wrong level never reaches the caller.
std::int32_t WorldRulesFacade::GetCommonsLevel(std::string_view unlock, std::string_view faction) const {
  const std::string id = fmt::format("{}{}", unlock, faction);
  const std::string commons = fmt::format("Commons{}", faction);
  // At throws for a missing row, where Find would return null.
  const UnlocksConfig& row = worldRules->Unlocks.At(id);
  const auto requireOne = [&](std::size_t count, std::string_view column) {
    if (count == 1) return;
    throw std::runtime_error(
        fmt::format("Unlocks config not properly setup for column id= {} config id= {}", column, id));
  };
  // Both lists must hold one element before the code below reads index 0. Type and level belong
  // together by position.
  requireOne(row.RequiredBuildingType.size(), "RequiredBuildingType");
  requireOne(row.RequiredBuildingLevel.size(), "RequiredBuildingLevel");
  if (row.RequiredBuildingType[0] != commons) {
    throw std::runtime_error(
        fmt::format("Expecting {} as the only field for RequiredBuildingType configId= {}", commons, id));
  }
  return row.RequiredBuildingLevel[0];
}

const WorldGenConfig* WorldRulesFacade::GetWorldGenConfig(std::string_view id) const {
  return worldRules->WorldGen.Find(id);
}

const WorldHarvestableConfig* WorldRulesFacade::GetWorldHarvestableConfig(std::string_view harvestableId) const {
  return worldRules->WorldHarvestables.Find(harvestableId);
}

const ChallengesConfig* WorldRulesFacade::GetChallengeConfig(std::string_view questId) const {
  return worldRules->Challenges.Find(questId);
}
