/*
 * Keeps several views of the same records in step: lookups by id, maps by position, the blocked
 * cells and the sets of references by sector. A sector's news enters through Update, which
 * compares it with the previous listing, stores the records through AddOrUpdate and drops what has
 * left. Cells must be uncovered with the same position and size with which they were covered, so
 * the old record is always read before it is replaced. Updates of different sectors may arrive out
 * of order; timestamps settle this for entities, positions for objects.
 */
#include "client/world/data/ClientContinentCacheCollection.h"

#include "client/rules/world/ContinentUtils.h"
#include "client/rules/world/HexUtils.h"
#include "client/rules/world/MovementUtils.h"

using WorldShared::ContinentContext;
using WorldShared::ContinentUtils;
using WorldShared::EntityData;
using WorldShared::EntityType;
using WorldShared::ObjectData;
using WorldShared::OpenHexMap;
using WorldShared::SectorData;

// The base class takes over `hexTypeMap` by move, so openHexMap reads its size from the member
// through `this->`; the parameter is empty by then.
ClientContinentCacheCollection::ClientContinentCacheCollection(
    std::shared_ptr<const WorldShared::HexTypeMap> hexTypeMap, std::shared_ptr<const WorldShared::TierMap> tierMap,
    std::int32_t continentWidth, std::int32_t continentHeight)
    : ContinentCacheCollection(std::move(hexTypeMap), std::move(tierMap), nullptr,
                               std::make_unique<WorldShared::DictionaryEntityMap>(),
                               std::make_unique<WorldShared::DictionaryObjectMap>()),
      openHexMap(this->hexTypeMap->Width(), this->hexTypeMap->Height()),
      continentWidth(continentWidth),
      continentHeight(continentHeight) {}

void ClientContinentCacheCollection::AddOrUpdate(const std::shared_ptr<EntityData>& entity) {
  if (!entity) return;
  const std::shared_ptr<EntityData> cached = entityLookup.Get(entity->eid);
  if (cached && cached->ts >= entity->ts) return;
  const Footprint before = cached ? FootprintOf(*cached) : Footprint();
  const Footprint after = FootprintOf(*entity);
  // An unchanged footprint costs nothing. Otherwise the old cells are uncovered first, so that
  // this can't reopen cells that the new footprint shares with the old one, as when a base moves
  // by one cell.
  if (before != after) {
    Cover(before, &OpenHexMap::Unset, &OpenHexMap::UnsetSmallRadius);
    Cover(after, &OpenHexMap::Set, &OpenHexMap::SetSmallRadius);
  }
  entityMap->Update(entity);
  if (cached) {
    entityLookup.Update(entity, cached.get());
  } else {
    entityLookup.Add(entity);
  }
}

// The local shared pointer keeps the record alive until the last line, even after the map has let
// go of it.
void ClientContinentCacheCollection::Remove(std::string_view entityId) {
  const std::shared_ptr<EntityData> cached = entityLookup.Get(entityId);
  if (!cached) return;
  Cover(FootprintOf(*cached), &OpenHexMap::Unset, &OpenHexMap::UnsetSmallRadius);
  entityMap->TryToRemoveFrom(entityMap->GetCachedPos(*cached), *cached);
  entityLookup.Remove(*cached);
}

// An army covers its own cell, a base also the neighboring ones. A marching army covers nothing.
ClientContinentCacheCollection::Footprint ClientContinentCacheCollection::FootprintOf(const EntityData& entity) {
  // A resting army at {4, 4} yields {4, 4} and false. Once it marches it yields the empty
  // footprint, so AddOrUpdate uncovers the cell; other types cover nothing here.
  const bool isBase = entity.type == EntityType::Base;
  const bool covers = (isBase || entity.type == EntityType::Army) && !WorldShared::MovementUtils::IsMoving(entity);
  return covers ? Footprint{entity.pos.next, isBase} : Footprint();
}

void ClientContinentCacheCollection::Cover(const Footprint& footprint, CoverHexes coverHex, CoverHexes coverArea) {
  if (footprint.pos == HexPos::Invalid) return;
  const CoverHexes cover = footprint.isBase ? coverArea : coverHex;
  (openHexMap.*cover)(footprint.pos);
}

void ClientContinentCacheCollection::AddOrUpdate(const std::shared_ptr<ObjectData>& object) {
  if (!object) return;
  if (const std::shared_ptr<ObjectData> cached = objectLookup.Get(object->oid)) RemoveFromMapsIfCurrent(*cached);
  // The object's own old record is off the maps by now, so whatever is still found on the cell is
  // another object. It leaves the maps but stays in objectLookup until its sector drops it.
  if (const std::shared_ptr<ObjectData> replaced = objectMap->Get(object->pos)) RemoveObjectFromMaps(*replaced);
  AddObjectToMaps(object);
  objectLookup.Update(object);
}

// Removes the object from the maps, unless another one has already replaced it there.
void ClientContinentCacheCollection::RemoveFromMapsIfCurrent(const ObjectData& object) {
  const std::shared_ptr<ObjectData> current = objectMap->Get(object.pos);
  if (current && current->oid == object.oid) RemoveObjectFromMaps(*current);
}

// The map comes first because it may throw, and then no cell has been covered yet.
// RemoveObjectFromMaps keeps the same order.
void ClientContinentCacheCollection::AddObjectToMaps(const std::shared_ptr<ObjectData>& object) {
  objectMap->Add(object);
  Cover(object->pos, object->radius, &OpenHexMap::Set, &OpenHexMap::SetLargeRadius);
}

void ClientContinentCacheCollection::RemoveObjectFromMaps(const ObjectData& object) {
  const HexPos pos = object.pos;  // copied: removing the record from the map may destroy it
  const std::int32_t radius = object.radius;
  objectMap->Remove(object);
  Cover(pos, radius, &OpenHexMap::Unset, &OpenHexMap::UnsetLargeRadius);
}

// Radius 1 covers the large area, radius 0 the cell and its neighbors to the southeast and
// southwest, and other radii nothing. At the edge of the map, neighbors outside it are skipped.
void ClientContinentCacheCollection::Cover(HexPos pos, std::int32_t radius, CoverHexes coverHex, CoverHexes coverArea) {
  if (radius == 1) (openHexMap.*coverArea)(pos);
  if (radius != 0) return;
  (openHexMap.*coverHex)(pos);
  for (const HexDir dir : {HexDir::SouthEast, HexDir::SouthWest}) {
    const HexPos neighbor = WorldShared::HexUtils::OffsetPos(pos, dir, 1);
    if (IsValidPos(neighbor) && openHexMap.IsValid(neighbor)) (openHexMap.*coverHex)(neighbor);
  }
}

// ---- Sectors

void ClientContinentCacheCollection::Update(const ContinentContext& context, const SectorData* oldSector,
                                            const SectorData& sector, bool isActive) {
  UpdateEntities(context, oldSector, sector, isActive);
  UpdateObjects(oldSector, sector, isActive);
}

void ClientContinentCacheCollection::UpdateEntities(const ContinentContext& context, const SectorData* oldSector,
                                                    const SectorData& sector, bool isActive) {
  const std::int32_t sectorIndex = ContinentUtils::GetSectorIndex(context, sector.pos);
  for (const auto& [eid, entity] : sector.entities) {
    AddOrUpdate(entity);
    // An entity that the sector already listed has its references, so adding them again would
    // count it twice.
    if (oldSector && oldSector->entities.Find(eid)) continue;
    entityRefs.AddRef(sectorIndex, eid);
    if (isActive) activeEntities.AddRef(sectorIndex, eid);
  }
  if (!oldSector) return;
  for (const auto& [eid, entity] : oldSector->entities) {
    if (sector.entities.Find(eid)) continue;
    if (isActive) activeEntities.RemoveRef(sectorIndex, eid);
    // Another loaded sector may still list the entity, and then its record stays.
    if (!entityRefs.RemoveRef(sectorIndex, eid)) continue;
    // An entity that has moved to a sector that isn't loaded yet still exists. The player's own base must stay known,
    // so that its new sector gets loaded.
    const std::shared_ptr<EntityData> cached = entityLookup.Get(eid);
    // If the old listing has ts 5 and the known record has ts 7 with a destination in another
    // sector, the entity is kept. If the known record is still the one with ts 5, the entity is
    // gone and gets removed.
    const bool hasMoved =
        cached && cached->ts > entity->ts && ContinentUtils::HexToSector(context, cached->pos.next) != sector.pos;
    if (!hasMoved) Remove(eid);
  }
}

// An object is in a single sector. When it moves to another one, the updates of the two sectors may arrive in any
// order.
void ClientContinentCacheCollection::UpdateObjects(const SectorData* oldSector, const SectorData& sector,
                                                   bool isActive) {
  if (oldSector) {
    for (const auto& [oid, object] : oldSector->objects) {
      // If the object's new sector was updated first, the known position already differs from the
      // one listed here, and removing it would lose the moved object. If this sector comes first,
      // the object is removed now and added again by the other update.
      if (sector.objects.Find(oid) || !IsAtKnownPosition(*object)) continue;
      RemoveFromMapsIfCurrent(*object);
      activeObjects.RemoveRef(oid);
      objectLookup.Remove(*object);
    }
  }
  for (const auto& [oid, object] : sector.objects) {
    AddOrUpdate(object);
    if (isActive) {
      activeObjects.AddRef(oid);
    } else {
      // activeObjects doesn't count by sector, so the latest listing decides. An object that moves
      // out of view has to be cleared here, because its old sector skips it once the position
      // differs.
      activeObjects.RemoveRef(oid);
    }
  }
}

bool ClientContinentCacheCollection::IsAtKnownPosition(const ObjectData& object) const {
  const std::shared_ptr<ObjectData> cached = objectLookup.Get(object.oid);
  return cached && cached->pos == object.pos;
}

// Changes just the active sets, when a loaded sector comes into view or leaves it; records and
// entityRefs stay as they are.
void ClientContinentCacheCollection::SetActive(std::int32_t sectorIndex, const SectorData& sector, bool isActive) {
  for (const auto& [eid, entity] : sector.entities) {
    if (isActive) {
      activeEntities.AddRef(sectorIndex, eid);
    } else {
      activeEntities.RemoveRef(sectorIndex, eid);
    }
  }
  for (const auto& [oid, object] : sector.objects) {
    // A sector that still lists an object which has moved away must not change the flag that its
    // new sector has set. Entities need no such check, as their references are kept by sector.
    if (!IsAtKnownPosition(*object)) continue;
    if (isActive) {
      activeObjects.AddRef(oid);
    } else {
      activeObjects.RemoveRef(oid);
    }
  }
}
