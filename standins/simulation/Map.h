#pragma once

#include <cstdint>
#include <filesystem>
#include <limits>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <tuple>
#include <vector>

#include "client/core/simulation/FrameRecord.h"

namespace Simulation {

struct Point {
  std::int32_t x = 0, z = 0;  // in 1/65536
  bool operator==(const Point&) const = default;
};
std::int64_t SquareOf(std::int64_t value);
std::int64_t DistanceSquared(Point a, Point b);
std::int64_t Root(std::int64_t square);  // rounded down

// The ground of a battle: where one can walk, and the ways around what stands there. All but the buildings on it comes
// from its file, and ways are found anew when needed, so that none of it belongs to the state of a battle.
class Map {
 public:
  struct Object {
    int player = 0;
    std::string entity;
    Point place;
  };

  static constexpr int kLongestEdge = 256;  // in cells

  Map();                                                                                      // bare ground
  static std::optional<Map> Read(const std::filesystem::path& rules, std::string_view name);  // none: the log says why
  // With these cells, of which there are `width` in a row. None where that cannot be.
  static std::optional<Map> Of(int width, int height, Point offset, std::int32_t precision,
                               std::vector<std::int32_t> cells);

  int Width() const { return width_; }
  int Height() const { return height_; }
  Point Offset() const { return offset_; }
  std::int32_t Precision() const { return precision_; }
  std::vector<std::int32_t> Cells() const;  // with the buildings on it
  const std::vector<Object>& Objects() const { return objects_; }

  std::uint64_t Layout() const { return layout_; }  // the same number whenever the same buildings stand there
  void ClearBuildings();
  void AddBuilding(Point middle, std::int32_t radius) { Build(middle, radius, 1); }
  void RemoveBuilding(Point middle, std::int32_t radius) { Build(middle, radius, -1); }

  bool IsInside(Point point) const { return CellAt(point) >= 0; }
  bool CanStand(Point point, bool isAir) const;  // where a unit may walk, or fly
  Point Clamp(Point point) const;                // the nearest one inside
  // The nearest place to stand on that is at most `reach` away and lies between `lowestX` and `highestX`.
  // None where there is none.
  std::optional<Point> NearestPlace(Point point, bool isAir, std::int32_t reach,
                                    std::int32_t lowestX = std::numeric_limits<std::int32_t>::min(),
                                    std::int32_t highestX = std::numeric_limits<std::int32_t>::max()) const;
  // Where one who walks from `from` goes first, to come to something of that radius.
  Point NextOnWay(Point from, Point to, std::int32_t radius);
  // All of the way, with both ends: from cell to cell, or as somebody walks who turns where he has to. Empty: there is
  // none.
  std::vector<Point> Way(Point from, Point to, bool isSmooth);
  std::vector<int> Neighbors(int cell) const;  // where one who stands there may go next

 private:
  using Distances = std::vector<std::uint16_t>;  // by cell, in fifths of one
  static constexpr std::uint16_t kUnreachable = 0xffff;

  int CellAt(Point point) const;  // -1: outside
  Point MiddleOf(int cell) const;
  bool IsGround(int cell) const;
  void Build(Point middle, std::int32_t radius, int change);
  bool IsFree(int cell, Point to, std::int64_t reachSquared) const;
  bool IsStraight(Point from, Point to, Point goal, std::int64_t reachSquared) const;
  const Distances& DistancesTo(Point to, std::int32_t radius);
  const Distances& DistancesToAbout(Point to, std::int32_t radius);
  int NextCell(const Distances& distances, int cell) const;

  int width_ = 0, height_ = 0;
  Point offset_;  // of the middle of the first cell
  std::int32_t precision_ = 1 << 16;
  std::vector<std::int32_t> flags_;      // bits of ePathFlags
  std::vector<std::uint8_t> buildings_;  // how many stand on each cell
  std::vector<Object> objects_;
  // By the buildings that stand there, the cell that they lead to, and the radius of what stands on it. A copy finds its
  // own.
  struct Ways : std::map<std::tuple<std::uint64_t, int, std::int32_t>, Distances> {
    Ways() = default;
    Ways(const Ways&) : map() {}
    Ways& operator=(const Ways&) { return clear(), *this; }
  };
  Ways ways_;
  std::uint64_t layout_ = 0;
};

}  // namespace Simulation
