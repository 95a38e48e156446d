#include "client/rules/data/Rules.h"

#include "client/rules/data/AudioRows.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/CraftRows.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/RegionRows.h"
#include "client/rules/data/SettingsRows.h"
#include "client/rules/data/TutorialRows.h"
#include "client/rules/data/UnitRows.h"
#include "engine/core/Class.h"

Rules::Rules() = default;
Rules::~Rules() = default;

void Rules::describe(auto& type) {
  type.field("UnitConfigs", &Rules::UnitConfigs);
  type.field("BuildingConfigs", &Rules::BuildingConfigs);
  type.field("HarvesterConfig", &Rules::HarvesterConfig);
  type.field("CampaignChapterConfig", &Rules::CampaignChapterConfig);
  type.field("CampaignConfig", &Rules::CampaignConfig);
  type.field("ClanConfig", &Rules::ClanConfig);
  type.field("CraftRecipes", &Rules::CraftRecipes);
  type.field("TradingPostCaravansDifficulty", &Rules::TradingPostCaravansDifficulty);
  type.field("TradingPostCaravansUnlocks", &Rules::TradingPostCaravansUnlocks);
  type.field("TradingPostOrders", &Rules::TradingPostOrders);
  type.field("TradingPostBuildingConfig", &Rules::TradingPostBuildingConfig);
  type.field("TradeDifficultyFallbacks", &Rules::TradeDifficultyFallbacks);
  type.field("StartingTradingPostCaravans", &Rules::StartingTradingPostCaravans);
  type.field("CommanderHealing", &Rules::CommanderHealing);
  type.field("QuestsKovant", &Rules::QuestsKovant);
  type.field("QuestsTehlani", &Rules::QuestsTehlani);
  type.field("QuestGivers", &Rules::QuestGivers);
  type.field("RegionLocatorConfig", &Rules::RegionLocatorConfig);
  type.field("RegionObjects", &Rules::RegionObjects);
  type.field("AttackConfigs", &Rules::AttackConfigs);
  type.field("EntityConfigs", &Rules::EntityConfigs);
  type.field("EntityFXConfigs", &Rules::EntityFXConfigs);
  type.field("EntitySetupConfigs", &Rules::EntitySetupConfigs);
  type.field("MovementConfigs", &Rules::MovementConfigs);
  type.field("PersistentEffectConfigs", &Rules::PersistentEffectConfigs);
  type.field("SpawnConfigs", &Rules::SpawnConfigs);
  type.field("ObjectFilterConfigs", &Rules::ObjectFilterConfigs);
  type.field("AudioConfig", &Rules::AudioConfig);
  type.field("AudioSetConfig", &Rules::AudioSetConfig);
  type.field("RadialMenu", &Rules::RadialMenu);
  type.field("StorageConfig", &Rules::StorageConfig);
  type.field("UnitRankConfigs", &Rules::UnitRankConfigs);
  type.field("UnitTrainingConfigs", &Rules::UnitTrainingConfigs);
  type.field("ZooCameraConfig", &Rules::ZooCameraConfig);
  type.field("DisplayableResources", &Rules::DisplayableResources);
  type.field("UnitRating", &Rules::UnitRating);
  type.field("CommonsToObjectLevelConfig", &Rules::CommonsToObjectLevelConfig);
  type.field("NUEModules", &Rules::NUEModules);
  type.field("NUESteps", &Rules::NUESteps);
  type.field("GuitarPickConfig", &Rules::GuitarPickConfig);
  type.field("Achievements", &Rules::Achievements);
  type.field("AchievementBundles", &Rules::AchievementBundles);
  type.field("SettingsConfig", &Rules::SettingsConfig);
}
template void Rules::describe(engine::Description<Rules>&);
