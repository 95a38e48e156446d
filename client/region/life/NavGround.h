#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "client/rules/data/RegionPos.h"
#include "engine/core/Math.h"

// Where people can walk in the home base: the cells of its land that nothing covers. A ground never changes; when
// something in the town does, there is another one. Main thread.
class NavGround {
 public:
  struct Round {
    engine::Vector3 middle;
    float radius = 0;
  };
  struct Way {
    std::vector<engine::Vector3> points;  // where it bends, then its end
    bool isWhole = false;                 // false: it ends as near as one can come
    float cost = 0;                       // its length, in which grass counts several times for trucks
  };

  // In cells of the land. Each can be split along both sides, for who needs to know it better.
  NavGround(RegionPos origin, RegionPos size, std::span<const engine::Rect> taken, int parts = 1);
  // As it stands now: the same one until a cell is taken or left. For trucks it keeps off all that stands there,
  // farther where they stop than where they pass, and the ways that people made are the easiest to drive on.
  static std::shared_ptr<const NavGround> Town(bool forTrucks = false);

  bool IsFree(const engine::Vector3& at) const { return AreaOf(CellAt(at)) != kTaken; }
  bool CanStop(const engine::Vector3& at) const { return CanStop(CellAt(at)); }
  // The same without the cells that lie in one of these; one cell may stay free.
  NavGround Without(std::span<const Round> taken, const std::optional<engine::Vector3>& but = {}) const;
  // The middle of the nearest free cell to stop on, or that very place; of several the one in the south, where doors
  // are. Trucks go a little farther to stop on a way. Never in a yard without a way to the rest of the land.
  std::optional<engine::Vector3> Nearest(const engine::Vector3& to, float within) const;
  // Around corners, not through them. What stands on a building ends before its door.
  Way FindWay(const engine::Vector3& from, const engine::Vector3& to) const;
  // All that lies straight between them, and no step there costs more.
  bool IsClear(const engine::Vector3& from, const engine::Vector3& to, int mostCost = 255) const;

  bool operator==(const NavGround& other) const = default;

 private:
  using Area = std::int16_t;  // free cells of one number are joined
  static constexpr Area kTaken = 0, kAny = -1;
  static constexpr int kNowhere = -1;
  struct Surface {
    std::uint8_t cost = 1;  // of a step
    bool isNarrow = false;  // one can pass, but not stop
    bool operator==(const Surface& other) const = default;
  };

  static NavGround ForTrucks(RegionPos origin, RegionPos size, std::vector<engine::Rect> taken);
  int CellAt(const engine::Vector3& at) const;
  Area AreaOf(int cell) const { return cell == kNowhere ? kTaken : areas_[static_cast<std::size_t>(cell)]; }
  bool IsFree(int x, int y) const {
    return x >= 0 && y >= 0 && x < size_.px && y < size_.py && AreaOf(y * size_.px + x) != kTaken;
  }
  const Surface& SurfaceOf(int cell) const { return surfaces_[static_cast<std::size_t>(cell)]; }
  bool CanStop(int cell) const { return AreaOf(cell) != kTaken && !SurfaceOf(cell).isNarrow; }
  engine::Vector3 Middle(int cell) const;
  int NearestCell(const engine::Vector3& to, Area area) const;
  template <class Do>
  void ForEachCell(const engine::Rect& land, const Do& each) const;
  template <class Do>
  void ForEachStep(int cell, const Do& each) const;
  void JoinAll();
  int Join(int from, Area area);  // how many cells that are
  std::vector<int> FindCells(int from, int to) const;

  int parts_;
  float width_;  // of a cell, in units of the world
  RegionPos origin_, size_;
  std::vector<Area> areas_;  // row by row
  std::vector<Surface> surfaces_;
  Area largest_ = kTaken;
};
