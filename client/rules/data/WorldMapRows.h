#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/DisplayableGood.h"

// Rows of what stands on the world map.

// The model of a hex.
struct WorldGenConfig {
  std::string id;
  std::string suffix;
  std::string prefab;
  std::string biome;

  static void describe(auto& type) {
    type.field("id", &WorldGenConfig::id);
    type.field("suffix", &WorldGenConfig::suffix);
    type.field("prefab", &WorldGenConfig::prefab);
    type.field("biome", &WorldGenConfig::biome);
  }
};

// What stands on the hexes of the type that its key numbers.
struct WorldTopperConfig {
  std::string id;
  bool rotate = false;
  bool isStatic = false;  // drawn with the ground
  std::vector<std::string> prefabs;

  static void describe(auto& type) {
    type.field("id", &WorldTopperConfig::id);
    type.field("rotate", &WorldTopperConfig::rotate);
    type.field("isStatic", &WorldTopperConfig::isStatic);
    type.field("prefabs", &WorldTopperConfig::prefabs);
  }
};

enum class WorldHarvestableActivity { Any, SoloOnly, RallyOnly };
enum class WorldHarvestableSpawnType { OneOff, Continuous };

struct WorldHarvestableConfig : DisplayableGood {
  // What it is to the players of a faction.
  struct FactionData {
    std::string type;  // names the commanders' stats that count: "Wood" for "woodSkill"
    std::string prefab;
    std::string sound;
    std::string gameStatId;
    std::optional<RedeemerObject> reward;  // every row that is in use has one
    std::vector<RedeemerObject> bonusRewards;
    std::vector<RedeemerObject> allianceRallyRewards;

    static void describe(auto& type) {
      type.field("type", &FactionData::type);
      type.field("prefab", &FactionData::prefab);
      type.field("sound", &FactionData::sound);
      type.field("gameStatId", &FactionData::gameStatId);
      type.field("reward", &FactionData::reward);
      type.field("bonusRewards", &FactionData::bonusRewards);
      type.field("allianceRallyRewards", &FactionData::allianceRallyRewards);
    }
  };

  std::string id;
  WorldHarvestableActivity activity = WorldHarvestableActivity::Any;
  WorldHarvestableSpawnType spawnType = WorldHarvestableSpawnType::OneOff;
  std::int32_t minCommonsLevel = 0;
  std::int32_t safeUntilTier = 0;  // below it nobody can attack an army there
  std::int32_t refreshTime = 0;    // in seconds
  std::int32_t secondsPerLoot = 0;
  std::vector<std::int32_t> quantityPerTier;
  Table<FactionData> factionData;

  WorldHarvestableConfig() { skinned = true; }
  std::string_view GetId() const override { return id; }

  static void describe(auto& type) {
    DisplayableGood::describe(type);
    type.field("id", &WorldHarvestableConfig::id);
    type.field("activity", &WorldHarvestableConfig::activity);
    type.field("spawnType", &WorldHarvestableConfig::spawnType);
    type.field("minCommonsLevel", &WorldHarvestableConfig::minCommonsLevel);
    type.field("safeUntilTier", &WorldHarvestableConfig::safeUntilTier);
    type.field("refreshTime", &WorldHarvestableConfig::refreshTime);
    type.field("secondsPerLoot", &WorldHarvestableConfig::secondsPerLoot);
    type.field("quantityPerTier", &WorldHarvestableConfig::quantityPerTier);
    type.field("factionData", &WorldHarvestableConfig::factionData);
  }
};

// How often a harvestable appears, or the opponent whose `commanderId` is the row's id.
struct WorldHarvestableSpawnRateConfig {
  struct BiomeSpawnRates {
    std::vector<float> tierRates;  // from tier 1

    static void describe(auto& type) { type.field("tierRates", &BiomeSpawnRates::tierRates); }
  };

  std::string id;
  Table<BiomeSpawnRates> biomes;

  static void describe(auto& type) {
    type.field("id", &WorldHarvestableSpawnRateConfig::id);
    type.field("biomes", &WorldHarvestableSpawnRateConfig::biomes);
  }
};

struct TroopLoadout {
  std::string troop;  // a unit
  std::int32_t level = 0;

  static void describe(auto& type) {
    type.field("troop", &TroopLoadout::troop);
    type.field("level", &TroopLoadout::level);
  }
};

struct WorldNPCConfig {
  using TroopLoadout = ::TroopLoadout;

  std::string id;
  std::string lootProfileId;
  std::string commanderId;
  std::int32_t tierMin = 0;
  std::int32_t tierMax = 0;
  std::int32_t commanderLv = 0;
  std::vector<TroopLoadout> loadouts;
  std::string combatStateConfig;
  std::string radialSpriteOverride;
  bool spawnFromSearch = false;

  static void describe(auto& type) {
    type.field("id", &WorldNPCConfig::id);
    type.field("lootProfileId", &WorldNPCConfig::lootProfileId);
    type.field("commanderId", &WorldNPCConfig::commanderId);
    type.field("tierMin", &WorldNPCConfig::tierMin);
    type.field("tierMax", &WorldNPCConfig::tierMax);
    type.field("commanderLv", &WorldNPCConfig::commanderLv);
    type.field("loadouts", &WorldNPCConfig::loadouts);
    type.field("combatStateConfig", &WorldNPCConfig::combatStateConfig);
    type.field("radialSpriteOverride", &WorldNPCConfig::radialSpriteOverride);
    type.field("spawnFromSearch", &WorldNPCConfig::spawnFromSearch);
  }
};

// The world server uses the rows below; the client only keeps them.

struct WorldNPCBaseConfig {
  std::string id;
  std::int32_t tierMin = 0;
  std::int32_t tierMax = 0;
  std::vector<std::string> npcIds;

  static void describe(auto& type) {
    type.field("id", &WorldNPCBaseConfig::id);
    type.field("tierMin", &WorldNPCBaseConfig::tierMin);
    type.field("tierMax", &WorldNPCBaseConfig::tierMax);
    type.field("npcIds", &WorldNPCBaseConfig::npcIds);
  }
};

struct WorldNPCBaseRewardsConfig {
  struct RewardTier {
    std::int32_t kills = 0;
    std::string lootProfile;
    std::optional<RedeemerObject> allianceRewards;

    static void describe(auto& type) {
      type.field("kills", &RewardTier::kills);
      type.field("lootProfile", &RewardTier::lootProfile);
      type.field("allianceRewards", &RewardTier::allianceRewards);
    }
  };

  std::string id;
  std::vector<RewardTier> rewards;

  static void describe(auto& type) {
    type.field("id", &WorldNPCBaseRewardsConfig::id);
    type.field("rewards", &WorldNPCBaseRewardsConfig::rewards);
  }
};

struct WorldSpawnerConfig {
  struct WeightedSpawn {
    std::string harvestableId;
    float weight = 0;

    static void describe(auto& type) {
      type.field("harvestableId", &WeightedSpawn::harvestableId);
      type.field("weight", &WeightedSpawn::weight);
    }
  };

  std::string id;
  std::int32_t radius = 0;
  std::int32_t minSpawns = 0;
  std::int32_t maxSpawns = 0;
  std::int32_t maxActiveSpawners = 0;
  std::int32_t spawnDelay = 0;
  std::int32_t respawnDelay = 0;
  std::int32_t extraLifetimeMin = 0;
  std::int32_t extraLifetimeMax = 0;
  bool continuous = false;
  bool stomp = false;
  std::vector<WeightedSpawn> spawnables;

  static void describe(auto& type) {
    type.field("id", &WorldSpawnerConfig::id);
    type.field("radius", &WorldSpawnerConfig::radius);
    type.field("minSpawns", &WorldSpawnerConfig::minSpawns);
    type.field("maxSpawns", &WorldSpawnerConfig::maxSpawns);
    type.field("maxActiveSpawners", &WorldSpawnerConfig::maxActiveSpawners);
    type.field("spawnDelay", &WorldSpawnerConfig::spawnDelay);
    type.field("respawnDelay", &WorldSpawnerConfig::respawnDelay);
    type.field("extraLifetimeMin", &WorldSpawnerConfig::extraLifetimeMin);
    type.field("extraLifetimeMax", &WorldSpawnerConfig::extraLifetimeMax);
    type.field("continuous", &WorldSpawnerConfig::continuous);
    type.field("stomp", &WorldSpawnerConfig::stomp);
    type.field("spawnables", &WorldSpawnerConfig::spawnables);
  }
};

struct WorldStaticSpawnTargetConfig {
  std::string id;
  std::string targetName;

  static void describe(auto& type) {
    type.field("id", &WorldStaticSpawnTargetConfig::id);
    type.field("targetName", &WorldStaticSpawnTargetConfig::targetName);
  }
};

struct WorldNUESpawnTargetConfig {
  // Values of `targetType`.
  static constexpr std::string_view kSacredSiteTargetType = "SacredSite";
  static constexpr std::string_view kHarvestableTargetType = "Harvestable";
  static constexpr std::string_view kAttackableTargetType = "Attackable";
  static constexpr std::string_view kPlayerSpawnTargetType = "PlayerSpawn";
  static constexpr std::string_view kElderSpireTargetType = "ElderSpire";

  std::string id;
  std::string targetType;
  std::string configId;
  std::string kovantConfigId;

  static void describe(auto& type) {
    type.field("id", &WorldNUESpawnTargetConfig::id);
    type.field("targetType", &WorldNUESpawnTargetConfig::targetType);
    type.field("configId", &WorldNUESpawnTargetConfig::configId);
    type.field("kovantConfigId", &WorldNUESpawnTargetConfig::kovantConfigId);
  }
};
