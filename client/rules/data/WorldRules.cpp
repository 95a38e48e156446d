#include "client/rules/data/WorldRules.h"

#include "client/rules/data/AllianceRows.h"
#include "client/rules/data/AvERows.h"
#include "client/rules/data/ChallengeRows.h"
#include "client/rules/data/CombatRows.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/DisplayableGood.h"
#include "client/rules/data/UnlocksConfig.h"
#include "client/rules/data/WorldMapRows.h"
#include "engine/core/Class.h"

WorldRules::WorldRules() = default;
WorldRules::~WorldRules() = default;

void WorldRules::describe(auto& type) {
  type.field("versionHash", &WorldRules::versionHash);
  type.field("WorldHarvestableSpawnRates", &WorldRules::WorldHarvestableSpawnRates);
  type.field("WorldNPCSpawnRates", &WorldRules::WorldNPCSpawnRates);
  type.field("WorldNPCs", &WorldRules::WorldNPCs);
  type.field("WorldNPCBases", &WorldRules::WorldNPCBases);
  type.field("WorldSpawners", &WorldRules::WorldSpawners);
  type.field("WorldStaticSpawnTargets", &WorldRules::WorldStaticSpawnTargets);
  type.field("WorldNUESpawnTargets", &WorldRules::WorldNUESpawnTargets);
  type.field("Unlocks", &WorldRules::Unlocks);
  type.field("WorldNPCBaseRewards", &WorldRules::WorldNPCBaseRewards);
  type.field("WorldHarvestables", &WorldRules::WorldHarvestables);
  type.field("WorldGen", &WorldRules::WorldGen);
  type.field("WorldToppers", &WorldRules::WorldToppers);
  type.field("Items", &WorldRules::Items);
  type.field("Consumables", &WorldRules::Consumables);
  type.field("Commanders", &WorldRules::Commanders);
  type.field("CommanderLevels", &WorldRules::CommanderLevels);
  type.field("CommanderRanks", &WorldRules::CommanderRanks);
  type.field("CommanderClasses", &WorldRules::CommanderClasses);
  type.field("CommanderTalents", &WorldRules::CommanderTalents);
  type.field("CommanderTraining", &WorldRules::CommanderTraining);
  type.field("StartingArmyConfigs", &WorldRules::StartingArmyConfigs);
  type.field("CombatStateConfig", &WorldRules::CombatStateConfig);
  type.field("AllianceConfig", &WorldRules::AllianceConfig);
  type.field("RedeemerCollection", &WorldRules::RedeemerCollection);
  type.field("SacredSiteLevelupConfig", &WorldRules::SacredSiteLevelupConfig);
  type.field("Challenges", &WorldRules::Challenges);
  type.field("ChallengesReward", &WorldRules::ChallengesReward);
  type.field("AvENodeTypes", &WorldRules::AvENodeTypes);
  type.field("AvERewards", &WorldRules::AvERewards);
  type.field("AvENPCs", &WorldRules::AvENPCs);
  type.field("SSConfigs", &WorldRules::SSConfigs);
  type.field("FactionSwapOverride", &WorldRules::FactionSwapOverride);
}
template void WorldRules::describe(engine::Description<WorldRules>&);
