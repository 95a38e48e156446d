#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "client/rules/world/ObjectData.h"

namespace WorldShared {

// The position of a sector, one of the blocks in which a continent is sent.
struct SectorPos {
  std::int32_t x = 0;
  std::int32_t y = 0;

  static const SectorPos Invalid;  // (-1, -1)

  bool operator==(const SectorPos&) const = default;
  SectorPos operator+(SectorPos other) const { return {x + other.x, y + other.y}; }
  std::int32_t GetHashCode() const { return static_cast<std::int32_t>(static_cast<std::uint32_t>(y) * 46339u) ^ x; }
  std::string ToString() const { return fmt::format("({},{})", x, y); }

  static void describe(auto& type) { Fields<&SectorPos::x, &SectorPos::y>(type); }
};
inline constexpr SectorPos SectorPos::Invalid{-1, -1};

struct SectorData {
  SectorPos pos;
  std::int64_t ts = 0;                          // of two records of a sector, the one with the greater `ts` is newer
  Table<std::shared_ptr<EntityData>> entities;  // by eid
  Table<std::shared_ptr<ObjectData>> objects;   // by oid

  SectorData() = default;
  explicit SectorData(SectorPos pos) : pos(pos) {}

  static void describe(auto& type) {
    Fields<&SectorData::pos, &SectorData::ts, &SectorData::entities, &SectorData::objects>(type);
  }
};

}  // namespace WorldShared

template <>
struct std::hash<WorldShared::SectorPos> {
  std::size_t operator()(WorldShared::SectorPos pos) const noexcept {
    return static_cast<std::size_t>(pos.GetHashCode());
  }
};
