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

namespace Simulation {

struct Point {
  std::int32_t x = 0, z = 0;  // in 1/65536 meter
  bool operator==(const Point&) const = default;
};
std::int64_t SquareOf(std::int64_t value);
std::int64_t DistanceSquared(Point a, Point b);
std::int64_t SquareRoot(std::int64_t square);  // rounded down

// The ground of a battle: where units can walk, and the paths around buildings. It is not part of the battle's state,
// because it can be recreated: the ground from a file, the buildings from the state's entities, and the paths when
// needed.
class Map {
 public:
  struct Object {
    int player = 0;
    std::string entity;
    Point position;
  };

  static constexpr int kMaxEdge = 256;  // in cells

  Map();  // bare ground
  // Reads a map of the rules. If that fails, logs why, and returns nothing.
  static std::optional<Map> Read(const std::filesystem::path& rules, std::string_view name);
  // Creates a map from cells, row by row. Empty if the arguments are invalid.
  static std::optional<Map> FromCells(int width, int height, Point offset, std::int32_t precision,
                                      std::vector<std::int32_t> cells);

  int Width() const { return width_; }
  int Height() const { return height_; }
  Point Offset() const { return offset_; }
  std::int32_t Precision() const { return precision_; }
  std::vector<std::int32_t> Cells() const;  // including buildings
  const std::vector<Object>& Objects() const { return objects_; }

  std::uint64_t LayoutHash() const { return layoutHash_; }  // a hash of all buildings and their positions
  void ClearBuildings();
  void AddBuilding(Point center, std::int32_t radius) { ChangeBuildingCounts(center, radius, 1); }
  void RemoveBuilding(Point center, std::int32_t radius) { ChangeBuildingCounts(center, radius, -1); }

  bool IsInside(Point point) const { return CellAt(point) >= 0; }
  bool CanStand(Point point, bool isAir) const;  // whether a unit can be there, on foot or in the air
  Point Clamp(Point point) const;                // the nearest point on the map
  // Returns the nearest free position that is at most `reach` away, and between `lowestX` and `highestX`. Empty if
  // there is none.
  std::optional<Point> NearestFreePosition(Point point, bool isAir, std::int32_t reach,
                                           std::int32_t lowestX = std::numeric_limits<std::int32_t>::min(),
                                           std::int32_t highestX = std::numeric_limits<std::int32_t>::max()) const;
  // Returns the point to which a unit should walk first, in a straight line, to reach a target with this radius.
  Point NextOnPath(Point from, Point to, std::int32_t radius);
  // Returns the whole path, including both ends: from cell to cell, or with `isSmooth` only the points where a unit
  // turns. Empty if there is no path.
  std::vector<Point> FindPath(Point from, Point to, bool isSmooth);
  std::vector<int> Neighbors(int cell) const;  // returns the cells that can be reached from `cell` in one step

 private:
  using Distances = std::vector<std::uint16_t>;  // indexed by cell; in fifths of a cell's width
  static constexpr std::uint16_t kUnreachable = 0xffff;

  int CellAt(Point point) const;  // -1: outside
  Point CenterOf(int cell) const;
  bool IsGround(int cell) const;
  void ChangeBuildingCounts(Point center, std::int32_t radius, int change);
  bool IsFree(int cell, Point to, std::int64_t reachSquared) const;
  bool IsStraight(Point from, Point to, Point goal, std::int64_t reachSquared) const;
  const Distances& DistancesTo(Point to, std::int32_t radius);
  const Distances& ApproximateDistancesTo(Point to, std::int32_t radius);
  int NextCell(const Distances& distances, int cell) const;

  int width_ = 0, height_ = 0;
  Point offset_;                         // center of the first cell
  std::int32_t precision_ = 1 << 16;     // width of a cell
  std::vector<std::int32_t> flags_;      // bits of ePathFlags
  std::vector<std::uint8_t> buildings_;  // how many stand on each cell
  std::vector<Object> objects_;
  // Cached distances, by the layout of the buildings, the destination's cell, and the target's radius. A copy of the
  // map starts with an empty cache.
  struct DistanceCache : std::map<std::tuple<std::uint64_t, int, std::int32_t>, Distances> {
    DistanceCache() = default;
    DistanceCache(const DistanceCache&) : map() {}
    DistanceCache& operator=(const DistanceCache&) {
      clear();
      return *this;
    }
  };
  DistanceCache distanceCache_;
  std::uint64_t layoutHash_ = 0;
};

}  // namespace Simulation
