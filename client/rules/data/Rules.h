/*
 * Holds the rules' tables as public members and names their row types without defining them, so
 * including this header does not bring in the row definitions. Code that reads the fields of a row
 * must also include the header that defines it, as RulesFacade.cpp does.
 */
#pragma once

#include "client/rules/data/Table.h"

struct AchievementBundleConfig;
struct AchievementConfig;
struct AttackConfig;
struct AudioConfig;
struct AudioSetConfig;
struct BuildingConfig;
struct CampaignChapterConfig;
struct CampaignConfig;
struct ClanConfig;
struct CommanderHealingConfig;
struct CommonsToObjectLevelConfig;
struct CraftRecipe;
struct DisplayableResource;
struct EntityConfig;
struct EntityFXConfig;
struct EntitySetupConfig;
struct GuitarPickConfig;
struct HarvesterConfig;
struct MovementConfig;
struct NUEModulesConfig;
struct NUEStepsConfig;
struct ObjectFilterConfig;
struct PersistentEffectConfig;
struct QuestGiversConfig;
struct QuestsConfig;
struct RadialMenuData;
struct RegionLocatorConfig;
struct RegionObjects;
struct SettingsConfig;
struct SpawnConfig;
struct StartingTradingPostCaravans;
struct StorageConfig;
struct TradeDifficultyFallbacks;
struct TradingPostBuildingConfig;
struct TradingPostCaravansDifficulty;
struct TradingPostCaravansUnlocks;
struct TradingPostOrders;
struct UnitConfig;
struct UnitRankConfig;
struct UnitRating;
struct UnitTrainingConfig;
struct ZooCameraConfig;

// The rules of the client and of battles. Each table is read from the data file of the same name, and is empty if that
// file is missing. Read them through RulesFacade.
struct Rules {
  Table<UnitConfig> UnitConfigs;
  Table<BuildingConfig> BuildingConfigs;
  // The leading :: picks the global row type. The member has the same name, which would otherwise
  // clash with the type inside the struct.
  Table<::HarvesterConfig> HarvesterConfig;
  Table<::CampaignChapterConfig> CampaignChapterConfig;
  Table<::CampaignConfig> CampaignConfig;
  Table<::ClanConfig> ClanConfig;
  Table<CraftRecipe> CraftRecipes;
  Table<::TradingPostCaravansDifficulty> TradingPostCaravansDifficulty;
  Table<::TradingPostCaravansUnlocks> TradingPostCaravansUnlocks;
  Table<::TradingPostOrders> TradingPostOrders;
  Table<::TradingPostBuildingConfig> TradingPostBuildingConfig;
  Table<::TradeDifficultyFallbacks> TradeDifficultyFallbacks;
  Table<::StartingTradingPostCaravans> StartingTradingPostCaravans;
  // Searched by the level range in each row, not by key.
  Table<CommanderHealingConfig> CommanderHealing;
  // Both quest tables share one row type; RulesFacade::GetPlayerQuestConfigs picks the table by
  // faction.
  Table<QuestsConfig> QuestsKovant;
  Table<QuestsConfig> QuestsTehlani;
  Table<QuestGiversConfig> QuestGivers;
  Table<::RegionLocatorConfig> RegionLocatorConfig;
  Table<::RegionObjects> RegionObjects;
  Table<AttackConfig> AttackConfigs;
  Table<EntityConfig> EntityConfigs;
  Table<EntityFXConfig> EntityFXConfigs;
  Table<EntitySetupConfig> EntitySetupConfigs;
  Table<MovementConfig> MovementConfigs;
  Table<PersistentEffectConfig> PersistentEffectConfigs;
  Table<SpawnConfig> SpawnConfigs;
  Table<ObjectFilterConfig> ObjectFilterConfigs;
  Table<::AudioConfig> AudioConfig;
  Table<::AudioSetConfig> AudioSetConfig;
  Table<RadialMenuData> RadialMenu;
  Table<::StorageConfig> StorageConfig;
  Table<UnitRankConfig> UnitRankConfigs;
  Table<UnitTrainingConfig> UnitTrainingConfigs;
  Table<::ZooCameraConfig> ZooCameraConfig;
  Table<DisplayableResource> DisplayableResources;
  Table<::UnitRating> UnitRating;
  // Keyed by the level as decimal text, such as "12". The order of rows matters too, because
  // RulesFacade falls back to the first or last one.
  Table<::CommonsToObjectLevelConfig> CommonsToObjectLevelConfig;
  Table<NUEModulesConfig> NUEModules;
  Table<NUEStepsConfig> NUESteps;
  Table<::GuitarPickConfig> GuitarPickConfig;
  Table<AchievementConfig> Achievements;
  Table<AchievementBundleConfig> AchievementBundles;
  Table<::SettingsConfig> SettingsConfig;

  // Defined in Rules.cpp, because building and destroying the tables there can use the complete
  // row types.
  Rules();
  ~Rules();
  // RulesFacade keeps pointers to rows, and those would not refer to the rows of a copy. Declaring
  // this also keeps the compiler from adding moves.
  Rules(const Rules&) = delete;

  static void describe(auto& type);  // defined in Rules.cpp, which includes the rows
};
