#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <string>

// The neighbors of a cell, clockwise.
enum class HexDir { NorthWest, NorthEast, East, SouthEast, SouthWest, West, Count, None };

// A cell of the world map: column and row in a grid of hexes with a corner at the top. Odd rows are shifted by half a
// cell along q.
struct HexPos {
  std::int32_t q = 0;
  std::int32_t r = 0;

  static const HexPos Invalid;  // no position: (-1, -1)

  bool operator==(const HexPos&) const = default;
  // Must not change, because it identifies cells in addresses and messages.
  std::int32_t GetHashCode() const { return static_cast<std::int32_t>(static_cast<std::uint32_t>(q) << 16) ^ r; }
  static HexPos CreateFromHashCode(std::int32_t hashCode) { return {hashCode >> 16, hashCode & 0xFFFF}; }
  std::string ToString() const;  // "(12,-3)"

  static void describe(auto& type) { Fields<&HexPos::q, &HexPos::r>(type); }
};

inline constexpr HexPos HexPos::Invalid{-1, -1};

template <>
struct std::hash<HexPos> {
  std::size_t operator()(HexPos pos) const noexcept {
    const auto both =
        static_cast<std::uint64_t>(static_cast<std::uint32_t>(pos.q)) << 32 | static_cast<std::uint32_t>(pos.r);
    return static_cast<std::size_t>((both ^ both >> 29) * 0x9E3779B97F4A7C15u >> 7);
  }
};
