/*
 * Answers lookups in the client's rules, either straight from a table by key, by a scan for the
 * first match, or through caches. Init points the facade at the loaded data, builds the indexer,
 * fills the caches and creates the aspirational controller last, since IsReady tests for it. The
 * caches hold pointers to rows and views of their text, not copies, so the rules passed to Init
 * must outlive the facade and stay unchanged. Before Init, the facade reads from shared empty
 * rules, so lookups need no check for a null table. Missing data leads to null, a logged error
 * with a fallback, or an exception, depending on the lookup.
 */
#include "client/rules/data/RulesFacade.h"

#include "client/core/runtime/HubLink.h"
#include "client/kernel/WylLogger.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/ChallengeRows.h"
#include "client/rules/data/CraftRows.h"
#include "client/rules/data/LocalizerFacade.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/RegionRows.h"
#include "client/rules/data/Rules.h"
#include "client/rules/data/SettingsRows.h"
#include "client/rules/data/TutorialRows.h"
#include "client/rules/data/UnitRows.h"
#include "client/rules/data/WorldRules.h"
#include "client/rules/Factions.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"

namespace {

// Fetches the logger on first use and keeps the reference for later calls.
WylCommon::WylLogger& RulesLog() {
  static WylCommon::WylLogger& log = WylCommon::WylLogger::GetLogger<RulesFacade>();
  return log;
}

// Returns a reference to the value, or to a shared empty one if the key is missing; for a map of
// pointers that is null. Calls can be nested: an unknown faction yields an empty inner map, in
// which the second lookup then finds nothing.
template <class Map, class Key>
const typename Map::mapped_type& FindOrNone(const Map& map, const Key& key) {
  // Static because the function returns a reference, which must stay valid after the call.
  static const typename Map::mapped_type none{};
  const auto found = map.find(key);
  return found == map.end() ? none : found->second;
}

// Collects pointers into the table, in table order, so the result depends on the table staying
// alive and unchanged.
template <class Row>
std::vector<const Row*> FindAll(const Table<Row>& table, const auto& isWanted) {
  std::vector<const Row*> rows;
  for (const auto& [key, row] : table) {
    if (isWanted(row)) rows.push_back(&row);
  }
  return rows;
}

}  // namespace

// Gives a new facade valid empty rules. Both objects are static, so all facades that have not been
// through Init share them, and they outlive the constructor. The base class is constructed first,
// which is why worldRules can be used here.
RulesFacade::RulesFacade() {
  static const Rules emptyRules;
  static const auto emptyIndexer = std::make_shared<const RulesIndexer>(emptyRules, *worldRules);
  rules = &emptyRules;
  rulesIndexer = emptyIndexer;
}

// Call this once per facade: the caches are only appended to, so a second call would list rows
// twice and keep pointers to the earlier rules.
void RulesFacade::Init(const Rules& rulesData, const WorldRules& worldRulesData, const BalanceDataFacade& balance) {
  // The base goes first, so that the world rules are in place before anything here is built on
  // them.
  WorldRulesFacade::Init(worldRulesData, balance);
  rules = &rulesData;
  rulesIndexer = std::make_shared<const RulesIndexer>(rulesData, worldRulesData);
  // Reads through the `rules` member, so it has to follow the assignment above.
  FillBuildingCaches();
  for (const auto& [id, unit] : rules->UnitConfigs) {
    allUnitConfigsCache.push_back(&unit);
    // Units with a uiSorting of 0 or less are left out of the faction's list but stay in
    // allUnitConfigsCache. The value only filters; the list keeps table order.
    if (unit.uiSorting > 0) factionCache[unit.faction].push_back(id);
  }
  OnRulesLoaded();
}

// Fills the building caches in one pass, so their lists share the order of the table, and an index
// into allBuildingConfigsCache fits allBuildingConfigIdsCache as well.
void RulesFacade::FillBuildingCaches() {
  for (const auto& [id, row] : rules->BuildingConfigs) {
    allBuildingConfigsCache.push_back(&row);
    allBuildingConfigIdsCache.push_back(id);
    configsForFaction[row.Faction].push_back(&row);
    // The chain of a type starts at its first level 0 row; further level 0 rows of that type are
    // ignored. A type without such a row gets no entry, and GetBuildingConfigsForType then returns
    // an empty list for it.
    if (row.Level == 0 && !buildingTypeCache.contains(row.BuildingType)) {
      buildingTypeCache.emplace(row.BuildingType, FollowUpgrades(id, row));
    }
  }
}

// Always ends, because the indexer refuses upgrades that form a cycle.
RulesFacade::UpgradeChain RulesFacade::FollowUpgrades(std::string_view id, const BuildingConfig& from) const {
  UpgradeChain chain;
  // Follows UpgradesTo until no row is found. With rows A0 -> A1 -> A2 at levels 0 to 2 and no
  // upgrade after A2, ids becomes {A1, A2} and missing ends up empty. If the row A2 did not exist,
  // ids would be {A1} and missing "A2".
  for (const BuildingConfig* row = &from; row; row = rules->BuildingConfigs.Find(row->UpgradesTo)) {
    // Level 0 is walked through but not listed, so the ids start with the first built level.
    if (row->Level > 0) chain.ids.push_back(id);
    id = row->UpgradesTo;
    // Set on each step and overwritten while the chain goes on, so only the id that was not found
    // remains.
    chain.missing = id;
  }
  return chain;
}

// Runs at the end of Init. From here on IsReady returns true, so anything that readers depend on
// must be set up before this call.
void RulesFacade::OnRulesLoaded() { aspirationalsController = MakeAspirationalController(); }

const BuildingConfig* RulesFacade::GetBuildingConfig(std::string_view configId, bool allowInvalid) const {
  const BuildingConfig* config = rules->BuildingConfigs.Find(configId);
  // An empty id is not an error even when `allowInvalid` is false. The chain checks below rely on
  // this, as the last level has an empty UpgradesTo.
  if (config || allowInvalid || configId.empty()) return config;
  throw std::runtime_error(fmt::format("GetBuildingConfig no config found with id={}", configId));
}

int RulesFacade::GetBuildingConfigIndex(const BuildingConfig* config) const {
  return engine::IndexOf(allBuildingConfigsCache, config);
}

const std::vector<const BuildingConfig*>& RulesFacade::GetBuildingConfigForFactions(std::string_view faction) const {
  return FindOrNone(configsForFaction, faction);
}

// Scans the rows of all factions and returns the first with this type and level.
const BuildingConfig* RulesFacade::GetBuildingConfigForType(std::string_view buildingType, int level,
                                                            bool allowFail) const {
  for (const BuildingConfig* row : allBuildingConfigsCache) {
    if (row->Level == level && row->BuildingType == buildingType) return row;
  }
  if (allowFail) return nullptr;
  throw std::runtime_error(fmt::format("No BuildingConfig found for type: {} for level = {}", buildingType, level));
}

// Looks only at the faction's rows. An unknown faction has an empty list, so the result is null.
const BuildingConfig* RulesFacade::GetBuildingConfigForClass(std::string_view buildingClass, std::string_view faction,
                                                             int level) const {
  for (const BuildingConfig* row : GetBuildingConfigForFactions(faction)) {
    if (row->Level == level && row->BuildingClass == buildingClass) return row;
  }
  return nullptr;
}

const std::vector<std::string_view>& RulesFacade::GetBuildingConfigsForType(std::string_view buildingType) const {
  const UpgradeChain& chain = FindOrNone(buildingTypeCache, buildingType);
  // Called only for its exception; the result is not needed. An intact chain has an empty
  // `missing`, which passes. Checking here rather than in Init means that a broken upgrade fails
  // only when its type is asked for.
  GetBuildingConfig(chain.missing, /*allowInvalid=*/false);
  return chain.ids;
}

// Returns the first row of the type, in table order, that counts as its last level, or null for an
// unknown type.
const BuildingConfig* RulesFacade::GetMaxBuildingConfigForType(std::string_view buildingType) const {
  constexpr int kNeverReached = 99;  // required player level of rows that cannot be built yet
  for (const BuildingConfig* row : allBuildingConfigsCache) {
    // Checks each row that the scan passes, whatever its type, so a broken upgrade earlier in the
    // table throws here too.
    GetBuildingConfig(row->UpgradesTo, /*allowInvalid=*/false);
    // A row with the unreachable player level ends its type even if it names a further upgrade;
    // otherwise the end is the row without an upgrade.
    const bool isLast = row->RequiredPlayerLevel == kNeverReached || row->UpgradesTo.empty();
    if (isLast && row->BuildingType == buildingType) return row;
  }
  return nullptr;
}

std::string RulesFacade::GetFlavorNameFromBuildingType(std::string_view buildingType) const {
  const auto& ids = GetBuildingConfigsForType(buildingType);
  // The name comes from the first row above level 0. A type that is unknown or has only level 0
  // gives an empty string.
  return ids.empty() ? "" : GetBuildingConfig(ids.front(), /*allowInvalid=*/false)->FlavorName();
}

std::string RulesFacade::GetIconPathFromBuildingType(std::string_view buildingType) const {
  const auto& ids = GetBuildingConfigsForType(buildingType);
  // front() on an empty list would be undefined, so a type without built levels returns early.
  if (ids.empty()) return "";
  return fmt::format("Bundles/UITextures/{}",
                     std::string_view(GetBuildingConfig(ids.front(), /*allowInvalid=*/false)->spriteName));
}

// The index is nested, first by faction and then by building type. If either is unknown, the
// result is null.
const BuildingConfig* RulesFacade::GetFirstBuilding(std::string_view buildingType, std::string_view faction) const {
  return FindOrNone(FindOrNone(rulesIndexer->firstBuildingCache, faction), buildingType);
}

// Like GetFirstBuilding, goes by faction first. The empty list returned for an unknown faction or
// item is shared, which is why a reference can be returned.
const std::vector<const BuildingConfig*>& RulesFacade::GetItemCraftSources(std::string_view itemId,
                                                                           std::string_view faction) const {
  return FindOrNone(FindOrNone(rulesIndexer->craftItemCache, faction), itemId);
}

const std::vector<const BuildingConfig*>& RulesFacade::GetItemHarvestSources(std::string_view itemId,
                                                                             std::string_view faction) const {
  return FindOrNone(FindOrNone(rulesIndexer->harvestItemCache, faction), itemId);
}

const HarvesterConfig* RulesFacade::GetHarvesterConfig(std::string_view buildingType, int buildingLevel) const {
  // Comes before the faction lookup, so an empty type returns null even while the player has no
  // faction.
  if (buildingType.empty()) return nullptr;
  const std::string faction = LocalizerFacade::GetFaction();
  const auto* harvesters = engine::FindByKey(rulesIndexer->harvesterCache, faction);
  if (!harvesters) {
    throw std::runtime_error("Error: GetHarvesterConfig harvesterCache lookup failed with faction: " + faction);
  }
  // The key pairs type and level, so both must match exactly; there is no fallback to a lower
  // level.
  return FindOrNone(*harvesters, RulesIndexer::StringIntPair{buildingType, buildingLevel});
}

const StorageConfig* RulesFacade::GetStorageConfig(std::string_view storageId) const {
  return rules->StorageConfig.Find(storageId);
}

const StorageConfig* RulesFacade::GetStorageConfigForType(Item::ItemType itemType) const {
  // Neither type has a storage of its own.
  if (itemType == Item::ItemType::ZentroResource || itemType == Item::ItemType::Weaponry) return nullptr;
  // The type's text form doubles as the key of its storage row.
  return GetStorageConfig(ItemTypeExtensions::AsString(itemType));
}

const CraftRecipe* RulesFacade::GetCraftRecipeConfig(std::string_view recipeId) const {
  return rules->CraftRecipes.Find(recipeId);
}

namespace {

const std::string& BasePrefab(const CommonsToObjectLevelConfig& row, bool tehlani) {
  return tehlani ? row.wmBasePrefabTehlani : row.wmBasePrefabKovant;
}

// Shared by both factions' getters. A level below 1 logs an error and gives the first prefab; any
// other level without a row logs and gives the last. If the table ends at level 20, level 0 gets
// the first row's prefab and level 25 the last row's.
const std::string& BasePrefabOfLevel(const RulesFacade& facade, int level, bool tehlani) {
  if (level < 1) {
    RulesLog().Error("Error: Trying to retrieve {0} WM Base Prefab id for level = {1}",
                     tehlani ? Factions::Tehlani : Factions::Kovant, level);
    return facade.GetFirstWMBasePrefab(tehlani);
  }
  // The table is keyed by text, so level 7 is looked up as "7".
  if (const auto* row = facade.rules->CommonsToObjectLevelConfig.Find(std::to_string(level))) {
    return BasePrefab(*row, tehlani);
  }
  RulesLog().Error("Error: No CommonsToObjectLevelConfig found for level = {0}", level);
  return facade.GetLastWMBasePrefab(tehlani);
}

}  // namespace

const std::string& RulesFacade::GetFirstWMBasePrefab(bool tehlani) const {
  // Returns in the first pass of the loop, so the throw is reached only if the table is empty.
  for (const auto& [level, row] : rules->CommonsToObjectLevelConfig) return BasePrefab(row, tehlani);
  throw std::runtime_error("GetFirstWMBasePrefab none found");
}

const std::string& RulesFacade::GetLastWMBasePrefab(bool tehlani) const {
  // Starting from the first prefab makes an empty table throw here, so `last` is never null.
  // "Last" means last in table order; the level numbers are not compared.
  const std::string* last = &GetFirstWMBasePrefab(tehlani);
  for (const auto& [level, row] : rules->CommonsToObjectLevelConfig) last = &BasePrefab(row, tehlani);
  return *last;
}

const std::string& RulesFacade::GetWMBasePrefabTehlani(int level) const {
  return BasePrefabOfLevel(*this, level, /*tehlani=*/true);
}
const std::string& RulesFacade::GetWMBasePrefabKovant(int level) const {
  return BasePrefabOfLevel(*this, level, /*tehlani=*/false);
}

// Unlike the prefab getters, this never falls back to another row and does not throw on an empty
// table: a level without a row logs an error and gives 1.
float RulesFacade::GetWMShieldScale(int level) const {
  if (level < 1) {
    RulesLog().Error("Error: Trying to retrieve WM Base scale value for level = {0}", level);
    return 1;
  }
  if (const auto* row = rules->CommonsToObjectLevelConfig.Find(std::to_string(level))) return row->wmShieldScale;
  RulesLog().Error("Error: No CommonsToObjectLevelConfig found for level = {0}", level);
  return 1;
}

const RegionLocatorConfig* RulesFacade::GetRegionLocatorConfig(std::string_view id) const {
  return rules->RegionLocatorConfig.Find(id);
}

const RegionLocatorConfig* RulesFacade::GetRegionLocatorConfigFromUnlockId(std::string_view id) const {
  // Without this check, an empty id would match the first row that has no unlock.
  if (id.empty()) return nullptr;
  return rules->RegionLocatorConfig.FindFirst([&](const auto& row) { return row.unlockConfigId == id; });
}

const RegionObjects* RulesFacade::GetRegionObjectsConfig(std::string_view id) const {
  return rules->RegionObjects.Find(id);
}

const RegionObjects* RulesFacade::GetRegionObjectsConfigForUnlockId(std::string_view unlockId) const {
  return rules->RegionObjects.FindFirst([&](const auto& row) { return row.unlockId == unlockId; });
}

const RegionObjects* RulesFacade::GetRegionObjectsConfigForBuildingType(std::string_view type) const {
  return rules->RegionObjects.FindFirst([&](const auto& row) { return row.buildingType == type; });
}

std::vector<const RegionObjects*> RulesFacade::GetRegionObjectsConfigForFaction(std::string_view faction) const {
  // An empty faction would otherwise select the rows that belong to no faction.
  if (faction.empty()) return {};
  return FindAll(rules->RegionObjects, [&](const auto& row) { return row.faction == faction; });
}

const GuitarPickConfig* RulesFacade::GetGuitarPickConfig(std::string_view gpId) const {
  return rules->GuitarPickConfig.Find(gpId);
}

const UnitConfig* RulesFacade::GetUnitConfig(std::string_view unitId) const { return rules->UnitConfigs.Find(unitId); }

// Lists only the units that passed the uiSorting test in Init; GetAllUnitConfigs has the rest too.
const std::vector<std::string_view>& RulesFacade::GetUnitIdsForFaction(std::string_view faction) const {
  return FindOrNone(factionCache, faction);
}

const UnitRankConfig* RulesFacade::GetUnitRankConfig(std::string_view orderId) const {
  return rules->UnitRankConfigs.Find(orderId);
}

const UnitTrainingConfig* RulesFacade::GetUnitTrainingConfig(std::string_view orderId) const {
  return rules->UnitTrainingConfigs.Find(orderId);
}

const UnitRating* RulesFacade::GetUnitRating(int rating) const {
  // Ratings are keyed by their decimal text. A missing one is logged, but callers still have to
  // handle null.
  const UnitRating* row = rules->UnitRating.Find(std::to_string(rating));
  if (!row) RulesLog().Error("Error: No UnitRating with key={0}", rating);
  return row;
}

const CommanderHealingConfig* RulesFacade::GetCommanderHealingConfig(int commanderLevel) const {
  // Both bounds are inclusive. With rows for 1 to 10 and 11 to 20, level 10 takes the first and
  // level 11 the second. Where ranges overlap, the first row in the table wins, and a level in a
  // gap throws below.
  const CommanderHealingConfig* config = rules->CommanderHealing.FindFirst(
      [&](const auto& row) { return row.minLevel <= commanderLevel && commanderLevel <= row.maxLevel; });
  if (config) return config;
  throw std::runtime_error(fmt::format("CommanderHealing not found commanderLevel={}", commanderLevel));
}

// The level is resolved first, so a level without a row throws whatever the faction is. A faction
// that is neither Tehlani nor Kovant throws as well. The returned list belongs to the row.
const std::vector<RedeemerObject>& RulesFacade::GetCommanderHealingConfigOptions(int commanderLevel,
                                                                                 std::string_view faction) const {
  const CommanderHealingConfig* config = GetCommanderHealingConfig(commanderLevel);
  if (Factions::IsTehlani(faction)) return config->tehlaniOptions;
  if (Factions::IsKovant(faction)) return config->kovantOptions;
  throw std::runtime_error(fmt::format("CommanderHealing not found for faction={}", faction));
}

// Works in three steps: swap an item of the other faction for its counterpart, look the id up
// among the displayable goods, and fall back to the gacha good.
const DisplayableGood* RulesFacade::GetDisplayableGoodById(std::string_view id, std::string_view source) const {
  const Item* item = GetItemConfig(id);
  // Ids that are not items skip the swap, as do items for "All" and those of the player's own
  // faction.
  if (item && item->faction != "All" && item->faction != LocalizerFacade::GetFaction()) {
    const std::string_view swap = item->GetFactionSwap(source, worldRules->FactionSwapOverride);
    if (swap.empty()) {
      const Hux::HubLink* hub = Hux::HubLink::Instance();
      RulesLog().Error("ERROR: Item/Player faction mismatch. No factionSwap data found for itemId= {0} uid= {1}", id,
                       hub ? hub->LocalUserId() : 0);
    }
    // Replaces the id even if the swap is empty. The lookup below then runs with an empty id and,
    // if no good has it, ends at the gacha good.
    id = swap;
  }
  const DisplayableGood* good = FindOrNone(rulesIndexer->displayableGoods, id);
  return good ? good : GetGachaDisplayableGood(id);
}

// Only the id in `data` and the source decide the result; the type is ignored.
const DisplayableGood* RulesFacade::GetDisplayableGood(std::string_view /*type*/, std::string_view data,
                                                       std::string_view source) const {
  return GetDisplayableGoodById(data, source);
}

// Never returns null, which GetDisplayableGoodById relies on for its last step.
const DisplayableGood* RulesFacade::GetGachaDisplayableGood(std::string_view id) const {
  // Shared by all ids; GetId() returns the first one requested.
  static const DisplayableGacha s_genericGachaDisplayable{std::string(id)};
  return &s_genericGachaDisplayable;
}

const Table<QuestsConfig>& RulesFacade::GetPlayerQuestConfigs(std::string_view faction) const {
  return Factions::IsKovant(faction) ? rules->QuestsKovant : rules->QuestsTehlani;
}

const QuestsConfig* RulesFacade::GetQuestsConfig(std::string_view questId, std::string_view faction) const {
  const QuestsConfig* config = GetPlayerQuestConfigs(faction).Find(questId);
  // An empty id returns null silently; only an id that was given but not found is logged.
  if (!config && !questId.empty()) {
    RulesLog().Error("Exception GetQuestsConfig no config found with id={0} faction={1}", questId, faction);
  }
  return config;
}

const QuestGiversConfig* RulesFacade::GetQuestGiversConfig(std::string_view giverId) const {
  const QuestGiversConfig* config = rules->QuestGivers.Find(giverId);
  if (!config && !giverId.empty()) RulesLog().Error("ERROR: No QuestGiver config found for id= {0}", giverId);
  return config;
}

std::vector<const QuestGiversConfig*> RulesFacade::GetQuestGivers(std::string_view faction) const {
  std::vector<const QuestGiversConfig*> givers;
  // Without this check, an empty faction would match givers that have none.
  if (faction.empty()) return givers;
  for (const auto& [key, row] : rules->QuestGivers) {
    // The row's key, not a field, tells whether a giver is placed: it must contain "Base" or
    // "World".
    const bool isPlaced = engine::ContainsText(key, "Base") || engine::ContainsText(key, "World");
    if (isPlaced && row.faction == faction) givers.push_back(&row);
  }
  return givers;
}

const AchievementConfig* RulesFacade::GetAchievementConfig(std::string_view achievementId) const {
  return rules->Achievements.Find(achievementId);
}

const AchievementBundleConfig* RulesFacade::GetAchievementBundleConfig(std::string_view achievementBundleId) const {
  return rules->AchievementBundles.Find(achievementBundleId);
}

// Logs for an empty id too, unlike the quest lookups. The event id serves only the log message.
const ChallengesConfig* RulesFacade::GetChallengeConfig(std::string_view configId, std::string_view eventId) const {
  const ChallengesConfig* config = worldRules->Challenges.Find(configId);
  if (!config) RulesLog().Error("ERROR: No challenge config found for id= {0} eventId= {1}", configId, eventId);
  return config;
}

const NUEModulesConfig* RulesFacade::GetNUEModuleConfig(std::string_view moduleId) const {
  return rules->NUEModules.Find(moduleId);
}

const NUEStepsConfig* RulesFacade::GetNUEStepsConfig(std::string_view stepId) const {
  return rules->NUESteps.Find(stepId);
}

const SettingsConfig* RulesFacade::GetSettingsConfig(std::string_view settingId) const {
  return rules->SettingsConfig.Find(settingId);
}

// An empty page id is not refused; it selects the settings that name no page.
std::vector<const SettingsConfig*> RulesFacade::GetSettingsForPage(std::string_view pageId) const {
  return FindAll(rules->SettingsConfig, [&](const auto& row) { return row.page == pageId; });
}

const ZooCameraConfig* RulesFacade::GetZooCameraConfig(std::string_view configId) const {
  return rules->ZooCameraConfig.Find(configId);
}

// Accepts each row, turning the whole table into a list in table order.
std::vector<const ZooCameraConfig*> RulesFacade::GetAllZooCameraConfigs() const {
  return FindAll(rules->ZooCameraConfig, [](const auto&) { return true; });
}

// Takes the first row marked with use = 1. If several are marked the rest are ignored, and if none
// is, the result is null.
const ZooCameraConfig* RulesFacade::GetDefaultZooCameraConfig() const {
  return rules->ZooCameraConfig.FindFirst([](const auto& row) { return row.use == 1; });
}
