/*
 * Keeps a continent's spawners in three indexes: by hex, by id and by spawn target. Add and Remove
 * change all three together, and the lookups read one each. The indexes share the records and use
 * their `pos`, `sid` and `spawnTargetId` as keys, so these fields must not change while a spawner
 * is held.
 */
#include "client/rules/world/Spawners.h"

#include "client/rules/world/HexUtils.h"
#include "engine/core/Find.h"

namespace WorldShared {

SpawnTargetMap::SpawnTargetMap(engine::BytesView packed) : spawnTargets_(HexUtils::ParseCSV(packed)) {}

SpawnerLookup::SpawnerLookup(const Spawners& spawners) {
  for (const std::shared_ptr<SpawnerData>& spawner : spawners) Add(spawner);
}

void SpawnerLookup::Add(const std::shared_ptr<SpawnerData>& spawner) {
  if (const auto present = GetAt(spawner->pos)) {
    throw std::runtime_error(fmt::format("Tried to placed second spawner={} at: {} existing={}", spawner->spawnTargetId,
                                         spawner->pos.ToString(), present->spawnTargetId));
  }
  // Both checks come before the other two indexes are touched, so a rejected spawner leaves no
  // trace in any of them.
  if (!lookupBySpawnerId_.emplace(spawner->sid, spawner).second) {
    throw std::runtime_error(fmt::format("The spawner={} already exists", spawner->sid));
  }
  map_.emplace(spawner->pos, spawner);
  lookupBySpawnTargetId_[spawner->spawnTargetId].push_back(spawner);
}

void SpawnerLookup::Remove(const SpawnerData& spawner) {
  // Holds a reference of its own, because the record's fields are still needed as keys while the
  // indexes let go of it.
  const std::shared_ptr<SpawnerData> existing = GetAt(spawner.pos);
  // Compares ids, not addresses, so a copy of the record will do.
  if (!existing || existing->sid != spawner.sid) {
    throw std::runtime_error(fmt::format("Wrong object at: {}", spawner.pos.ToString()));
  }
  map_.erase(existing->pos);
  std::erase(lookupBySpawnTargetId_[existing->spawnTargetId], existing);
  lookupBySpawnerId_.erase(existing->sid);
}

std::shared_ptr<SpawnerData> SpawnerLookup::Get(std::string_view spawnerId) const {
  return engine::FindByKey(lookupBySpawnerId_, spawnerId);
}

std::shared_ptr<SpawnerData> SpawnerLookup::GetAt(HexPos pos) const { return engine::FindByKey(map_, pos); }

const SpawnerLookup::Spawners& SpawnerLookup::GetBySpawnTargetId(std::string_view spawnTargetId) const {
  // One shared empty list, so that a reference can be returned for an unknown target too.
  static const Spawners none;
  const Spawners* spawners = engine::FindByKey(lookupBySpawnTargetId_, spawnTargetId);
  return spawners ? *spawners : none;
}

SpawnerLookup::Spawners SpawnerLookup::GetAll() const {
  Spawners allSpawners;
  for (const auto& [sid, spawner] : lookupBySpawnerId_) allSpawners.push_back(spawner);
  return allSpawners;
}

}  // namespace WorldShared
