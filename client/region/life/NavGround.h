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
  struct Way {
    std::vector<engine::Vector3> points;  // where it bends, then its end
    bool isWhole = false;                 // false: it ends as near as one can come
  };

  NavGround(RegionPos origin, RegionPos size, std::span<const engine::Rect> taken);  // in cells
  // As it stands now: the same one until a cell is taken or left. With a margin, for who is wide, it keeps so many
  // cells off all that stands there.
  static std::shared_ptr<const NavGround> Town(int margin = 0);

  bool IsFree(const engine::Vector3& at) const { return AreaOf(CellAt(at)) != kTaken; }
  // The same without the cells that are so near to one of these places; one cell may stay free.
  NavGround Without(std::span<const engine::Vector3> places, float room,
                    const std::optional<engine::Vector3>& but = {}) const;
  // The middle of the nearest free cell, or that very place; of several the one in the south, where doors are. Never in
  // a yard without a way to the rest of the land.
  std::optional<engine::Vector3> Nearest(const engine::Vector3& to, float within) const;
  // Around corners, not through them. What stands on a building ends before its door.
  Way FindWay(const engine::Vector3& from, const engine::Vector3& to) const;
  bool IsClear(const engine::Vector3& from, const engine::Vector3& to) const;  // all that lies straight between them

  bool operator==(const NavGround& other) const = default;

 private:
  using Area = std::int16_t;  // free cells of one number are joined
  static constexpr Area kTaken = 0, kAny = -1;
  static constexpr int kNowhere = -1;

  int CellAt(const engine::Vector3& at) const;
  Area AreaOf(int cell) const { return cell == kNowhere ? kTaken : areas_[static_cast<std::size_t>(cell)]; }
  bool IsFree(int x, int y) const {
    return x >= 0 && y >= 0 && x < size_.px && y < size_.py && AreaOf(y * size_.px + x) != kTaken;
  }
  engine::Vector3 Middle(int cell) const;
  int NearestCell(const engine::Vector3& to, Area area) const;
  template <class Do>
  void ForEachStep(int cell, const Do& each) const;
  void JoinAll();
  int Join(int from, Area area);  // how many cells that are
  std::vector<int> FindCells(int from, int to) const;

  RegionPos origin_, size_;
  std::vector<Area> areas_;  // row by row
  Area largest_ = kTaken;
};
