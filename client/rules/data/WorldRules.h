/*
 * Gathers the tables of the world's rules in one object that owns all their rows. The rows are
 * only declared here, so including this header does not pull in their definitions; code that looks
 * inside a row must include the header of that row. A facade and its index point into these
 * tables, so the object has to outlive them and should not change while they are in use.
 */
#pragma once

#include <string>

#include "client/rules/data/Table.h"

struct AllianceConfig;
struct AvENPCConfig;
struct AvENodeTypeConfig;
struct AvERewardConfig;
struct ChallengesConfig;
struct ChallengesRewardConfig;
struct CombatStateConfig;
struct CommanderClassConfig;
struct CommanderConfig;
struct CommanderLevelConfig;
struct CommanderRankConfig;
struct CommanderTalentConfig;
struct CommanderTrainingConfig;
struct ConsumableConfigData;
struct FactionSwapPair;
struct Item;
struct RedeemerCollection;
struct SSConfig;
struct SacredSiteLevelupConfig;
struct StartingArmyConfig;
struct UnlocksConfig;
struct WorldGenConfig;
struct WorldHarvestableConfig;
struct WorldHarvestableSpawnRateConfig;
struct WorldNPCBaseConfig;
struct WorldNPCBaseRewardsConfig;
struct WorldNPCConfig;
struct WorldNUESpawnTargetConfig;
struct WorldSpawnerConfig;
struct WorldStaticSpawnTargetConfig;
struct WorldTopperConfig;

// The rules of the world, which its server uses, too. Each table is read from the data file of the same name, and stays
// empty if that file is missing. Read them through WorldRulesFacade.
struct WorldRules {
  std::string versionHash;
  // Both spawn rate tables share a row type but not the meaning of its id: here it names a
  // harvestable, in the next table a commander.
  Table<WorldHarvestableSpawnRateConfig> WorldHarvestableSpawnRates;
  Table<WorldHarvestableSpawnRateConfig> WorldNPCSpawnRates;
  Table<WorldNPCConfig> WorldNPCs;
  Table<WorldNPCBaseConfig> WorldNPCBases;
  Table<WorldSpawnerConfig> WorldSpawners;
  Table<WorldStaticSpawnTargetConfig> WorldStaticSpawnTargets;
  Table<WorldNUESpawnTargetConfig> WorldNUESpawnTargets;
  Table<UnlocksConfig> Unlocks;
  Table<WorldNPCBaseRewardsConfig> WorldNPCBaseRewards;
  Table<WorldHarvestableConfig> WorldHarvestables;
  Table<WorldGenConfig> WorldGen;
  Table<WorldTopperConfig> WorldToppers;
  Table<Item> Items;
  Table<ConsumableConfigData> Consumables;
  Table<CommanderConfig> Commanders;
  Table<CommanderLevelConfig> CommanderLevels;
  Table<CommanderRankConfig> CommanderRanks;
  Table<CommanderClassConfig> CommanderClasses;
  Table<CommanderTalentConfig> CommanderTalents;
  Table<CommanderTrainingConfig> CommanderTraining;
  Table<StartingArmyConfig> StartingArmyConfigs;
  // Here and in the fields below that are named like their row type, the leading :: is needed to
  // reach the type, because the field hides its name within the struct.
  Table<::CombatStateConfig> CombatStateConfig;
  Table<::AllianceConfig> AllianceConfig;
  Table<::RedeemerCollection> RedeemerCollection;
  Table<::SacredSiteLevelupConfig> SacredSiteLevelupConfig;
  Table<ChallengesConfig> Challenges;
  Table<ChallengesRewardConfig> ChallengesReward;
  Table<AvENodeTypeConfig> AvENodeTypes;
  Table<AvERewardConfig> AvERewards;
  Table<AvENPCConfig> AvENPCs;
  Table<SSConfig> SSConfigs;
  Table<FactionSwapPair> FactionSwapOverride;

  // Defined in the .cpp, because creating and destroying the tables takes the complete row types.
  WorldRules();
  ~WorldRules();
  // This also keeps the compiler from declaring a move constructor, so the rules stay at the
  // address that facades have stored.
  WorldRules(const WorldRules&) = delete;

  static void describe(auto& type);  // defined in WorldRules.cpp, which includes the rows
};
