/*
 * Divides the home base into cells, marks which of them are blocked and finds the cheapest paths
 * across the rest. Current builds one ground for people and one for trucks from the buildings, the
 * land and the obstacles, and shares it until they change; WithBlocked makes a copy in which other
 * agents are obstacles too. Connected free cells get a common area number, and FindPath picks
 * start and end from the same area, so FindCells can rely on a connection. The resulting cells are
 * then joined into straight lines that IsClear has checked.
 */
#include "client/region/life/NavGround.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <queue>

#include "client/region/BuildingStore.h"
#include "client/region/data/RegionViewUtils.h"
#include "client/region/scene/BuildingBlockerManager.h"
#include "client/region/scene/GroundCoverManager.h"
#include "client/region/scene/TownGround.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/ClientConfig.h"
#include "client/rules/data/RegionGrid.h"

using engine::Vector2;
using engine::Vector3;

static constexpr float kNoBorder = std::numeric_limits<float>::infinity();

// ---- Which cells are free

NavGround::NavGround(RegionPos origin, RegionPos size, std::span<const engine::Rect> blocked, int subdivisions)
    : subdivisions_(subdivisions),
      width_(RegionViewUtils::WORLD_UNITS_PER_REGION_POS_UNIT / static_cast<float>(subdivisions)),
      origin_(origin.px * subdivisions, origin.py * subdivisions),
      size_(std::max(size.px, 0) * subdivisions, std::max(size.py, 0) * subdivisions) {
  // All cells start as free but without a number; FindAreas replaces this mark in those that are
  // not blocked below.
  areas_.assign(static_cast<std::size_t>(size_.px) * static_cast<std::size_t>(size_.py), kAnyArea);
  surfaces_.resize(areas_.size());
  for (const engine::Rect& rect : blocked) {
    ForEachCell(rect, [&](std::size_t cell) { areas_[cell] = kBlocked; });
  }
  FindAreas();
}

// Takes a rectangle in region units and visits its cells, cut off at the edge of the grid. With 2
// subdivisions and the origin at 0, x = 3.5 and a width of 2 give the columns 7 to 10. The right
// end is computed from the uncut left one; otherwise a rectangle that begins outside would reach
// too far in.
template <class Visit>
void NavGround::ForEachCell(const engine::Rect& rect, const Visit& visit) const {
  const auto subdivisions = static_cast<float>(subdivisions_);
  const int left = static_cast<int>(rect.x * subdivisions) - origin_.px,
            bottom = static_cast<int>(rect.y * subdivisions) - origin_.py;
  const int right = std::min(left + static_cast<int>(rect.width * subdivisions), size_.px);
  const int top = std::min(bottom + static_cast<int>(rect.height * subdivisions), size_.py);
  for (int y = std::max(bottom, 0); y < top; ++y) {
    for (int x = std::max(left, 0); x < right; ++x) visit(static_cast<std::size_t>(y * size_.px + x));
  }
}

NavGround NavGround::WithBlocked(std::span<const Circle> blocked, const std::optional<Vector3>& freePosition) const {
  NavGround ground = *this;
  // New obstacles can split an area in two, so the old numbers are dropped and FindAreas assigns
  // new ones at the end.
  for (Area& area : ground.areas_) {
    if (area != kBlocked) area = kAnyArea;
  }
  // Without this exception, an agent close to another could find its own cell blocked and would
  // have to start from a different one.
  const int keptCell = freePosition ? CellAt(*freePosition) : kNowhere;
  for (const auto& [center, radius] : blocked) {
    // Limits the search to a square around the center. With cells 2 units wide, a radius of 1.6
    // gives a reach of 1, that is 3 by 3 cells, of which those with their center inside the circle
    // are blocked.
    const int reach = static_cast<int>(std::ceil(radius / width_));
    const int column = static_cast<int>(std::floor(center.x / width_)) - origin_.px;
    const int row = static_cast<int>(std::floor(center.z / width_)) - origin_.py;
    for (int y = std::max(row - reach, 0); y <= std::min(row + reach, size_.py - 1); ++y) {
      for (int x = std::max(column - reach, 0); x <= std::min(column + reach, size_.px - 1); ++x) {
        const int cell = y * size_.px + x;
        const Vector3 offset = CenterOf(cell) - center;
        if (cell != keptCell && offset.x * offset.x + offset.z * offset.z < radius * radius) {
          ground.areas_[cell] = kBlocked;
        }
      }
    }
  }
  ground.FindAreas();
  return ground;
}

// Calls `visit` with every neighbor that can be reached in one step, and with true if the step is diagonal. A diagonal
// step is possible only if both cells beside it are free.
template <class Visit>
void NavGround::ForEachStep(int cell, const Visit& visit) const {
  const int x = cell % size_.px, y = cell / size_.px;
  // Tested by column and row instead of by index, since in the first column `cell - 1` is already
  // the last cell of the row before.
  const bool west = IsFree(x - 1, y);
  const bool east = IsFree(x + 1, y);
  const bool south = IsFree(x, y - 1);
  const bool north = IsFree(x, y + 1);
  if (west) visit(cell - 1, false);
  if (east) visit(cell + 1, false);
  if (south) visit(cell - size_.px, false);
  if (north) visit(cell + size_.px, false);
  if (south && west && IsFree(x - 1, y - 1)) visit(cell - size_.px - 1, true);
  if (south && east && IsFree(x + 1, y - 1)) visit(cell - size_.px + 1, true);
  if (north && west && IsFree(x - 1, y + 1)) visit(cell + size_.px - 1, true);
  if (north && east && IsFree(x + 1, y + 1)) visit(cell + size_.px + 1, true);
}

// Gives each group of connected cells its own number and remembers the largest group, where
// FindNearestStop looks for a place. Of equally large groups, the first one counts.
void NavGround::FindAreas() {
  Area lastArea = kBlocked;
  int maxCount = 0;
  for (int cell = 0; cell < static_cast<int>(areas_.size()); ++cell) {
    if (AreaOf(cell) != kAnyArea) continue;
    const int count = FillArea(cell, ++lastArea);
    if (count > maxCount) {
      largest_ = lastArea;
      maxCount = count;
    }
  }
}

// Spreads with the same steps as FindCells, so two cells with the same number are connected by a
// path. A step is possible in both directions or in neither.
int NavGround::FillArea(int from, Area area) {
  std::vector<int> open{from};
  int count = 0;
  areas_[from] = area;
  while (!open.empty()) {
    const int cell = open.back();
    open.pop_back();
    ++count;
    ForEachStep(cell, [&](int next, bool) {
      if (AreaOf(next) != kAnyArea) return;
      // Marked when it is added, not when it is visited, so no cell enters the list twice and the
      // count is right.
      areas_[next] = area;
      open.push_back(next);
    });
  }
  return count;
}

static std::vector<engine::Rect> FindBlockedCells(const BuildingStoreState& town, const engine::Texture* land,
                                                  RegionPos origin) {
  std::vector<engine::Rect> blocked;
  const auto block = [&](RegionPos pos, RegionPos size) { blocked.emplace_back(pos.px, pos.py, size.px, size.py); };
  for (const auto& building : town.buildings) {
    // A ghosted building leaves its cells free.
    const BuildingConfig* config = building == town.ghostedBuilding ? nullptr : building->Config();
    if (!config || building->pos == RegionPos()) continue;  // at its fixed position, outside the grid
    block(building->pos, RegionGrid::SizeOf(*config));
  }
  for (int y = 0; land && y < land->Height(); ++y) {
    for (int x = 0; x < land->Width(); ++x) {
      // One pixel stands for one region unit, counted from the origin; those with little red are
      // blocked.
      if (land->GetPixel(x, y).r < 0.5f) block({origin.px + x, origin.py + y}, {1, 1});
    }
  }
  return blocked;
}

std::shared_ptr<const NavGround> NavGround::Current(bool forTrucks) {
  struct Cache {
    std::shared_ptr<const BuildingStoreState> town;
    engine::Ref<const engine::Texture> land;
    std::vector<engine::Rect> obstacles;
    std::shared_ptr<const NavGround> ground;
  };
  static std::array<Cache, 2> caches;
  Cache& cache = caches[forTrucks ? 1 : 0];
  const auto town = BuildingStore::Instance().GetState();
  const auto* blockers = BuildingBlockerManager::Instance();
  const engine::Texture* const land = blockers ? blockers->buildableAreaStencil() : nullptr;
  const auto* covers = GroundCoverManager::Instance();
  static const std::vector<engine::Rect> none;
  const std::vector<engine::Rect>& obstacles = covers ? covers->Obstacles() : none;
  // Compares what the ground was built from, so that the many calls per frame cost little.
  if (cache.ground && cache.town == town && cache.land.Get() == land && cache.obstacles == obstacles)
    return cache.ground;
  cache.town = town;
  cache.obstacles = obstacles;
  cache.land = land;
  const auto& region = BalanceDataFacade::Instance().Section(&BalanceData::client_config).RegionConfig;
  const RegionPos origin(region.BaseOriginX, region.BaseOriginY);
  const RegionPos size(region.InitialBaseBoundsX, region.InitialBaseBoundsY);
  std::vector<engine::Rect> blockedCells = FindBlockedCells(*town, land, origin);
  blockedCells.insert(blockedCells.end(), obstacles.begin(), obstacles.end());
  const auto ground = std::make_shared<const NavGround>(
      forTrucks ? CreateForTrucks(origin, size, std::move(blockedCells)) : NavGround(origin, size, blockedCells));
  // Keeps the old object if the new ground turns out equal. Agents compare the pointers and would
  // otherwise check their paths again for nothing. The inputs above are stored in either case, so
  // the next call returns early.
  if (!cache.ground || *cache.ground != *ground) cache.ground = ground;
  return cache.ground;
}

// Widens all obstacles by half a truck's width, so that the path of its middle is enough to keep
// its sides clear. This needs cells of half the size: a building from 4 to 6 blocks 3.5 to 6.5.
NavGround NavGround::CreateForTrucks(RegionPos origin, RegionPos size, std::vector<engine::Rect> blocked) {
  constexpr float kHalfTruckWidth = 0.5f;  // in cells; half its length is twice that
  constexpr std::uint8_t kGrassCost = 6;
  const auto widen = [&] {
    for (engine::Rect& rect : blocked) {
      rect = {rect.x - kHalfTruckWidth, rect.y - kHalfTruckWidth, rect.width + 2 * kHalfTruckWidth,
              rect.height + 2 * kHalfTruckWidth};
    }
  };
  widen();
  NavGround ground(origin, size, blocked, 2);
  // Widened a second time, the same building covers 3 to 7. In the added ring a truck can pass
  // lengthwise but has no room for half its length in every direction, so these cells are marked
  // as narrow.
  widen();
  for (const engine::Rect& rect : blocked) {
    ground.ForEachCell(rect, [&](std::size_t cell) { ground.surfaces_[cell].isNarrow = true; });
  }
  const TownGround* town = TownGround::Instance();
  for (int cell = 0; town && cell < static_cast<int>(ground.surfaces_.size()); ++cell) {
    const Vector3 center = ground.CenterOf(cell);
    // Makes trucks prefer the paths of the town, even if they are longer. Without a TownGround,
    // all cells keep their default cost.
    if (!town->IsPath({center.x, center.z})) ground.surfaces_[cell].cost = kGrassCost;
  }
  return ground;
}

// ---- Positions

int NavGround::CellAt(const Vector3& position) const {
  // Rounds down instead of towards zero; otherwise -0.5 would land in the same cell as 0.5.
  const int x = static_cast<int>(std::floor(position.x / width_)) - origin_.px;
  const int y = static_cast<int>(std::floor(position.z / width_)) - origin_.py;
  return x < 0 || y < 0 || x >= size_.px || y >= size_.py ? kNowhere : y * size_.px + x;
}

Vector3 NavGround::CenterOf(int cell) const {
  const auto x = static_cast<float>(origin_.px + cell % size_.px), y = static_cast<float>(origin_.py + cell / size_.px);
  return width_ * Vector3(x + 0.5f, 0, y + 0.5f);
}

// With `kAnyArea`, each cell that is not blocked will do; with a certain area, the agent must also
// be able to stop there.
int NavGround::NearestCell(const Vector3& to, Area area) const {
  const auto isSuitable = [&](int cell) {
    return area == kAnyArea ? AreaOf(cell) != kBlocked : AreaOf(cell) == area && CanStop(cell);
  };
  // The cell of the position itself wins regardless of its cost, which saves the search through
  // the whole grid.
  if (const int cell = CellAt(to); isSuitable(cell)) return cell;
  int nearest = kNowhere;
  float shortest = std::numeric_limits<float>::max();
  for (int cell = 0; cell < static_cast<int>(areas_.size()); ++cell) {
    if (!isSuitable(cell)) continue;
    const Vector3 offset = CenterOf(cell) - to;
    // Weighs the squared distance with the cost, so cheap ground may win although it is farther
    // away: 4 units at cost 1 give 16, but 2 units at cost 6 give 24.
    const float length = (offset.x * offset.x + offset.z * offset.z) * SurfaceOf(cell).cost;
    if (length < shortest) {
      nearest = cell;
      shortest = length;
    }
  }
  return nearest;
}

std::optional<Vector3> NavGround::FindNearestStop(const Vector3& to, float maxDistance) const {
  const int cell = largest_ == kBlocked ? kNowhere : NearestCell(to, largest_);
  if (cell == kNowhere) return std::nullopt;
  const Vector3 nearest = cell == CellAt(to) ? Vector3(to.x, 0, to.z) : CenterOf(cell);
  // The found position has the height 0, so the height of `to` adds to the distance.
  return glm::distance(nearest, to) <= maxDistance ? std::optional(nearest) : std::nullopt;
}

// ---- Paths

NavGround::Path NavGround::FindPath(const Vector3& from, const Vector3& to) const {
  // Any free cell will do as a start, even one where stopping is not possible, because the agent
  // is already there.
  const int start = NearestCell(from, kAnyArea);
  if (start == kNowhere) return {};
  const int end = NearestCell(to, AreaOf(start));
  if (end == kNowhere) return {};
  const bool isReachable = end == CellAt(to);
  // A destination where nobody can stop, such as a building, also counts as complete, since the
  // path ends at the nearest suitable cell. It is incomplete if the destination would be a place
  // to stop but cannot be reached from here.
  Path path{{}, isReachable || !CanStop(CellAt(to)), 0};
  Vector3 corner(from.x, 0, from.z), last = corner;
  int lastCost = SurfaceOf(start).cost;
  if (start != CellAt(from)) {  // first leads out of what was built on top of the agent
    corner = last = CenterOf(start);
    path.points.push_back(corner);
  }
  for (const int cell : FindCells(start, end)) {
    const Vector3 next = cell == end && isReachable ? Vector3(to.x, 0, to.z) : CenterOf(cell);
    const int cost = SurfaceOf(cell).cost;  // corners are not cut across more expensive ground
    path.cost += static_cast<float>(cost) * glm::distance(last, next);
    // Extends the line from the last corner as long as it stays clear, and otherwise makes the
    // previous point a corner. The first check keeps the same point from being added twice. Before
    // more expensive ground there is a corner too, so the line enters it where the search chose
    // to.
    if (last != corner && (cost > lastCost || !IsClear(corner, next, cost))) {
      corner = last;
      path.points.push_back(corner);
    }
    last = next;
    lastCost = cost;
  }
  path.points.push_back(last);
  return path;
}

// Returns the cells of the cheapest path, except for `from`; only `to` if both are the same.
std::vector<int> NavGround::FindCells(int from, int to) const {
  constexpr int kStraightCost = 10, kDiagonalCost = 14;
  // The cost on open ground, with as many diagonal steps as possible: 5 columns and 2 rows give 10
  // * 5 + 4 * 2 = 58, which is 3 straight and 2 diagonal steps. It must not exceed the real cost,
  // or the search could miss the cheapest path.
  const auto leastCost = [&](int cell) {
    const int x = std::abs(cell % size_.px - from % size_.px);
    const int y = std::abs(cell / size_.px - from / size_.px);
    return kStraightCost * std::max(x, y) + (kDiagonalCost - kStraightCost) * std::min(x, y);
  };
  struct Reached {
    int cost = 0;         // cost to the end
    int next = kNowhere;  // next cell towards the end
  };
  std::vector<Reached> reached(areas_.size());
  using Open = std::pair<int, int>;  // minimum cost of a path through the cell, and the cell
  std::priority_queue<Open, std::vector<Open>, std::greater<>> open;
  // The end points to itself, because a cell whose `next` is `kNowhere` counts as not reached.
  reached[to].next = to;
  open.emplace(0, to);
  while (!open.empty() && open.top().second != from) {
    const auto [estimate, cell] = open.top();
    open.pop();
    const int cost = reached[cell].cost;
    // The queue cannot change an entry, so a cell is added again whenever its cost falls, and the
    // older entry is dropped here.
    if (estimate > cost + leastCost(cell)) continue;  // outdated: a shorter path was found since
    ForEachStep(cell, [&, cell = cell](int next, bool isDiagonal) {
      Reached& neighbor = reached[next];
      // As the search runs backwards, `next` is the cell that the agent leaves in this step, and
      // its surface sets the price.
      const int costThrough = cost + (isDiagonal ? kDiagonalCost : kStraightCost) * SurfaceOf(next).cost;
      if (neighbor.next != kNowhere && neighbor.cost <= costThrough) return;
      neighbor = {costThrough, cell};
      open.emplace(costThrough + leastCost(next), next);
    });
  }
  std::vector<int> cells;
  for (int cell = from; cell != to;) {
    cell = reached[cell].next;
    cells.push_back(cell);
  }
  if (cells.empty()) cells.push_back(to);
  return cells;
}

// Checks every cell that the straight line touches; where it passes through a corner, also the cells on both sides.
bool NavGround::IsClear(const Vector3& from, const Vector3& to, int maxCost) const {
  constexpr float kCornerTolerance = 1e-4f;
  const Vector2 start(from.x / width_ - static_cast<float>(origin_.px),
                      from.z / width_ - static_cast<float>(origin_.py));
  const Vector2 delta = Vector2(to.x - from.x, to.z - from.z) / width_;
  std::array<int, 2> cell{}, step{};
  Vector2 border;         // distance to the next cell border, as a fraction of the line
  Vector2 borderSpacing;  // distance from one border to the next, likewise
  for (int axis = 0; axis < 2; ++axis) {
    const auto i = static_cast<std::size_t>(axis);
    cell[i] = static_cast<int>(std::floor(start[axis]));
    step[i] = delta[axis] < 0 ? -1 : 1;
    // Crossing 4 columns gives a border every 0.25 of the line. Starting at 2.5 and going right,
    // the first one is half a cell away, at 0.125. An axis without movement gets infinity, so its
    // border is never the next one.
    borderSpacing[axis] = delta[axis] == 0 ? kNoBorder : 1 / std::abs(delta[axis]);
    const float ahead =
        delta[axis] < 0 ? start[axis] - static_cast<float>(cell[i]) : static_cast<float>(cell[i] + 1) - start[axis];
    border[axis] = delta[axis] == 0 ? kNoBorder : ahead * borderSpacing[axis];
  }
  // A border at 1 or beyond lies past the end of the line.
  while (std::min(border.x, border.y) < 1) {
    // Rounding could otherwise split a passage through a corner into two steps and check only one
    // of the cells beside it. Requiring both matches the rule for diagonal steps in ForEachStep.
    const bool isCorner = std::abs(border.x - border.y) < kCornerTolerance;
    if (isCorner && (!IsFree(cell[0] + step[0], cell[1]) || !IsFree(cell[0], cell[1] + step[1]))) return false;
    const bool isAlongX = border.x < border.y;
    if (isCorner || isAlongX) {
      cell[0] += step[0];
      border.x += borderSpacing.x;
    }
    if (isCorner || !isAlongX) {
      cell[1] += step[1];
      border.y += borderSpacing.y;
    }
    // Checks the cells that the line enters, not the one where it starts, so an agent on a blocked
    // cell can still leave it.
    if (!IsFree(cell[0], cell[1]) || SurfaceOf(cell[1] * size_.px + cell[0]).cost > maxCost) return false;
  }
  return true;
}
