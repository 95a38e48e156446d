#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <iterator>
#include <memory>
#include <ranges>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "client/rules/world/ObjectData.h"
#include "engine/core/Callback.h"
#include "engine/core/Find.h"

namespace WorldShared {

struct EntityNotFoundException : std::runtime_error {
  explicit EntityNotFoundException(std::string_view entityId);
};
struct ObjectNotFoundException : std::runtime_error {
  explicit ObjectNotFoundException(std::string_view objectId);
};
struct DuplicateEntityException : std::runtime_error {
  explicit DuplicateEntityException(std::string_view entityId);
};

// Allows string_view lookups in maps with string keys.
struct IdHash : std::hash<std::string_view> {
  using is_transparent = void;
};
template <class Value>
using ById = std::unordered_map<std::string, Value, IdHash, std::equal_to<>>;

// Entities in insertion order. Changes to the list do not affect loops that are already running: they continue with the
// old list.
class EntityList {
 public:
  using Entities = std::vector<std::shared_ptr<EntityData>>;
  using Predicate = std::function<bool(EntityData&)>;

  class EntityListEnumerator {
   public:
    using iterator_concept = std::input_iterator_tag;
    using value_type = std::shared_ptr<EntityData>;
    using difference_type = std::ptrdiff_t;

    EntityListEnumerator() = default;
    explicit EntityListEnumerator(std::shared_ptr<const Entities> list)
        : list_(std::move(list)), next_(list_->begin()) {}
    const std::shared_ptr<EntityData>& operator*() const { return *next_; }
    EntityListEnumerator& operator++() {
      ++next_;
      return *this;
    }
    void operator++(int) { ++next_; }
    bool operator==(std::default_sentinel_t) const { return next_ == list_->end(); }

   private:
    std::shared_ptr<const Entities> list_;
    Entities::const_iterator next_;
  };
  EntityListEnumerator begin() const { return EntityListEnumerator(list_); }
  std::default_sentinel_t end() const { return {}; }

  std::size_t size() const { return list_->size(); }
  bool empty() const { return list_->empty(); }
  const std::shared_ptr<EntityData>& operator[](std::size_t index) const { return list_->at(index); }
  int IndexOf(const std::shared_ptr<EntityData>& entity) const { return engine::IndexOf(*list_, entity); }  // or -1
  int FindIndex(const Predicate& predicate) const;                     // index of the first match, or -1
  std::shared_ptr<EntityData> Find(const Predicate& predicate) const;  // the first match, or null
  EntityList FindAll(const Predicate& predicate) const;

  void Set(std::size_t index, std::shared_ptr<EntityData> entity) { Change().at(index) = std::move(entity); }
  void Add(std::shared_ptr<EntityData> entity) { Change().push_back(std::move(entity)); }
  void Put(const std::shared_ptr<EntityData>& entity);  // replaces the entity with the same id, or appends it
  void Remove(std::string_view eid);

 private:
  Entities& Change();

  std::shared_ptr<Entities> list_ = std::make_shared<Entities>();
};

// The entities of a continent by id, owner and alliance. Lists of owners and alliances are created when first
// requested, and kept up to date from then on.
class EntityLookup {
 public:
  engine::Action<> onChanged;

  void Add(const std::shared_ptr<EntityData>& entity);  // throws DuplicateEntityException
  // Stores a new record of an entity. `existingEntity` is the entity's current record; null for a new entity.
  void Update(const std::shared_ptr<EntityData>& entity, const EntityData* existingEntity);
  void Remove(const EntityData& entity);

  bool Contains(std::string_view entityId) const { return entitiesByEID_.contains(entityId); }
  std::shared_ptr<EntityData> Get(std::string_view entityId) const;  // null if there is none
  const EntityList& GetByUID(std::int64_t uid) const;
  const EntityList& GetByAID(std::int64_t aid) const;  // empty for 0, which is no alliance
  EntityList GetByType(std::int64_t uid, EntityType entityType) const;
  std::shared_ptr<EntityData> GetByCommanderID(std::int64_t uid, std::string_view commanderId) const;
  std::shared_ptr<EntityData> GetByArmyID(std::string_view armyId) const;

  auto begin() const { return std::views::values(entitiesByEID_).begin(); }
  auto end() const { return std::views::values(entitiesByEID_).end(); }
  std::size_t size() const { return entitiesByEID_.size(); }

 private:
  using Owner = std::int64_t EntityData::*;
  using Lists = std::unordered_map<std::int64_t, EntityList>;
  const EntityList& FindOrCreateList(Lists& lists, Owner owner, std::int64_t id) const;
  static void Put(Lists& lists, std::int64_t id, const std::shared_ptr<EntityData>& entity);
  static void Remove(Lists& lists, std::int64_t id, std::string_view eid);

  ById<std::shared_ptr<EntityData>> entitiesByEID_;
  mutable Lists entitiesByUID_;
  mutable Lists entitiesByAID_;
};

class ObjectLookup {
 public:
  engine::Action<> onChanged;

  void Add(std::shared_ptr<ObjectData> object);     // throws if its id already exists
  void Update(std::shared_ptr<ObjectData> object);  // replaces the object with the same id, if any
  void Remove(const ObjectData& object);

  bool Contains(std::string_view objectId) const { return objectsByOID_.contains(objectId); }
  std::shared_ptr<ObjectData> Get(std::string_view objectId) const;  // null if there is none

  auto begin() const { return std::views::values(objectsByOID_).begin(); }
  auto end() const { return std::views::values(objectsByOID_).end(); }
  std::size_t size() const { return objectsByOID_.size(); }

 private:
  ById<std::shared_ptr<ObjectData>> objectsByOID_;
};

}  // namespace WorldShared
