/*
 * Indexes entities by id, owner and alliance, and objects by id. The id map is the complete
 * record; the lists by owner and alliance are caches, filled by a scan of that map on first
 * request and then adjusted by each Add, Update and Remove. Listeners are notified after the
 * indexes have changed, so they see the new state. Lists copy their storage before a change if it
 * is shared, which lets callers modify the lookup while looping over a list.
 */
#include "client/rules/world/EntityLookup.h"

#include <algorithm>

#include "engine/core/Find.h"
#include "engine/core/NotifyAll.h"

namespace WorldShared {

EntityNotFoundException::EntityNotFoundException(std::string_view entityId)
    : std::runtime_error(fmt::format("entityId={}", entityId)) {}

ObjectNotFoundException::ObjectNotFoundException(std::string_view objectId)
    : std::runtime_error(fmt::format("objectid={}", objectId)) {}

DuplicateEntityException::DuplicateEntityException(std::string_view entityId)
    : std::runtime_error(fmt::format("entityId={}", entityId)) {}

// The index holds only until the list changes, since removing an entity shifts those behind it.
int EntityList::FindIndex(const Predicate& predicate) const {
  int index = 0;
  for (const std::shared_ptr<EntityData>& entity : *this) {
    if (predicate(*entity)) return index;
    ++index;
  }
  return -1;
}

std::shared_ptr<EntityData> EntityList::Find(const Predicate& predicate) const {
  for (const std::shared_ptr<EntityData>& entity : *this) {
    if (predicate(*entity)) return entity;
  }
  return nullptr;
}

EntityList EntityList::FindAll(const Predicate& predicate) const {
  EntityList matches;
  for (const std::shared_ptr<EntityData>& entity : *this) {
    if (predicate(*entity)) matches.Add(entity);
  }
  return matches;
}

// A replaced entity keeps its position in the list.
void EntityList::Put(const std::shared_ptr<EntityData>& entity) {
  // Change() must come before the search: it may switch to a new vector, and an iterator into the
  // old one would then edit the wrong list.
  Entities& entities = Change();
  const auto existing = std::ranges::find(entities, entity->eid, &EntityData::eid);
  if (existing == entities.end()) {
    entities.push_back(entity);
  } else {
    *existing = entity;
  }
}

void EntityList::Remove(std::string_view eid) {
  Entities& entities = Change();
  const auto existing = std::ranges::find(entities, eid, &EntityData::eid);
  if (existing != entities.end()) entities.erase(existing);
}

// Copies the list if a loop is using it. The loop then continues with the old list.
EntityList::Entities& EntityList::Change() {
  // The count also exceeds one when an EntityList was copied, because copies share the vector
  // until one of them changes. The new vector still points to the same entities.
  if (list_.use_count() > 1) list_ = std::make_shared<Entities>(*list_);
  return *list_;
}

void EntityLookup::Add(const std::shared_ptr<EntityData>& entity) {
  // emplace leaves the map alone if the id exists, so a duplicate throws before a list changes or
  // a listener is called.
  if (!entitiesByEID_.emplace(entity->eid, entity).second) throw DuplicateEntityException(entity->eid);
  Put(entitiesByUID_, entity->uid, entity);
  Put(entitiesByAID_, entity->aid, entity);
  engine::NotifyAll("EntityLookup.onChanged", onChanged);
}

void EntityLookup::Update(const std::shared_ptr<EntityData>& entity, const EntityData* existingEntity) {
  // Put below only touches the new owner's list, so the entity must be taken out of the old one
  // here. If uid changes from 1 to 2, it leaves list 1 and is appended to list 2.
  if (existingEntity && existingEntity->uid != entity->uid) Remove(entitiesByUID_, existingEntity->uid, entity->eid);
  if (existingEntity && existingEntity->aid != entity->aid) Remove(entitiesByAID_, existingEntity->aid, entity->eid);
  // This may destroy the record behind `existingEntity`, so it must not be read from here on.
  entitiesByEID_.insert_or_assign(entity->eid, entity);
  Put(entitiesByUID_, entity->uid, entity);
  Put(entitiesByAID_, entity->aid, entity);
  engine::NotifyAll("EntityLookup.onChanged", onChanged);
}

// The lists are chosen by the uid and aid of the entity passed in, so these must be the ones it is
// listed under. Listeners are notified even if the id is unknown.
void EntityLookup::Remove(const EntityData& entity) {
  const std::string eid = entity.eid;  // a copy, because the entity may be destroyed below
  Remove(entitiesByUID_, entity.uid, eid);
  Remove(entitiesByAID_, entity.aid, eid);
  // Erased last, because the map keeps the stored record alive while its uid and aid are read
  // above.
  entitiesByEID_.erase(eid);
  engine::NotifyAll("EntityLookup.onChanged", onChanged);
}

void EntityLookup::Put(Lists& lists, std::int64_t id, const std::shared_ptr<EntityData>& entity) {
  // A list that nobody has requested is skipped; its first request will find the entity by
  // scanning the id map.
  if (auto* list = engine::FindByKey(lists, id)) list->Put(entity);
}

void EntityLookup::Remove(Lists& lists, std::int64_t id, std::string_view eid) {
  if (auto* list = engine::FindByKey(lists, id)) list->Remove(eid);
}

std::shared_ptr<EntityData> EntityLookup::Get(std::string_view entityId) const {
  return engine::FindByKey(entitiesByEID_, entityId);
}

// The returned reference stays valid when more lists are added, because unordered_map does not
// move its elements and lists are not erased. A new list starts in the map's unspecified order;
// later entities are appended.
const EntityList& EntityLookup::FindOrCreateList(Lists& lists, std::int64_t EntityData::*owner, std::int64_t id) const {
  const auto [list, isNew] = lists.try_emplace(id);
  if (isNew) {
    for (const auto& [eid, entity] : entitiesByEID_) {
      if ((*entity).*owner == id) list->second.Add(entity);
    }
  }
  return list->second;
}

const EntityList& EntityLookup::GetByUID(std::int64_t uid) const {
  return FindOrCreateList(entitiesByUID_, &EntityData::uid, uid);
}

const EntityList& EntityLookup::GetByAID(std::int64_t aid) const {
  static const EntityList none;
  // No list is ever created for 0, so entities without an alliance are not collected in one.
  if (aid == 0) return none;
  const EntityList& list = FindOrCreateList(entitiesByAID_, &EntityData::aid, aid);
  // An entity that left the alliance may have been changed in place, without an Update.
  for (const std::shared_ptr<EntityData>& entity : list) {
    // Removing inside the loop works because the loop holds the old vector: the first removal
    // copies it, and later ones edit the copy.
    if (entity->aid != aid) entitiesByAID_.at(aid).Remove(entity->eid);
  }
  return list;
}

EntityList EntityLookup::GetByType(std::int64_t uid, EntityType entityType) const {
  EntityList list;
  for (const std::shared_ptr<EntityData>& entity : GetByUID(uid)) {
    // The uid is compared again because a record changed in place can still be in its former
    // owner's list.
    if (entity->uid == uid && entity->type == entityType) list.Add(entity);
  }
  return list;
}

std::shared_ptr<EntityData> EntityLookup::GetByCommanderID(std::int64_t uid, std::string_view commanderId) const {
  return GetByUID(uid).Find(
      [&](const EntityData& entity) { return entity.uid == uid && entity.configId == commanderId; });
}

std::shared_ptr<EntityData> EntityLookup::GetByArmyID(std::string_view armyId) const {
  // An entity's armyId is empty by default, so an empty id would match an unrelated entity.
  if (armyId.empty()) return nullptr;
  for (const std::shared_ptr<EntityData>& entity : *this) {
    if (entity->armyId == armyId) return entity;
  }
  return nullptr;
}

void ObjectLookup::Add(std::shared_ptr<ObjectData> object) {
  if (Contains(object->oid)) throw std::invalid_argument(fmt::format("objectid={} already exists", object->oid));
  Update(std::move(object));
}

void ObjectLookup::Update(std::shared_ptr<ObjectData> object) {
  // Creates an empty slot for a new id, so the assignment below serves both to insert and to
  // replace.
  std::shared_ptr<ObjectData>& storedObject = objectsByOID_[object->oid];
  storedObject = std::move(object);
  engine::NotifyAll("ObjectLookup.onChanged", onChanged);
}

void ObjectLookup::Remove(const ObjectData& object) {
  objectsByOID_.erase(std::string(object.oid));  // a copy, because the record may be destroyed
  engine::NotifyAll("ObjectLookup.onChanged", onChanged);
}

std::shared_ptr<ObjectData> ObjectLookup::Get(std::string_view objectId) const {
  return engine::FindByKey(objectsByOID_, objectId);
}

}  // namespace WorldShared
