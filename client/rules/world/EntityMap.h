#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <stdexcept>
#include <unordered_map>
#include <utility>
#include <vector>

#include "client/rules/world/EntityLookup.h"
#include "client/rules/world/HexGrid.h"
#include "engine/core/Callback.h"

namespace WorldShared {

// Stores what is on the hexes of a map. Derived classes have a slot for each hex of the continent, or only for occupied
// hexes.
template <class Cell>
class HexCells {
 public:
  virtual ~HexCells() = default;
  virtual Cell* Find(HexPos pos) = 0;       // null if the hex is empty
  virtual Cell& FindOrAdd(HexPos pos) = 0;  // creates the cell if necessary; may throw outside the continent
  virtual void Remove(HexPos pos) = 0;
};

template <class Cell>
class ArrayCells : public HexCells<Cell> {
 public:
  ArrayCells(std::int32_t width, std::int32_t height) : cells_(width, height) {}
  Cell* Find(HexPos pos) override { return cells_.Contains(pos.q, pos.r) ? cells_.At(pos.q, pos.r).get() : nullptr; }
  Cell& FindOrAdd(HexPos pos) override {
    if (!cells_.Contains(pos.q, pos.r)) throw std::runtime_error(pos.ToString() + " is not on the continent");
    std::unique_ptr<Cell>& cell = cells_.At(pos.q, pos.r);
    if (!cell) cell = std::make_unique<Cell>();
    return *cell;
  }
  void Remove(HexPos pos) override { cells_.At(pos.q, pos.r).reset(); }

 private:
  HexGrid<std::unique_ptr<Cell>> cells_;
};

template <class Cell>
class DictionaryCells : public HexCells<Cell> {
 public:
  Cell* Find(HexPos pos) override {
    const auto found = cells_.find(pos);
    return found == cells_.end() ? nullptr : &found->second;
  }
  Cell& FindOrAdd(HexPos pos) override { return cells_[pos]; }
  void Remove(HexPos pos) override { cells_.erase(pos); }

 private:
  std::unordered_map<HexPos, Cell> cells_;
};

// The entities of each hex, in the order in which they were added to it. An entity is stored at the `pos.next` that it
// had at its last Update. Invalid calls throw std::runtime_error and change nothing.
class EntityMap {
 public:
  using Cell = std::vector<std::shared_ptr<EntityData>>;

  explicit EntityMap(std::unique_ptr<HexCells<Cell>> cells) : cells_(std::move(cells)) {}
  virtual ~EntityMap() = default;

  void Update(const std::shared_ptr<EntityData>& entity);  // adds or moves the entity, or replaces its record
  void Remove(const EntityData& entity);                   // throws unless it is stored at its current `pos.next`
  bool TryToRemoveFrom(HexPos pos, const EntityData& entity);

  std::span<const std::shared_ptr<EntityData>> Get(HexPos pos) const {
    const Cell* cell = cells_->Find(pos);
    return cell ? std::span(*cell) : std::span<const std::shared_ptr<EntityData>>();
  }
  HexPos GetCachedPos(const EntityData& entity) const;  // hex where it is stored, or HexPos::Invalid

 private:
  struct Entry {
    HexPos pos;
    const EntityData* record;
  };
  void RemoveFromCell(const Entry& entry);
  static Cell::iterator FindInCell(Cell& cell, const Entry& entry);

  std::unique_ptr<HexCells<Cell>> cells_;
  ById<Entry> entries_;
};

class ArrayEntityMap : public EntityMap {
 public:
  ArrayEntityMap(std::int32_t width, std::int32_t height)
      : EntityMap(std::make_unique<ArrayCells<Cell>>(width, height)) {}
};
class DictionaryEntityMap : public EntityMap {
 public:
  DictionaryEntityMap() : EntityMap(std::make_unique<DictionaryCells<Cell>>()) {}
};

// The objects by hex, at most one on each. Invalid calls throw std::runtime_error and change nothing.
class ObjectMap {
 public:
  using Cell = std::shared_ptr<ObjectData>;

  explicit ObjectMap(std::unique_ptr<HexCells<Cell>> cells) : cells_(std::move(cells)) {}
  virtual ~ObjectMap() = default;

  engine::Action<HexPos> OnObjectAdded;
  engine::Action<HexPos> OnObjectRemoved;

  void Add(std::shared_ptr<ObjectData> object);
  void Remove(const ObjectData& object);
  std::shared_ptr<ObjectData> Get(HexPos pos) const;  // null if there is none

 private:
  std::unique_ptr<HexCells<Cell>> cells_;
};

class ArrayObjectMap : public ObjectMap {
 public:
  ArrayObjectMap(std::int32_t width, std::int32_t height)
      : ObjectMap(std::make_unique<ArrayCells<Cell>>(width, height)) {}
};
class DictionaryObjectMap : public ObjectMap {
 public:
  DictionaryObjectMap() : ObjectMap(std::make_unique<DictionaryCells<Cell>>()) {}
};

}  // namespace WorldShared
