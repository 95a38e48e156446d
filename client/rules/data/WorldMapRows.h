/*
 * Holds the records behind the map's tables: hexes and what stands on them, harvestables, computer
 * opponents, and the spawners and spawn targets. The records are plain data, joined by string ids
 * instead of pointers: a spawn rate row names a harvestable or a commander, and an opponent's row
 * names its commander and its loot profile. Each record's `describe` passes its member pointers to
 * `Fields`, which is how the reader learns which members a row has; in the data they go by their
 * member names. A new member has to be added to that list too, or the data will not reach it.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/DisplayableGood.h"

// Rows for everything that stands on the world map.

// The model of a hex.
struct WorldGenConfig {
  std::string id;
  std::string suffix;
  std::string prefab;
  std::string biome;

  static void describe(auto& type) {
    Fields<&WorldGenConfig::id, &WorldGenConfig::suffix, &WorldGenConfig::prefab, &WorldGenConfig::biome>(type);
  }
};

// What stands on the hexes of one type. The key is the type's number.
struct WorldTopperConfig {
  std::string id;
  bool rotate = false;
  bool isStatic = false;  // drawn with the ground
  std::vector<std::string> prefabs;

  static void describe(auto& type) {
    Fields<&WorldTopperConfig::id, &WorldTopperConfig::rotate, &WorldTopperConfig::isStatic,
           &WorldTopperConfig::prefabs>(type);
  }
};

// The index of spawn rates keeps RallyOnly rows apart: they appear in the weighted list for
// rallies and take no share of the ordinary list.
enum class WorldHarvestableActivity { Any, SoloOnly, RallyOnly };
enum class WorldHarvestableSpawnType { OneOff, Continuous };

// Properties common to all players sit in the row itself, and whatever differs by faction sits in
// `factionData`. The base class lets a harvestable be handled as a DisplayableGood, which asks for
// its id through GetId.
struct WorldHarvestableConfig : DisplayableGood {
  // The harvestable's properties for players of one faction.
  struct FactionData {
    std::string type;  // selects the commanders' stats: "Wood" for "woodSkill"
    std::string prefab;
    std::string sound;
    std::string gameStatId;
    std::optional<RedeemerObject> reward;  // set in every row that is in use
    std::vector<RedeemerObject> bonusRewards;
    std::vector<RedeemerObject> allianceRallyRewards;

    static void describe(auto& type) {
      Fields<&FactionData::type, &FactionData::prefab, &FactionData::sound, &FactionData::gameStatId,
             &FactionData::reward, &FactionData::bonusRewards, &FactionData::allianceRallyRewards>(type);
    }
  };

  std::string id;
  WorldHarvestableActivity activity = WorldHarvestableActivity::Any;
  WorldHarvestableSpawnType spawnType = WorldHarvestableSpawnType::OneOff;
  std::int32_t minCommonsLevel = 0;
  // Tiers count from 1, so the default 0 protects nobody, while 3 would cover tiers 1 and 2.
  std::int32_t safeUntilTier = 0;  // below this tier, armies on its hex cannot be attacked
  std::int32_t refreshTime = 0;    // in seconds
  std::int32_t secondsPerLoot = 0;
  std::vector<std::int32_t> quantityPerTier;
  // Keyed by the faction's name, such as "Tehlani". Building the index throws if a harvestable
  // lacks the entry of a faction, so a row needs both.
  Table<FactionData> factionData;

  // `skinned` belongs to the base class and cannot get a default initializer here, so the
  // constructor's body sets it, before any data is read into the row.
  WorldHarvestableConfig() { skinned = true; }
  // The view points into `id`, so it is valid only while the row lives and its id is unchanged.
  std::string_view GetId() const override { return id; }

  static void describe(auto& type) {
    // The list below names only this struct's own members. Without this call, those that the base
    // class describes would be left out.
    DisplayableGood::describe(type);
    Fields<&WorldHarvestableConfig::id, &WorldHarvestableConfig::activity, &WorldHarvestableConfig::spawnType,
           &WorldHarvestableConfig::minCommonsLevel, &WorldHarvestableConfig::safeUntilTier,
           &WorldHarvestableConfig::refreshTime, &WorldHarvestableConfig::secondsPerLoot,
           &WorldHarvestableConfig::quantityPerTier, &WorldHarvestableConfig::factionData>(type);
  }
};

// How often a harvestable or an opponent appears. An opponent's row has its `commanderId` as id.
struct WorldHarvestableSpawnRateConfig {
  struct BiomeSpawnRates {
    // The rate of tier t is at index t - 1. With {0.5, 0, 1.5} the row appears in tiers 1 and 3
    // but not in tier 2, and tiers past the end of the list count as absent. Rates are relative:
    // the index divides them by their sum within a biome and tier.
    std::vector<float> tierRates;  // from tier 1

    static void describe(auto& type) { Fields<&BiomeSpawnRates::tierRates>(type); }
  };

  // This id, not the table's key, links the row to what it spawns. A harvestable's rate row whose
  // id matches no harvestable makes building the index throw.
  std::string id;
  // Keyed by the biome's name, such as "Plains".
  Table<BiomeSpawnRates> biomes;

  static void describe(auto& type) {
    Fields<&WorldHarvestableSpawnRateConfig::id, &WorldHarvestableSpawnRateConfig::biomes>(type);
  }
};

// Declared outside WorldNPCConfig so that it can be used without it; the alias there keeps the
// nested name working.
struct TroopLoadout {
  std::string troop;  // id of a unit
  std::int32_t level = 0;

  static void describe(auto& type) { Fields<&TroopLoadout::troop, &TroopLoadout::level>(type); }
};

// Several rows may share a commander and differ in tiers and loot. The spawn rates are given per
// commander, so one rate row applies to all of them.
struct WorldNPCConfig {
  using TroopLoadout = ::TroopLoadout;

  std::string id;
  std::string lootProfileId;
  std::string commanderId;
  // The index of loot checks the commander's spawn rate at this tier to decide whether the row's
  // loot can be won at all.
  std::int32_t tierMin = 0;
  std::int32_t tierMax = 0;
  std::int32_t commanderLv = 0;
  std::vector<TroopLoadout> loadouts;
  std::string combatStateConfig;
  std::string radialSpriteOverride;
  bool spawnFromSearch = false;

  static void describe(auto& type) {
    Fields<&WorldNPCConfig::id, &WorldNPCConfig::lootProfileId, &WorldNPCConfig::commanderId, &WorldNPCConfig::tierMin,
           &WorldNPCConfig::tierMax, &WorldNPCConfig::commanderLv, &WorldNPCConfig::loadouts,
           &WorldNPCConfig::combatStateConfig, &WorldNPCConfig::radialSpriteOverride, &WorldNPCConfig::spawnFromSearch>(
        type);
  }
};

// Only the world server uses the rows below.

struct WorldNPCBaseConfig {
  std::string id;
  std::int32_t tierMin = 0;
  std::int32_t tierMax = 0;
  std::vector<std::string> npcIds;

  static void describe(auto& type) {
    Fields<&WorldNPCBaseConfig::id, &WorldNPCBaseConfig::tierMin, &WorldNPCBaseConfig::tierMax,
           &WorldNPCBaseConfig::npcIds>(type);
  }
};

struct WorldNPCBaseRewardsConfig {
  struct RewardTier {
    std::int32_t kills = 0;
    std::string lootProfile;
    // Without a value the tier names no alliance reward, which is distinct from a reward whose
    // fields are all defaults.
    std::optional<RedeemerObject> allianceRewards;

    static void describe(auto& type) {
      Fields<&RewardTier::kills, &RewardTier::lootProfile, &RewardTier::allianceRewards>(type);
    }
  };

  std::string id;
  std::vector<RewardTier> rewards;

  static void describe(auto& type) {
    Fields<&WorldNPCBaseRewardsConfig::id, &WorldNPCBaseRewardsConfig::rewards>(type);
  }
};

struct WorldSpawnerConfig {
  struct WeightedSpawn {
    std::string harvestableId;
    float weight = 0;

    static void describe(auto& type) { Fields<&WeightedSpawn::harvestableId, &WeightedSpawn::weight>(type); }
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
    Fields<&WorldSpawnerConfig::id, &WorldSpawnerConfig::radius, &WorldSpawnerConfig::minSpawns,
           &WorldSpawnerConfig::maxSpawns, &WorldSpawnerConfig::maxActiveSpawners, &WorldSpawnerConfig::spawnDelay,
           &WorldSpawnerConfig::respawnDelay, &WorldSpawnerConfig::extraLifetimeMin,
           &WorldSpawnerConfig::extraLifetimeMax, &WorldSpawnerConfig::continuous, &WorldSpawnerConfig::stomp,
           &WorldSpawnerConfig::spawnables>(type);
  }
};

struct WorldStaticSpawnTargetConfig {
  std::string id;
  std::string targetName;

  static void describe(auto& type) {
    Fields<&WorldStaticSpawnTargetConfig::id, &WorldStaticSpawnTargetConfig::targetName>(type);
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
  // Kept as text and not as an enum, so reading a row does not check it against the constants
  // above; code that branches on it must handle other values.
  std::string targetType;
  std::string configId;
  std::string kovantConfigId;

  static void describe(auto& type) {
    Fields<&WorldNUESpawnTargetConfig::id, &WorldNUESpawnTargetConfig::targetType, &WorldNUESpawnTargetConfig::configId,
           &WorldNUESpawnTargetConfig::kovantConfigId>(type);
  }
};
