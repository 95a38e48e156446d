#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "client/rules/data/DisplayableGood.h"
#include "client/rules/data/Rules.h"
#include "client/rules/data/RulesIndexer.h"
#include "client/rules/data/WorldRulesFacade.h"

class AspirationalController;

// Creates the controller. Defined in client/progression/levelups, on which the rules cannot depend.
std::shared_ptr<AspirationalController> MakeAspirationalController();

// Access to the rules. Unless noted otherwise, lookups return null for an empty or unknown id, and an empty list if
// nothing matches. Rows and lists stay valid until the end of the run, and any thread may read them. Lists have the
// order of the rules' files. A type of building has a row for each level; level 0 is what the build menu offers.
class RulesFacade : public WorldRulesFacade {
 public:
  RulesFacade();                         // with empty rules
  static const RulesFacade& Instance();  // see GameData

  // Throws if the data contradict each other.
  void Init(const Rules& rulesData, const WorldRules& worldRulesData, const BalanceDataFacade& balance);
  bool IsReady() const { return aspirationalsController != nullptr; }

  const Rules* rules;
  std::shared_ptr<const RulesIndexer> rulesIndexer;
  // Lists what each level of a building unlocks; only for the main thread. Null before Init.
  std::shared_ptr<AspirationalController> aspirationalsController;

  // ---- Buildings
  // Returns null for an empty id. Throws for an unknown one, unless `allowInvalid` is set.
  const BuildingConfig* GetBuildingConfig(std::string_view configId, bool allowInvalid) const;
  const std::vector<const BuildingConfig*>& GetAllBuildingConfigs() const { return allBuildingConfigsCache; }
  const std::vector<std::string_view>& GetAllBuildingConfigIds() const { return allBuildingConfigIdsCache; }
  int GetBuildingConfigIndex(const BuildingConfig* config) const;  // index in GetAllBuildingConfigs(); -1 if missing
  const std::vector<const BuildingConfig*>& GetBuildingConfigForFactions(std::string_view faction) const;
  // Throws if there is no such row, unless `allowFail` is set.
  const BuildingConfig* GetBuildingConfigForType(std::string_view buildingType, int level, bool allowFail) const;
  const BuildingConfig* GetBuildingConfigForClass(std::string_view buildingClass, std::string_view faction,
                                                  int level) const;
  // Returns the ids of a type's rows, from level 1 on. Throws if an upgrade leads to a missing row.
  const std::vector<std::string_view>& GetBuildingConfigsForType(std::string_view buildingType) const;
  // Returns the highest level of a type. Throws if an upgrade leads to a missing row.
  const BuildingConfig* GetMaxBuildingConfigForType(std::string_view buildingType) const;
  std::string GetFlavorNameFromBuildingType(std::string_view buildingType) const;
  std::string GetIconPathFromBuildingType(std::string_view buildingType) const;
  const BuildingConfig* GetFirstBuilding(std::string_view buildingType, std::string_view faction) const;
  const std::vector<const BuildingConfig*>& GetItemCraftSources(std::string_view itemId,
                                                                std::string_view faction) const;
  const std::vector<const BuildingConfig*>& GetItemHarvestSources(std::string_view itemId,
                                                                  std::string_view faction) const;
  // Returns the row for the player's faction. Throws if the player has no faction yet. Only for the main thread.
  const HarvesterConfig* GetHarvesterConfig(std::string_view buildingType, int buildingLevel) const;
  const StorageConfig* GetStorageConfig(std::string_view storageId) const;
  const StorageConfig* GetStorageConfigForType(Item::ItemType itemType) const;
  const CraftRecipe* GetCraftRecipeConfig(std::string_view recipeId) const;

  // ---- Bases on the world map, by the level of their commons
  const std::string& GetFirstWMBasePrefab(bool tehlani) const;  // throws if there are no rows
  const std::string& GetLastWMBasePrefab(bool tehlani) const;   // throws if there are no rows
  // Returns the prefab for the level. If the level has no row, logs an error and returns the last prefab, or the first
  // one for levels below 1. Throws if there are no rows at all.
  const std::string& GetWMBasePrefabTehlani(int level) const;
  const std::string& GetWMBasePrefabKovant(int level) const;  // the same for the Kovant
  float GetWMShieldScale(int level) const;                    // 1 for a level without a row

  // ---- The home region
  const RegionLocatorConfig* GetRegionLocatorConfig(std::string_view id) const;
  const RegionLocatorConfig* GetRegionLocatorConfigFromUnlockId(std::string_view id) const;
  const RegionObjects* GetRegionObjectsConfig(std::string_view id) const;
  // Returns the first row without an unlock if `unlockId` is empty.
  const RegionObjects* GetRegionObjectsConfigForUnlockId(std::string_view unlockId) const;
  // Returns the first row without a building type if `type` is empty.
  const RegionObjects* GetRegionObjectsConfigForBuildingType(std::string_view type) const;
  std::vector<const RegionObjects*> GetRegionObjectsConfigForFaction(std::string_view faction) const;
  const GuitarPickConfig* GetGuitarPickConfig(std::string_view gpId) const;

  // ---- Units and commanders
  const UnitConfig* GetUnitConfig(std::string_view unitId) const;
  const std::vector<const UnitConfig*>& GetAllUnitConfigs() const { return allUnitConfigsCache; }
  const std::vector<std::string_view>& GetUnitIdsForFaction(std::string_view faction) const;  // units that screens list
  const UnitRankConfig* GetUnitRankConfig(std::string_view orderId) const;
  const UnitTrainingConfig* GetUnitTrainingConfig(std::string_view orderId) const;
  const UnitRating* GetUnitRating(int rating) const;
  const CommanderHealingConfig* GetCommanderHealingConfig(int commanderLevel) const;  // throws if the level has no row
  // Throws if the level has no row.
  const std::vector<RedeemerObject>& GetCommanderHealingConfigOptions(int commanderLevel,
                                                                      std::string_view faction) const;

  // ---- Goods of any kind
  // Returns anything that can be shown to the player: an item, unit, commander, resource or bundle. An item of the
  // other faction is replaced with its counterpart. For an unknown id, returns the good that stands for any gacha
  // chest, never null. `source` tells where a reward comes from, as for Item::GetFactionSwap. Only for the main thread.
  const DisplayableGood* GetDisplayableGoodById(std::string_view id, std::string_view source) const;
  const DisplayableGood* GetDisplayableGood(std::string_view type, std::string_view data,
                                            std::string_view source) const;
  const DisplayableGood* GetGachaDisplayableGood(std::string_view id) const;

  // ---- Quests, achievements, challenges and the tutorial
  const QuestsConfig* GetQuestsConfig(std::string_view questId, std::string_view faction) const;
  // Returns the Tehlani's quests for any `faction` but "Kovant".
  const Table<QuestsConfig>& GetPlayerQuestConfigs(std::string_view faction) const;
  const QuestGiversConfig* GetQuestGiversConfig(std::string_view giverId) const;
  // Returns only givers that stand in the base or the world.
  std::vector<const QuestGiversConfig*> GetQuestGivers(std::string_view faction) const;
  const AchievementConfig* GetAchievementConfig(std::string_view achievementId) const;
  const AchievementBundleConfig* GetAchievementBundleConfig(std::string_view achievementBundleId) const;
  using WorldRulesFacade::GetChallengeConfig;
  const ChallengesConfig* GetChallengeConfig(std::string_view configId, std::string_view eventId) const;
  const NUEModulesConfig* GetNUEModuleConfig(std::string_view moduleId) const;
  const NUEStepsConfig* GetNUEStepsConfig(std::string_view stepId) const;

  // ---- Settings, and the unit viewer's cameras
  const SettingsConfig* GetSettingsConfig(std::string_view settingId) const;
  std::vector<const SettingsConfig*> GetSettingsForPage(std::string_view pageId) const;
  const ZooCameraConfig* GetZooCameraConfig(std::string_view configId) const;
  std::vector<const ZooCameraConfig*> GetAllZooCameraConfigs() const;
  const ZooCameraConfig* GetDefaultZooCameraConfig() const;

 private:
  // The rows of a building type, from level 1 on.
  struct UpgradeChain {
    std::vector<std::string_view> ids;
    std::string_view missing;  // id of a missing row to which the last one upgrades; empty: none
  };
  void FillBuildingCaches();
  UpgradeChain FollowUpgrades(std::string_view id, const BuildingConfig& from) const;
  void OnRulesLoaded();

  std::vector<const BuildingConfig*> allBuildingConfigsCache;
  std::vector<std::string_view> allBuildingConfigIdsCache;
  std::unordered_map<std::string_view, std::vector<const BuildingConfig*>> configsForFaction;
  std::unordered_map<std::string_view, UpgradeChain> buildingTypeCache;
  std::vector<const UnitConfig*> allUnitConfigsCache;
  std::unordered_map<std::string_view, std::vector<std::string_view>> factionCache;  // ids of units
};
