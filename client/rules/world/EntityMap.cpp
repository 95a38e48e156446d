/*
 * Keeps track of which entities and which object occupy each hex. For each entity, an entry
 * remembers the hex and record under which it was stored, since its own position may change before
 * the map is updated. A hex can hold several entities but only one object, and listeners hear of
 * objects after the map has changed.
 */
#include "client/rules/world/EntityMap.h"

#include <algorithm>

#include "engine/core/Find.h"
#include "engine/core/NotifyAll.h"

namespace WorldShared {

void EntityMap::Update(const std::shared_ptr<EntityData>& entity) {
  const HexPos target = entity->pos.next;
  const auto found = entries_.find(entity->eid);
  if (found != entries_.end() && found->second.pos == target) {
    Cell& cell = *cells_->Find(target);
    *FindInCell(cell, found->second) = entity;
  } else {
    // The entry still describes the old cell until the end of the method, which is how
    // RemoveFromCell finds the previous record.
    cells_->FindOrAdd(target).push_back(entity);
    if (found == entries_.end()) {
      entries_.emplace(entity->eid, Entry{target, entity.get()});
      return;
    }
    RemoveFromCell(found->second);
  }
  found->second = {target, entity.get()};
}

// Throws if the entity is unknown or its `pos.next` differs from the hex it was stored under.
void EntityMap::Remove(const EntityData& entity) {
  if (TryToRemoveFrom(entity.pos.next, entity)) return;
  throw std::runtime_error(fmt::format("couldn't remove {} from {}", entity.eid, entity.pos.next.ToString()));
}

bool EntityMap::TryToRemoveFrom(HexPos pos, const EntityData& entity) {
  const auto found = entries_.find(entity.eid);
  if (found == entries_.end() || found->second.pos != pos) return false;
  // A copy, because erasing invalidates `found`.
  const Entry entry = found->second;
  entries_.erase(found);
  RemoveFromCell(entry);  // may destroy `entity`
  return true;
}

void EntityMap::RemoveFromCell(const Entry& entry) {
  Cell& cell = *cells_->Find(entry.pos);
  cell.erase(FindInCell(cell, entry));
  // Drops an emptied cell, so hexes that entities have left do not pile up.
  if (cell.empty()) cells_->Remove(entry.pos);
}

EntityMap::Cell::iterator EntityMap::FindInCell(Cell& cell, const Entry& entry) {
  // Compares addresses, not ids. Callers use the result unchecked, so an entry's record must be in
  // its cell.
  return std::ranges::find_if(cell, [&](const auto& entity) { return entity.get() == entry.record; });
}

// Gives the hex as of the last Update, even if the entity's own position has changed since.
HexPos EntityMap::GetCachedPos(const EntityData& entity) const {
  const Entry* entry = engine::FindByKey(entries_, entity.eid);
  return entry ? entry->pos : HexPos::Invalid;
}

void ObjectMap::Add(std::shared_ptr<ObjectData> object) {
  // Copied first, because `object` has been moved from by the time listeners are notified.
  const HexPos pos = object->pos;
  Cell& cell = cells_->FindOrAdd(pos);
  if (cell) {
    throw std::runtime_error(fmt::format("Tried to placed second object={} at: {} existing={}", object->configId,
                                         pos.ToString(), cell->configId));
  }
  cell = std::move(object);
  engine::NotifyAll("ObjectMap.OnObjectAdded", OnObjectAdded, pos);
}

void ObjectMap::Remove(const ObjectData& object) {
  const HexPos pos = object.pos;
  const Cell* const cell = cells_->Find(pos);
  // Comparing ids keeps a different object on the same hex from being removed.
  if (!cell || (*cell)->oid != object.oid) {
    throw std::runtime_error(fmt::format("Wrong object at: {}", pos.ToString()));
  }
  cells_->Remove(pos);
  engine::NotifyAll("ObjectMap.OnObjectRemoved", OnObjectRemoved, pos);
}

std::shared_ptr<ObjectData> ObjectMap::Get(HexPos pos) const {
  const Cell* const cell = cells_->Find(pos);
  return cell ? *cell : nullptr;
}

}  // namespace WorldShared
