/*
 * Holds the records that describe a continent: its size, its caps on users, its spawning settings,
 * its sacred sites and its compressed hex maps. ContinentData contains ContinentProperties, and
 * its accessors read and write that member, so the values exist only once. The records with a
 * `describe` method list their fields there, while PrepareContinentContextData has none and is
 * filled by its own Read method. ContinentFacade copies what it needs from a ContinentData.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/rules/world/ActiveRallyData.h"
#include "engine/core/Bytes.h"

namespace WorldShared {

// An element of ContinentProperties::zoneBasedSpawnerActivators, so a continent can have several
// of these.
struct ZoneBasedSpawningProperties {
  std::string spawnTargetId;
  std::string spawnConfigId;
  std::int32_t maxActiveSpawnersPerZone = 0;
  std::int32_t lifetimeMin = 0;
  std::int32_t lifetimeMax = 0;

  // The fields are listed by hand, so a field added above is not part of the description until it
  // is added here too.
  static void describe(auto& type) {
    Fields<&ZoneBasedSpawningProperties::spawnTargetId, &ZoneBasedSpawningProperties::spawnConfigId,
           &ZoneBasedSpawningProperties::maxActiveSpawnersPerZone, &ZoneBasedSpawningProperties::lifetimeMin,
           &ZoneBasedSpawningProperties::lifetimeMax>(type);
  }
};

// ContinentProperties holds two of these, each optional: at most one for harvestables and one for
// attackables.
struct AreaBasedSpawningProperties {
  std::string sourceId;
  std::string spawnableId;
  double activeAreaPercent = 0;
  std::int32_t lifetimeMin = 0;
  std::int32_t lifetimeMax = 0;

  static void describe(auto& type) {
    Fields<&AreaBasedSpawningProperties::sourceId, &AreaBasedSpawningProperties::spawnableId,
           &AreaBasedSpawningProperties::activeAreaPercent, &AreaBasedSpawningProperties::lifetimeMin,
           &AreaBasedSpawningProperties::lifetimeMax>(type);
  }
};

struct SacredSiteProperties {
  std::vector<RedeemerObject> AllianceVictoryRedeems;  // what an alliance gets for winning the site

  static void describe(auto& type) { Fields<&SacredSiteProperties::AllianceVictoryRedeems>(type); }
};

// The size and the settings of a continent.
struct ContinentProperties {
  // A new ContinentProperties does not have this version: its `version` is 0 until it is read or
  // assigned.
  static constexpr std::int32_t kCurrentVersion = 4;

  std::int32_t width = 0;  // in hexes
  std::int32_t height = 0;
  // With a width and height of 64 and sectors of 8 x 8 hexes, a continent has 8 x 8 = 64 sectors.
  std::int32_t sectorWidth = 0;  // in hexes
  std::int32_t sectorHeight = 0;
  bool isInstancedMap = false;
  std::int32_t userSoftCap = 0;
  std::int32_t userHardCap = 0;
  std::string overviewPrefab;  // template that shows the whole continent
  // Used only by the server:
  std::int32_t zoneSize = 0;
  std::int32_t areaSize = 0;
  std::int32_t zoneOffsetX = 0;
  std::int32_t zoneOffsetY = 0;
  std::int32_t minTierForRallySpawners = 0;
  std::vector<ZoneBasedSpawningProperties> zoneBasedSpawnerActivators;
  // Without a value, the continent has no such settings at all, which differs from settings whose
  // numbers are 0.
  std::optional<AreaBasedSpawningProperties> harvestablePopulationControl;
  std::optional<AreaBasedSpawningProperties> attackablePopulationControl;

  // Sites refer to these by position, so inserting, removing or reordering elements would give
  // existing sites the settings of others.
  std::vector<SacredSiteProperties> sacredSites;  // indexed by EntityData::ssIndex
  std::int32_t version = 0;

  static void describe(auto& type) {
    Fields<&ContinentProperties::width, &ContinentProperties::height, &ContinentProperties::sectorWidth,
           &ContinentProperties::sectorHeight, &ContinentProperties::isInstancedMap, &ContinentProperties::userSoftCap,
           &ContinentProperties::userHardCap, &ContinentProperties::overviewPrefab, &ContinentProperties::zoneSize,
           &ContinentProperties::areaSize, &ContinentProperties::zoneOffsetX, &ContinentProperties::zoneOffsetY,
           &ContinentProperties::minTierForRallySpawners, &ContinentProperties::zoneBasedSpawnerActivators,
           &ContinentProperties::harvestablePopulationControl, &ContinentProperties::attackablePopulationControl,
           &ContinentProperties::sacredSites, &ContinentProperties::version>(type);
  }
};

struct ContinentData {
  std::string cid;
  std::string cat;
  std::string templateName;
  // May be empty, in which case ContinentFacade::ConfigSet returns "default".
  std::string configSet;  // id of the continent's set of rules
  std::string status;
  std::int32_t userCount = 0;
  // Compressed maps, which HexUtils::ParseCSV reads:
  engine::Bytes hexTypes;
  engine::Bytes hexTiers;
  engine::Bytes hexSpawnTargets;
  ContinentProperties properties;

  std::int32_t Width() const { return properties.width; }
  std::int32_t Height() const { return properties.height; }
  std::int32_t SectorWidth() const { return properties.sectorWidth; }
  std::int32_t SectorHeight() const { return properties.sectorHeight; }
  std::int32_t ZoneSize() const { return properties.zoneSize; }
  std::int32_t AreaSize() const { return properties.areaSize; }
  std::int32_t ZoneOffsetX() const { return properties.zoneOffsetX; }
  std::int32_t ZoneOffsetY() const { return properties.zoneOffsetY; }
  std::int32_t MinTierForRallySpawners() const { return properties.minTierForRallySpawners; }
  std::int32_t Version() const { return properties.version; }
  std::int32_t UserSoftCap() const { return properties.userSoftCap; }
  std::int32_t UserHardCap() const { return properties.userHardCap; }
  // Changes only this record: a ContinentFacade made earlier keeps its own copy of the properties.
  void SetUserSoftCap(std::int32_t cap) { properties.userSoftCap = cap; }
  void SetUserHardCap(std::int32_t cap) { properties.userHardCap = cap; }

  static void describe(auto& type) {
    Fields<&ContinentData::cid, &ContinentData::cat, &ContinentData::templateName, &ContinentData::configSet,
           &ContinentData::status, &ContinentData::userCount, &ContinentData::hexTypes, &ContinentData::hexTiers,
           &ContinentData::hexSpawnTargets, &ContinentData::properties>(type);
  }
};

// What the client needs to show a continent that the player has just entered.
struct PrepareContinentContextData {
  std::string cid;
  std::string mapId;  // id of the hex maps to load
  // Read removes null elements from both lists, so after it each pointer refers to a record.
  std::vector<std::shared_ptr<EntityData>> userEntities;
  std::vector<std::shared_ptr<ActiveRallyData>> activeRallies;

  // Reads the backend's reply, in which both lists are strings of JSON. Throws RecordError if they are malformed.
  static PrepareContinentContextData Read(const engine::Json& data);
};

}  // namespace WorldShared
