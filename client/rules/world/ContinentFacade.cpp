/*
 * Answers questions about who and what is on a continent from the lookups and maps of a
 * ContinentCacheCollection, which the facade refers to but does not copy. Changes to entities and
 * objects are therefore visible at once, whereas the id, the config set and the properties are
 * copied at construction and stay fixed. The owner of a hex is worked out anew on each call, from
 * the entities' records and the context's clock.
 */
#include "client/rules/world/ContinentFacade.h"

#include <limits>

namespace WorldShared {

ContinentCacheCollection::ContinentCacheCollection(std::shared_ptr<const HexTypeMap> hexTypeMap,
                                                   std::shared_ptr<const TierMap> tierMap,
                                                   std::shared_ptr<const SpawnTargetMap> spawnTargetMap,
                                                   std::unique_ptr<EntityMap> entityMap,
                                                   std::unique_ptr<ObjectMap> objectMap)
    : entityMap(std::move(entityMap)),
      objectMap(std::move(objectMap)),
      hexTypeMap(std::move(hexTypeMap)),
      tierMap(std::move(tierMap)),
      spawnTargetMap(std::move(spawnTargetMap)) {}

// Do not call `context` in here, as it may still be under construction: ContinentForTest passes
// itself while it initializes its members.
ContinentFacade::ContinentFacade(const ContinentContext& context, std::string cid, const ContinentData& continentData,
                                 const ContinentCacheCollection& caches)
    : context(context),
      caches(caches),
      continentData{std::move(cid), continentData.configSet, continentData.properties} {}

std::string_view ContinentFacade::ConfigSet() const {
  // The view may refer to this facade's own string, so it must not outlive the facade.
  return continentData.configSet.empty() ? DEFAULT_CONFIG_SET_NAME : std::string_view(continentData.configSet);
}

const SacredSiteProperties* ContinentFacade::GetSacredSiteInfo(int siteIndex) const {
  return siteIndex >= 0 && siteIndex < SacredSiteCount() ? &continentData.properties.sacredSites[siteIndex] : nullptr;
}

std::shared_ptr<ObjectData> ContinentFacade::TryGetObjectData(std::string_view objectId) const {
  return caches.objectLookup.Get(objectId);
}

std::shared_ptr<ObjectData> ContinentFacade::GetObjectData(std::string_view objectId) const {
  if (auto object = TryGetObjectData(objectId)) return object;
  throw ObjectNotFoundException(objectId);
}

std::shared_ptr<EntityData> ContinentFacade::TryGetEntity(std::string_view entityId) const {
  return caches.entityLookup.Get(entityId);
}

std::shared_ptr<EntityData> ContinentFacade::GetEntityData(std::string_view entityId) const {
  if (auto entity = TryGetEntity(entityId)) return entity;
  throw EntityNotFoundException(entityId);
}

void ContinentFacade::GetEntitiesByUID(std::int64_t uid, std::vector<std::shared_ptr<EntityData>>& entityList) const {
  // Appends, and keeps what the list already holds.
  for (const std::shared_ptr<EntityData>& entity : GetEntitiesByUID(uid)) entityList.push_back(entity);
}

EntityList ContinentFacade::GetEntityByType(std::int64_t uid, EntityType entityType) const {
  return caches.entityLookup.GetByType(uid, entityType);
}

std::shared_ptr<EntityData> ContinentFacade::GetEntityByCommanderId(std::int64_t uid,
                                                                    std::string_view commanderId) const {
  return commanderId.empty() ? nullptr : caches.entityLookup.GetByCommanderID(uid, commanderId);
}

std::int32_t ContinentFacade::CountEntitiesAt(HexPos hexPos, std::int32_t max,
                                              const std::function<bool(EntityData&)>& predicate) const {
  std::int32_t count = 0;
  for (const std::shared_ptr<EntityData>& entity : GetEntitiesAt(hexPos)) {
    if (predicate && !predicate(*entity)) continue;
    // The count is at least 1 here, so a `max` of 0 is never met and each match is counted; with a
    // `max` of 2, the loop ends at the second match.
    if (++count == max) break;
  }
  return count;
}

std::shared_ptr<EntityData> ContinentFacade::GetOwnerAt(HexPos hexPos) const {
  const std::span entities = GetEntitiesAtOrEnrouteTo(hexPos);
  // Among equals, min_element returns the first, which is the one added to the hex earliest.
  const auto firstArrival = std::ranges::min_element(
      entities, {}, [](const std::shared_ptr<EntityData>& entity) { return GetEntityArrivalTime(*entity); });
  if (firstArrival == entities.end()) return nullptr;
  const EntityPosData& pos = (*firstArrival)->pos;
  // An army that has reached its `nextTS` counts as arrived even if `prev` still names the hex it
  // came from.
  const bool isOnItsWay = pos.prevTS != pos.nextTS && context.clock().GetTime() < pos.nextTS;
  return isOnItsWay ? nullptr : *firstArrival;
}

std::int64_t ContinentFacade::GetEntityArrivalTime(const EntityData& entity) {
  if (entity.type != EntityType::Army) return std::numeric_limits<std::int64_t>::min();
  // The year puts standing armies ahead: one that arrived at time T ranks at T - 31,536,000,000,
  // before an army still marching here that is due at T - 1,000.
  return entity.pos.prev == entity.pos.next ? entity.pos.nextTS - kOneYearInMS : entity.pos.nextTS;
}

bool ContinentFacade::IsHexOwner(const EntityData& entityData) const {
  // An army at the end of its march is refused until `prev` equals `next` in its record, though
  // GetOwnerAt may already return it.
  if (entityData.pos.prev != entityData.pos.next) return false;
  const std::shared_ptr<EntityData> owner = GetOwnerAt(entityData.pos.next);
  return owner && owner->eid == entityData.eid;
}

int ContinentFacade::SortEntitiesForSelection(const EntityData& e1, const EntityData& e2) {
  const bool isBase1 = e1.type == EntityType::Base;
  const bool isBase2 = e2.type == EntityType::Base;
  if (isBase1 != isBase2) return isBase1 ? -1 : 1;
  // The last comparison yields 1 or 0, so equal times give 0.
  return e1.pos.nextTS < e2.pos.nextTS ? -1 : e1.pos.nextTS > e2.pos.nextTS;
}

}  // namespace WorldShared
