#include "client/rules/world/EntityMap.h"

#include <algorithm>

#include "engine/core/TellAll.h"

namespace WorldShared {

void EntityMap::Update(const std::shared_ptr<EntityData>& entity) {
  const HexPos target = entity->pos.next;
  const auto filed = entityToHex_.find(entity->eid);
  if (filed == entityToHex_.end()) {
    cells_->Make(target).push_back(entity);
    entityToHex_.emplace(entity->eid, target);
  } else if (filed->second == target) {
    Replace(target, entity);
  } else {
    Cell& cell = cells_->Make(target);
    if (!TakeFrom(filed->second, entity->eid)) {
      if (cell.empty()) cells_->Drop(target);
      throw NotThere(filed->second, entity->eid);
    }
    cell.push_back(entity);
    filed->second = target;
  }
}

void EntityMap::Replace(HexPos pos, const std::shared_ptr<EntityData>& entity) {
  Cell* const cell = cells_->Find(pos);
  if (!cell) throw std::runtime_error(fmt::format("bad update: no entities at pos={}", pos.ToString()));
  const auto present = std::ranges::find(*cell, entity->eid, &EntityData::eid);
  if (present == cell->end()) {
    throw std::runtime_error(fmt::format("bad update: eid={} not found at pos={}", entity->eid, pos.ToString()));
  }
  *present = entity;
}

void EntityMap::Remove(const EntityData& entity) {
  const std::string eid = entity.eid;  // the record may go with its place
  const HexPos pos = entity.pos.next;
  if (!TakeFrom(pos, eid)) throw NotThere(pos, eid);
  entityToHex_.erase(eid);
}

bool EntityMap::TryToRemoveFrom(HexPos pos, const EntityData& entity) {
  const std::string eid = entity.eid;
  if (!TakeFrom(pos, eid)) return false;
  const auto filed = entityToHex_.find(eid);
  if (filed != entityToHex_.end() && filed->second == pos) entityToHex_.erase(filed);
  return true;
}

bool EntityMap::TakeFrom(HexPos pos, std::string_view eid) {
  Cell* const cell = cells_->Find(pos);
  if (!cell) return false;
  const auto present = std::ranges::find(*cell, eid, &EntityData::eid);
  if (present == cell->end()) return false;
  cell->erase(present);
  if (cell->empty()) cells_->Drop(pos);
  return true;
}

std::runtime_error EntityMap::NotThere(HexPos pos, std::string_view eid) {
  return std::runtime_error(fmt::format("couldn't remove {} from {}", eid, pos.ToString()));
}

HexPos EntityMap::GetCachedPos(const EntityData& entity) const {
  const auto filed = entityToHex_.find(entity.eid);
  return filed == entityToHex_.end() ? HexPos::Invalid : filed->second;
}

void ObjectMap::Add(std::shared_ptr<ObjectData> object) {
  const HexPos pos = object->pos;
  Cell& cell = cells_->Make(pos);
  if (cell) {
    throw std::runtime_error(fmt::format("Tried to placed second object={} at: {} existing={}", object->configId,
                                         pos.ToString(), cell->configId));
  }
  cell = std::move(object);
  engine::TellAll("a listener to the continent's objects", OnObjectAdded, pos);
}

void ObjectMap::Remove(const ObjectData& object) {
  const HexPos pos = object.pos;
  const Cell* const cell = cells_->Find(pos);
  if (!cell || (*cell)->oid != object.oid) {
    throw std::runtime_error(fmt::format("Wrong object at: {}", pos.ToString()));
  }
  cells_->Drop(pos);
  engine::TellAll("a listener to the continent's objects", OnObjectRemoved, pos);
}

std::shared_ptr<ObjectData> ObjectMap::Get(HexPos pos) const {
  const Cell* const cell = cells_->Find(pos);
  return cell ? *cell : nullptr;
}

}  // namespace WorldShared
