#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "client/rules/data/HexPos.h"
#include "client/rules/world/EntityLookup.h"
#include "client/rules/world/HexGrid.h"
#include "engine/core/Bytes.h"

// Spawners create harvestable objects and targets. The server runs them; the client only defines their records.
namespace WorldShared {

struct SpawnerData {
  std::string cid;
  std::string sid;
  std::string spawnTargetId;
  std::string spawnConfigId;
  HexPos pos;
  std::int64_t expireTS = 0;
  std::int64_t nextSpawnTS = 0;
  std::int32_t initialSpawnsLeft = 0;
  std::int32_t nextSpawnCount = 0;
  std::int32_t maxSpawns = 0;
  std::int32_t despawns = 0;

  SpawnerData() = default;
  SpawnerData(std::string cid, std::string sid, std::string spawnTargetId, HexPos pos)
      : cid(std::move(cid)), sid(std::move(sid)), spawnTargetId(std::move(spawnTargetId)), pos(pos) {}

  static void describe(auto& type) {
    Fields<&SpawnerData::cid, &SpawnerData::sid>(type);
    type.field("spawnTargetId", &SpawnerData::spawnTargetId).tag("st");
    type.field("spawnConfigId", &SpawnerData::spawnConfigId).tag("c");
    Fields<&SpawnerData::pos>(type);
    type.field("expireTS", &SpawnerData::expireTS).tag("ets");
    type.field("nextSpawnTS", &SpawnerData::nextSpawnTS).tag("nts");
    type.field("initialSpawnsLeft", &SpawnerData::initialSpawnsLeft).tag("isl");
    type.field("nextSpawnCount", &SpawnerData::nextSpawnCount).tag("nsc");
    type.field("maxSpawns", &SpawnerData::maxSpawns).tag("max");
    type.field("despawns", &SpawnerData::despawns).tag("d");
  }
};

// The spawn target of every cell, as a number.
class SpawnTargetMap {
 public:
  SpawnTargetMap() = default;
  explicit SpawnTargetMap(engine::BytesView packed);  // in the format of HexUtils::ParseCSV
  explicit SpawnTargetMap(HexGrid<std::int32_t> spawnTargets) : spawnTargets_(std::move(spawnTargets)) {}

  std::int32_t GetAt(HexPos pos) const { return GetAt(pos.q, pos.r); }
  std::int32_t GetAt(std::int32_t q, std::int32_t r) const { return spawnTargets_.At(q, r); }

 private:
  HexGrid<std::int32_t> spawnTargets_;
};

// The spawners of a continent, one at most on each hex.
class SpawnerLookup {
 public:
  using Spawners = std::vector<std::shared_ptr<SpawnerData>>;

  explicit SpawnerLookup(const Spawners& spawners = {});

  void Add(const std::shared_ptr<SpawnerData>& spawner);  // throws if the hex or the id is taken
  void Remove(const SpawnerData& spawner);                // throws if the spawner was not added

  std::shared_ptr<SpawnerData> Get(std::string_view spawnerId) const;  // null if there is none
  std::shared_ptr<SpawnerData> GetAt(HexPos pos) const;                // null if there is none
  const Spawners& GetBySpawnTargetId(std::string_view spawnTargetId) const;
  Spawners GetAll() const;

 private:
  std::unordered_map<HexPos, std::shared_ptr<SpawnerData>> map_;
  ById<std::shared_ptr<SpawnerData>> lookupBySpawnerId_;
  ById<Spawners> lookupBySpawnTargetId_;
};

}  // namespace WorldShared
