/*
 * Maintains the ids that sectors currently list. An entity keeps a list of its sectors and
 * disappears with the last of them, while an object is simply present or absent. Both sets change
 * first and notify afterwards, so subscribers already see the new state.
 */
#include "client/world/data/RefSets.h"

#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"

void EntityRefSet::AddRef(std::int32_t sectorIndex, std::string_view entityId) {
  auto found = entitiySectorRefs.find(entityId);
  if (found == entitiySectorRefs.end()) found = entitiySectorRefs.try_emplace(std::string(entityId)).first;
  std::vector<std::int32_t>& sectors = found->second;
  if (engine::Contains(sectors, sectorIndex)) return;
  sectors.push_back(sectorIndex);
  // Also fires when a known entity gains another sector, although IDs() stays the same.
  engine::NotifyAll("EntityRefSet.onChanged", onChanged);
}

bool EntityRefSet::RemoveRef(std::int32_t sectorIndex, std::string_view entityId) {
  const auto found = entitiySectorRefs.find(entityId);
  if (found == entitiySectorRefs.end()) {
    engine::log::Error("Invalid RemoveRef. Couldn't find UnitID. sid={} entityId={}", sectorIndex, entityId);
    return false;
  }
  if (std::erase(found->second, sectorIndex) == 0) {
    engine::log::Error("Invalid RemoveRef. Couldn't find SID. sid={} entityId={}", sectorIndex, entityId);
    return false;
  }
  // With refs from sectors 4 and 5, removing 4 ends here without a notification; removing 5
  // empties the list and drops the id.
  if (!found->second.empty()) return false;
  entitiySectorRefs.erase(found);
  engine::NotifyAll("EntityRefSet.onChanged", onChanged);
  return true;
}

void ObjectRefSet::AddRef(std::string_view objectId) {
  if (Contains(objectId)) return;
  objectIdSet.emplace(objectId);
  engine::NotifyAll("ObjectRefSet.onChanged", onChanged);
}

void ObjectRefSet::RemoveRef(std::string_view objectId) {
  const auto found = objectIdSet.find(objectId);
  if (found == objectIdSet.end()) return;
  objectIdSet.erase(found);
  engine::NotifyAll("ObjectRefSet.onChanged", onChanged);
}
