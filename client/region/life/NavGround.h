#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "client/rules/data/RegionPos.h"
#include "engine/core/Math.h"

// The walkable ground of the home base: the cells that nothing covers. It is immutable; when the town changes, there is
// a new one. For the main thread only.
class NavGround {
 public:
  struct Circle {
    engine::Vector3 center;
    float radius = 0;
  };
  struct Path {
    std::vector<engine::Vector3> points;  // corners, then the end
    bool isComplete = false;  // false: the destination is unreachable, and the path ends as near as possible
    float cost = 0;           // length of the path, in which grass counts several times for trucks
  };

  // Positions and sizes are in grid cells. `subdivisions` splits each cell along both axes, for a finer ground.
  NavGround(RegionPos origin, RegionPos size, std::span<const engine::Rect> blocked, int subdivisions = 1);
  // Returns the current ground: the same object until a cell is occupied or freed. The ground for trucks keeps a
  // distance from all obstacles, larger where trucks stop than where they pass, and prefers paths to grass.
  static std::shared_ptr<const NavGround> Current(bool forTrucks = false);

  bool IsFree(const engine::Vector3& position) const { return AreaOf(CellAt(position)) != kBlocked; }
  bool CanStop(const engine::Vector3& position) const { return CanStop(CellAt(position)); }
  // Returns a copy in which the cells within these circles are blocked, except for the cell at `freePosition`.
  NavGround WithBlocked(std::span<const Circle> blocked, const std::optional<engine::Vector3>& freePosition = {}) const;
  // Returns `to` if one can stop there, otherwise the center of the nearest free cell; nothing if that is farther away
  // than `maxDistance`. Of equally near cells, chooses the southern one, because doors are in the south. Trucks go a
  // little farther to stop on a path. Enclosed areas are ignored.
  std::optional<engine::Vector3> FindNearestStop(const engine::Vector3& to, float maxDistance) const;
  // Returns a path that leads around corners, not through them. A path into a building ends at its door.
  Path FindPath(const engine::Vector3& from, const engine::Vector3& to) const;
  // Returns true if the straight line is free and no cell on it costs more than `maxCost`.
  bool IsClear(const engine::Vector3& from, const engine::Vector3& to, int maxCost = 255) const;

  bool operator==(const NavGround& other) const = default;

 private:
  using Area = std::int16_t;  // free cells with the same number are connected
  static constexpr Area kBlocked = 0, kAnyArea = -1;
  static constexpr int kNowhere = -1;
  struct Surface {
    std::uint8_t cost = 1;  // factor for the cost of a step onto the cell
    bool isNarrow = false;  // one can pass, but not stop
    bool operator==(const Surface& other) const = default;
  };

  static NavGround CreateForTrucks(RegionPos origin, RegionPos size, std::vector<engine::Rect> blocked);
  int CellAt(const engine::Vector3& position) const;
  Area AreaOf(int cell) const { return cell == kNowhere ? kBlocked : areas_[cell]; }
  bool IsFree(int x, int y) const {
    return x >= 0 && y >= 0 && x < size_.px && y < size_.py && AreaOf(y * size_.px + x) != kBlocked;
  }
  const Surface& SurfaceOf(int cell) const { return surfaces_[cell]; }
  bool CanStop(int cell) const { return AreaOf(cell) != kBlocked && !SurfaceOf(cell).isNarrow; }
  engine::Vector3 CenterOf(int cell) const;
  int NearestCell(const engine::Vector3& to, Area area) const;
  template <class Visit>
  void ForEachCell(const engine::Rect& rect, const Visit& visit) const;
  template <class Visit>
  void ForEachStep(int cell, const Visit& visit) const;
  void FindAreas();
  int FillArea(int from, Area area);  // marks all cells connected to `from`, and returns their number
  std::vector<int> FindCells(int from, int to) const;

  int subdivisions_;
  float width_;  // width of a cell, in world units
  RegionPos origin_, size_;
  std::vector<Area> areas_;  // row by row
  std::vector<Surface> surfaces_;
  Area largest_ = kBlocked;
};
