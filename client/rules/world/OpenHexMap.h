#pragma once

#include <cstdint>

#include "client/rules/data/HexPos.h"
#include "client/rules/world/HexGrid.h"
#include "client/rules/world/HexType.h"
#include "engine/core/Callback.h"

namespace WorldShared {

// The number of obstacles in every cell. Neighbors outside the map are ignored.
class OpenHexMap {
 public:
  static constexpr int kMaxBlockerCount = 255;

  OpenHexMap(std::int32_t width, std::int32_t height) : map_(width, height) {}

  engine::Action<HexPos> OnChanged;  // called for each cell that changes

  void Set(HexPos pos) { Increment(pos, 1); }  // army: blocks only the cell
  void Unset(HexPos pos) { Increment(pos, -1); }
  void SetSmallRadius(HexPos pos) { IncrementArea(pos, 1, 1); }  // base: blocks the cell and its neighbors
  void UnsetSmallRadius(HexPos pos) { IncrementArea(pos, 1, -1); }
  void SetLargeRadius(HexPos pos) { IncrementArea(pos, 2, 1); }  // large object: blocks all cells within two steps
  void UnsetLargeRadius(HexPos pos) { IncrementArea(pos, 2, -1); }
  void SetOccupiedByTerrain(HexPos pos, eBiome terrainType);

  bool IsOpen(HexPos pos) const { return map_.At(pos.q, pos.r) == 0; }
  bool IsValid(HexPos pos) const { return map_.Contains(pos.q, pos.r); }

 private:
  void Increment(HexPos pos, int inc);
  void IncrementArea(HexPos pos, int radius, int inc);

  HexGrid<std::uint8_t> map_;
};

}  // namespace WorldShared
