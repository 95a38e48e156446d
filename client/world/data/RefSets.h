#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <ranges>
#include <string>
#include <string_view>
#include <unordered_set>
#include <vector>

#include "client/rules/world/EntityLookup.h"
#include "engine/core/Callback.h"

// Keeps track of the sectors that list an entity. An entity that marches along a border is in several.
class EntityRefSet {
 public:
  engine::Action<> onChanged;

  void AddRef(std::int32_t sectorIndex, std::string_view entityId);
  bool RemoveRef(std::int32_t sectorIndex, std::string_view entityId);  // true if that was the last sector to list it

  bool Contains(std::string_view entityId) const { return entitiySectorRefs.contains(entityId); }
  auto IDs() const { return std::views::keys(entitiySectorRefs); }
  std::size_t size() const { return entitiySectorRefs.size(); }

 private:
  WorldShared::ById<std::vector<std::int32_t>> entitiySectorRefs;
};

// The objects that sectors list. Each is in only one sector.
class ObjectRefSet {
 public:
  engine::Action<> onChanged;

  void AddRef(std::string_view objectId);
  void RemoveRef(std::string_view objectId);

  bool Contains(std::string_view objectId) const { return objectIdSet.contains(objectId); }
  const auto& IDs() const { return objectIdSet; }
  std::size_t size() const { return objectIdSet.size(); }

 private:
  std::unordered_set<std::string, WorldShared::IdHash, std::equal_to<>> objectIdSet;
};
