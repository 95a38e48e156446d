/*
 * Keeps the grid of a battlefield and finds ways across it for units on foot. The grid comes from
 * a map file, from given cells or from a bare default. The ground then stays fixed, while a second
 * array counts the buildings on each cell, and a running hash identifies their layout. To find a
 * way, a straight line to the target is tried first; if it is blocked, distances from the target's
 * cell are spread over the grid, and the unit follows them downward. Distances are cached under
 * the layout hash, so counts and hash must change together.
 */
#include "standins/simulation/Map.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <stdexcept>

#include "client/rules/data/MapConfig.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "engine/core/PathInside.h"
#include "engine/core/Stream.h"
#include "engine/core/Text.h"
#include "standins/simulation/Log.h"
#include "standins/simulation/Rules.h"

namespace Simulation {
namespace {

// A cache of this size is emptied as a whole. An entry takes two bytes per cell, so at 256 x 256
// cells it has 128 KiB, and a full cache 32 MiB.
constexpr std::size_t kMaxCachedDistances = 256;

// The enumerators are bit positions, not masks, so they must pass through here before they are
// combined with a cell's flags.
constexpr std::int32_t Bit(SimBridge::ePathFlags flag) { return 1 << flag; }
constexpr std::int32_t kWalkable = Bit(SimBridge::kGF_Ground) | Bit(SimBridge::kGF_Lane);

// The step to a neighboring cell; `distance` is in fifths of a cell's width. `kNeighbors` begins with the straight
// steps, so that they are preferred if two paths are equally long.
struct Neighbor {
  int column, row;
  std::uint16_t distance;
};
// A diagonal costs 7 against 5, a ratio of 1.4, which is close to the square root of 2. Steps must
// stay shorter than 8, the number of lists in the ring of `DistancesTo`.
constexpr std::array<Neighbor, 8> kNeighbors = {
    {{1, 0, 5}, {-1, 0, 5}, {0, 1, 5}, {0, -1, 5}, {1, 1, 7}, {1, -1, 7}, {-1, 1, 7}, {-1, -1, 7}}};

std::vector<std::int32_t> ReadCells(const WylCombatSim::MapInfo& map) {
  const auto fail = [](const char* what) { throw std::runtime_error(what); };
  if (map.GridWidth < 1 || map.GridHeight < 1 || map.GridWidth > Map::kMaxEdge || map.GridHeight > Map::kMaxEdge) {
    fail("GridWidth or GridHeight is out of range");
  }
  // Seven hexadecimal digits are 28 bits, so a cell fits into a signed 32-bit number. With eight,
  // `ffffffff` would overflow, and the check of the end pointer below would not notice.
  if (map.Digits < 1 || map.Digits > 7) fail("Digits must be from 1 to 7");
  // Written as a negation so that NaN, for which both comparisons are false, is rejected too.
  if (!(map.Precision >= 0.1f && map.Precision <= 100)) fail("Precision must be from 0.1 to 100");
  const auto width = static_cast<std::size_t>(map.GridWidth), digits = static_cast<std::size_t>(map.Digits);
  if (map.GridData.size() != static_cast<std::size_t>(map.GridHeight))
    fail("the number of rows does not match GridHeight");
  std::vector<std::int32_t> cells;
  for (const std::string& row : map.GridData) {
    if (row.size() != width * digits) fail("the length of a row does not match GridWidth and Digits");
    // With `Digits` 2, the row `0a0b0c` gives the cells 10, 11 and 12.
    for (const char* at = row.data(); at != row.data() + row.size(); at += digits) {
      std::int32_t& cell = cells.emplace_back();
      if (std::from_chars(at, at + digits, cell, 16).ptr != at + digits) fail("a cell is not a hexadecimal number");
    }
  }
  return cells;
}

// Calls `visit` with the index of each cell around `cell`, and the step to it.
void ForEachNeighbor(int cell, int width, int height, const auto& visit) {
  // Column and row are checked separately because an index would wrap: with a width of 80, the
  // cell to the right of 79 would be 80, the first one of the next row.
  const int column = cell % width, row = cell / width;
  for (const Neighbor& step : kNeighbors) {
    const int nextColumn = column + step.column, nextRow = row + step.row;
    if (nextColumn < 0 || nextRow < 0 || nextColumn >= width || nextRow >= height) continue;
    visit(nextRow * width + nextColumn, step);
  }
}

// Hashes a number, so that different sets of buildings have different sums in `layoutHash_`.
std::uint64_t Mix(std::uint64_t number) {
  // Each of these steps can be undone, as the factors are odd and products wrap at 64 bits. Two
  // different keys therefore have different results.
  number = (number ^ number >> 30) * 0xbf58476d1ce4e5b9;
  number = (number ^ number >> 27) * 0x94d049bb133111eb;
  return number ^ number >> 31;
}

// Whether a diagonal step from `cell` would cut the corner of an obstacle.
bool CutsCorner(int cell, int width, const Neighbor& step, const auto& isFree) {
  // The two cells tested lie beside both ends of the step, so the answer is the same in either
  // direction. They are on the map if both ends are.
  return step.column && step.row && !(isFree(cell + step.column) && isFree(cell + step.row * width));
}

}  // namespace

std::int64_t SquareOf(std::int64_t value) { return value * value; }

std::int64_t DistanceSquared(Point a, Point b) {
  return SquareOf(std::int64_t{a.x} - b.x) + SquareOf(std::int64_t{a.z} - b.z);
}

std::int64_t SquareRoot(std::int64_t square) {
  if (square <= 0) return 0;
  // The floating-point root is only a first guess. The loops correct it in whole numbers, so
  // rounding cannot change the result: 24 gives 4, and 25 gives 5.
  auto root = static_cast<std::int64_t>(std::sqrt(static_cast<double>(square)));
  while (root * root > square) --root;
  while ((root + 1) * (root + 1) <= square) ++root;
  return root;
}

// The offset is the center of the first cell, hence the extra half meter. Cells one meter wide
// then cover -40 to 40 m by -24 to 24 m, around the origin.
Map::Map() : width_(80), height_(48), offset_{-40 * kMeter + kMeter / 2, -24 * kMeter + kMeter / 2} {
  flags_.assign(static_cast<std::size_t>(width_ * height_), Bit(SimBridge::kGF_Ground));
  buildings_.resize(flags_.size());
}

std::optional<Map> Map::Read(const std::filesystem::path& rules, std::string_view name) {
  try {
    const auto path = engine::PathInside(rules / "combat" / "maps", std::string(name) + ".json");
    if (!path) throw std::runtime_error("invalid name");
    const std::string text = engine::DecodeText(engine::AsText(engine::ReadFile(*path)));
    const auto config = engine::ReadRecordText<WylCombatSim::MapConfig>(text, path->filename().native());
    // Starts as the bare map of 80 x 48 cells, so flags, counts and size must all be replaced:
    // cell indexes rely on their agreement.
    Map map;
    map.flags_ = ReadCells(config.Map);
    map.buildings_.assign(map.flags_.size(), 0);
    map.width_ = config.Map.GridWidth;
    map.height_ = config.Map.GridHeight;
    map.offset_ = {ToFixed(config.Map.OffsetX), ToFixed(config.Map.OffsetZ)};
    map.precision_ = ToFixed(config.Map.Precision);
    for (const WylCombatSim::ObjectInfo& object : config.Objects) {
      map.objects_.push_back({object.Player, object.EntityID, {ToFixed(object.PosX), ToFixed(object.PosZ)}});
    }
    return map;
  } catch (const std::exception& error) {
    LogError("The map \"{}\" cannot be fought on: {}", name, error.what());
    return {};
  }
}

std::optional<Map> Map::FromCells(int width, int height, Point offset, std::int32_t precision,
                                  std::vector<std::int32_t> cells) {
  // These limits keep the centers of cells within 32 bits: the farthest is at 5000 + 255 * 100 =
  // 30500 m, which is 1998848000 in 1/65536 m and below 2^31. The precision must exceed 1 because
  // `IsStraight` divides by half of it.
  constexpr std::int32_t kFarthest = 5000 * kMeter, kMaxCellSize = 100 * kMeter;
  const auto isNear = [](std::int32_t coordinate) { return coordinate >= -kFarthest && coordinate <= kFarthest; };
  const bool isPossible = width > 0 && height > 0 && width <= kMaxEdge && height <= kMaxEdge && precision > 1 &&
                          precision <= kMaxCellSize && isNear(offset.x) && isNear(offset.z);
  if (!isPossible || cells.size() != static_cast<std::size_t>(width * height)) return {};
  Map map;
  map.width_ = width;
  map.height_ = height;
  map.offset_ = offset;
  map.precision_ = precision;
  map.flags_ = std::move(cells);
  map.buildings_.assign(map.flags_.size(), 0);
  return map;
}

std::vector<std::int32_t> Map::Cells() const {
  std::vector<std::int32_t> cells = flags_;
  for (std::size_t i = 0; i < cells.size(); ++i) {
    // Changes only the copy, because the ground below must reappear when the last building on the
    // cell is removed.
    if (buildings_[i]) cells[i] = (cells[i] & ~kWalkable) | Bit(SimBridge::kGF_Structure);
  }
  return cells;
}

// ---- Cells

int Map::CellAt(Point point) const {
  // Half a cell is added to measure from the edge of the first cell instead of its center.
  const std::int64_t x = std::int64_t{point.x} - offset_.x + precision_ / 2;
  const std::int64_t z = std::int64_t{point.z} - offset_.z + precision_ / 2;
  // Must precede the division, which rounds toward zero and would put a point just outside the
  // edge into column or row 0.
  if (x < 0 || z < 0) return -1;
  const std::int64_t column = x / precision_, row = z / precision_;
  return column < width_ && row < height_ ? static_cast<int>(row * width_ + column) : -1;
}

Point Map::CenterOf(int cell) const {
  return {offset_.x + cell % width_ * precision_, offset_.z + cell / width_ * precision_};
}

bool Map::IsGround(int cell) const { return (flags_[cell] & kWalkable) != 0; }

bool Map::CanStand(Point point, bool isAir) const {
  const int cell = CellAt(point);
  if (cell < 0) return false;
  // For flyers, neither buildings nor missing ground matter, only this flag.
  if (isAir) return (flags_[cell] & Bit(SimBridge::kGF_None)) == 0;
  return IsGround(cell) && !buildings_[cell];
}

Point Map::Clamp(Point point) const {
  // The limits are the centers of the outermost cells, not their edges, so `CellAt` finds a cell
  // for the result. A point in the outer half of a border cell is moved as well.
  const Point last = CenterOf(width_ * height_ - 1);
  return {std::clamp(point.x, offset_.x, last.x), std::clamp(point.z, offset_.z, last.z)};
}

void Map::ClearBuildings() {
  std::ranges::fill(buildings_, std::uint8_t{0});
  // A new map has the hash 0 too, so distances cached before the first building was added can be
  // used again.
  layoutHash_ = 0;
}

// Cells have counts because buildings may overlap: removing one must not free a cell that another
// still covers. A removal must repeat the center and radius of the addition, or cells stay blocked
// and the hash is off.
void Map::ChangeBuildingCounts(Point center, std::int32_t radius, int change) {
  const auto cellsTo = [this](std::int64_t length, int limit) {
    return static_cast<int>(std::clamp<std::int64_t>(length / precision_, 0, limit));
  };
  const std::int64_t x = std::int64_t{center.x} - offset_.x, z = std::int64_t{center.z} - offset_.z;
  const int lastColumn = cellsTo(x + radius, width_ - 1);
  const int lastRow = cellsTo(z + radius, height_ - 1);
  for (int row = cellsTo(z - radius, height_ - 1); row <= lastRow; ++row) {
    for (int column = cellsTo(x - radius, width_ - 1); column <= lastColumn; ++column) {
      const int cell = row * width_ + column;
      // The range of columns and rows is only a bounding box, so the distance decides. With cells
      // of 1 m and a radius of 1.5 m around the center of column 10, columns 8 to 11 are visited,
      // but only 9 to 11 are covered. A center exactly on the rim stays free.
      if (DistanceSquared(CenterOf(cell), center) >= SquareOf(radius)) continue;
      auto& count = buildings_[cell];
      count = static_cast<std::uint8_t>(count + change);
    }
  }
  const std::uint64_t key =
      std::uint64_t{static_cast<std::uint32_t>(center.x)} << 32 | static_cast<std::uint32_t>(center.z ^ radius << 8);
  // A change of -1 subtracts, modulo 2^64, so a removal cancels its addition. As a sum, the hash
  // does not depend on the order in which buildings were added.
  layoutHash_ += static_cast<std::uint64_t>(change) * Mix(key);
}

std::optional<Point> Map::NearestFreePosition(Point point, bool isAir, std::int32_t reach, std::int32_t lowestX,
                                              std::int32_t highestX) const {
  const auto isAllowed = [&](Point candidate) {
    return candidate.x >= lowestX && candidate.x <= highestX && CanStand(candidate, isAir);
  };
  if (isAllowed(point)) return point;
  std::optional<Point> nearest;
  // One more than the square, so that a center exactly `reach` away still counts. Among equally
  // near centers, the first in cell order wins.
  std::int64_t shortest = SquareOf(reach) + 1;
  for (int cell = 0; cell < width_ * height_; ++cell) {
    const Point center = CenterOf(cell);
    const std::int64_t distance = DistanceSquared(center, point);
    if (distance >= shortest || !isAllowed(center)) continue;
    shortest = distance;
    nearest = center;
  }
  return nearest;
}

// ---- Paths

// Whether units can cross a cell on their way to `to`. Ignores buildings within reach of `to`, because they are the
// destination.
bool Map::IsFree(int cell, Point to, std::int64_t reachSquared) const {
  // Only buildings are excused near the destination; cells without ground block the way even
  // there. The index is checked first, since -1 means outside.
  return cell >= 0 && IsGround(cell) && (!buildings_[cell] || DistanceSquared(CenterOf(cell), to) <= reachSquared);
}

bool Map::IsStraight(Point from, Point to, Point goal, std::int64_t reachSquared) const {
  const std::int64_t x = std::int64_t{to.x} - from.x, z = std::int64_t{to.z} - from.z;
  // Each step covers less than half a cell along either axis. For 3 m and cells of 1 m there are
  // 196608 / 32768 + 1 = 7 steps of about 0.43 cells. There is at least one, so the divisions
  // below are defined.
  const std::int64_t steps = std::max(std::abs(x), std::abs(z)) / (precision_ / 2) + 1;
  // Coordinates are in cells, with 32 fractional bits, so that the loop needs no division.
  constexpr int kBits = 32;
  const auto inCells = [this](std::int64_t length) { return length * (std::int64_t{1} << kBits) / precision_; };
  const std::int64_t columnStep = inCells(x) / steps;
  const std::int64_t rowStep = inCells(z) / steps;
  std::int64_t column = inCells(std::int64_t{from.x} - offset_.x + precision_ / 2);
  std::int64_t row = inCells(std::int64_t{from.z} - offset_.z + precision_ / 2);
  std::int64_t last = -1;
  for (std::int64_t i = 0; i < steps; ++i) {
    column += columnStep;
    row += rowStep;
    if (column < 0 || row < 0 || column >> kBits >= width_ || row >> kBits >= height_) return false;
    const std::int64_t cell = (row >> kBits) * width_ + (column >> kBits);
    // Consecutive samples often fall into the same cell, which is then not tested again.
    if (cell != last && !IsFree(static_cast<int>(cell), goal, reachSquared)) return false;
    last = cell;
  }
  return true;
}

const Map::Distances& Map::DistancesTo(Point to, std::int32_t radius) {
  const int goal = CellAt(Clamp(to));
  if (const Distances* cached = engine::FindByKey(distanceCache_, {layoutHash_, goal, radius})) return *cached;
  // This ends the life of references returned earlier, so callers may keep a result only until
  // their next request for distances.
  if (distanceCache_.size() >= kMaxCachedDistances) distanceCache_.clear();
  Distances& distances = distanceCache_[{layoutHash_, goal, radius}];
  distances.assign(flags_.size(), kUnreachable);
  distances[goal] = 0;
  // Reach is measured from the cell's center instead of `to`, so that the result depends on
  // nothing but the cache key and the ground.
  const Point center = CenterOf(goal);
  // The extra cell makes up for the distance between `to` and that center, which is at most about
  // 0.71 cells on the map.
  const std::int64_t reachSquared = SquareOf(std::int64_t{radius} + precision_);
  const auto isFree = [&](int cell) { return IsFree(cell, center, reachSquared); };

  // Visits cells by increasing distance. The ring has a list of cells for each of the next distances.
  std::array<std::vector<int>, 8> ring;
  ring[0].push_back(goal);
  std::size_t waitingCells = 1;
  // Steps are 5 or 7 long, so a new cell goes into another list than the one being read. The limit
  // keeps lengths at or below 65526 + 7 = 65533, which fits into 16 bits and differs from
  // `kUnreachable`.
  for (std::uint32_t distance = 0; waitingCells > 0 && distance < kUnreachable - 8; ++distance) {
    std::vector<int>& reachedCells = ring[distance % ring.size()];
    waitingCells -= reachedCells.size();
    for (const int cell : reachedCells) {
      if (distances[cell] != distance) continue;  // already reached on a shorter path
      ForEachNeighbor(cell, width_, height_, [&](int next, const Neighbor& step) {
        const auto length = static_cast<std::uint16_t>(distance + step.distance);
        if (length >= distances[next] || !isFree(next)) return;
        if (CutsCorner(cell, width_, step, isFree)) return;
        distances[next] = length;
        ring[length % ring.size()].push_back(next);
        ++waitingCells;
      });
    }
    reachedCells.clear();
  }
  return distances;
}

// Returns the distances to a target. Where possible, replaces the target by a cell beside it with an even column and
// row, so that nearby targets share cached distances.
const Map::Distances& Map::ApproximateDistancesTo(Point to, std::int32_t radius) {
  const int goal = CellAt(Clamp(to));
  // Subtracts 1 in an odd column and a whole row in an odd row. With a width of 80, cell 245
  // (column 5, row 3) becomes 245 - 1 - 80 = 164 (column 4, row 2).
  const int nearbyCell = goal - goal % width_ % 2 - goal / width_ % 2 * width_;
  const auto isBuilt = [this](int cell) { return buildings_[cell] != 0; };
  // A built-up target needs its own radius, so that its building does not block the search.
  // Otherwise the radius is dropped, and targets of different sizes share an entry.
  return isBuilt(goal) || isBuilt(nearbyCell) || !IsGround(nearbyCell) ? DistancesTo(to, radius)
                                                                       : DistancesTo(CenterOf(nearbyCell), 0);
}

int Map::NextCell(const Distances& distances, int cell) const {
  // Without a better neighbor the result is `cell` itself, which callers take as the end. Of
  // several equally good neighbors, the first in `kNeighbors` wins. A unit in an unreachable cell
  // still gets a reachable neighbor, if there is one.
  int best = cell, shortest = distances[cell];
  ForEachNeighbor(cell, width_, height_, [&](int next, const Neighbor& step) {
    const int length = distances[next] + step.distance;
    if (length > shortest || (length == shortest && best != cell)) return;
    best = next;
    shortest = length;
  });
  return best;
}

Point Map::NextOnPath(Point from, Point to, std::int32_t radius) {
  constexpr int kFarthest = 16;  // cells to look ahead
  const std::int64_t reachSquared = SquareOf(std::int64_t{radius} + precision_);
  if (IsStraight(from, to, to, reachSquared)) return to;
  const Distances& distances = ApproximateDistancesTo(to, radius);
  int cell = CellAt(Clamp(from));
  Point next = to;
  for (int i = 0; i < kFarthest; ++i) {
    const int nextCell = NextCell(distances, cell);
    // At the first step this leaves `next` at `to`, so a unit without a known way heads straight
    // for its target.
    if (nextCell == cell) break;
    const Point center = CenterOf(nextCell);
    // The first cell is accepted untested, so that the unit gets a nearby waypoint even where no
    // straight line is free.
    if (i > 0 && !IsStraight(from, center, to, reachSquared)) break;
    next = center;
    cell = nextCell;
  }
  return next;
}

std::vector<Point> Map::FindPath(Point from, Point to, bool isSmooth) {
  if (!CanStand(from, /*isAir=*/false) || !CanStand(to, /*isAir=*/false)) return {};
  const int goal = CellAt(to);
  if (DistancesTo(to, 0)[CellAt(from)] == kUnreachable) return {};
  std::vector<Point> path = {from};
  // The limit on the number of points ends the loop even if a step makes no progress.
  while (CellAt(path.back()) != goal && path.size() <= flags_.size()) {
    if (isSmooth) {
      path.push_back(NextOnPath(path.back(), to, 0));
    } else {
      path.push_back(CenterOf(NextCell(DistancesTo(to, 0), CellAt(path.back()))));
    }
  }
  // The loop ends in the goal's cell, not necessarily at the exact target.
  if (path.back() != to) path.push_back(to);
  return path;
}

std::vector<int> Map::Neighbors(int cell) const {
  std::vector<int> found;
  // Buildings block here without exception, as there is no destination whose surroundings could be
  // excused.
  const auto isFree = [this](int next) { return CanStand(CenterOf(next), /*isAir=*/false); };
  ForEachNeighbor(cell, width_, height_, [&](int next, const Neighbor& step) {
    if (isFree(next) && !CutsCorner(cell, width_, step, isFree)) found.push_back(next);
  });
  return found;
}

}  // namespace Simulation
