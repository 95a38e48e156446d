#include "client/rules/world/EntityMap.h"

#include <algorithm>

#include "engine/core/Find.h"
#include "engine/core/NotifyAll.h"

namespace WorldShared {

void EntityMap::Update(const std::shared_ptr<EntityData>& entity) {
  const HexPos target = entity->pos.next;
  const auto found = filed_.find(entity->eid);
  if (found != filed_.end() && found->second.pos == target) {
    Cell& cell = *cells_->Find(target);
    *Place(cell, found->second) = entity;
  } else {
    cells_->Make(target).push_back(entity);
    if (found == filed_.end()) {
      filed_.emplace(entity->eid, Filed{target, entity.get()});
      return;
    }
    TakeOut(found->second);
  }
  found->second = {target, entity.get()};
}

void EntityMap::Remove(const EntityData& entity) {
  if (TryToRemoveFrom(entity.pos.next, entity)) return;
  throw std::runtime_error(fmt::format("couldn't remove {} from {}", entity.eid, entity.pos.next.ToString()));
}

bool EntityMap::TryToRemoveFrom(HexPos pos, const EntityData& entity) {
  const auto found = filed_.find(entity.eid);
  if (found == filed_.end() || found->second.pos != pos) return false;
  const Filed filed = found->second;
  filed_.erase(found);
  TakeOut(filed);  // may destroy `entity`
  return true;
}

void EntityMap::TakeOut(const Filed& filed) {
  Cell& cell = *cells_->Find(filed.pos);
  cell.erase(Place(cell, filed));
  if (cell.empty()) cells_->Drop(filed.pos);
}

EntityMap::Cell::iterator EntityMap::Place(Cell& cell, const Filed& filed) {
  return std::ranges::find_if(cell, [&](const auto& entity) { return entity.get() == filed.record; });
}

HexPos EntityMap::GetCachedPos(const EntityData& entity) const {
  const Filed* filed = engine::FindByKey(filed_, entity.eid);
  return filed ? filed->pos : HexPos::Invalid;
}

void ObjectMap::Add(std::shared_ptr<ObjectData> object) {
  const HexPos pos = object->pos;
  Cell& cell = cells_->Make(pos);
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
  if (!cell || (*cell)->oid != object.oid) {
    throw std::runtime_error(fmt::format("Wrong object at: {}", pos.ToString()));
  }
  cells_->Drop(pos);
  engine::NotifyAll("ObjectMap.OnObjectRemoved", OnObjectRemoved, pos);
}

std::shared_ptr<ObjectData> ObjectMap::Get(HexPos pos) const {
  const Cell* const cell = cells_->Find(pos);
  return cell ? *cell : nullptr;
}

}  // namespace WorldShared
