/*
 * Does the geometry of the hex grid: steps, distances, rings, searches, conversion to and from the
 * plane, and reading a map from text. Positions are stored with every odd row shifted, so a step
 * depends on the parity of the row; distances and rounding use cube coordinates instead, where
 * directions are uniform. Rings are built from straight lines, and both searches share one
 * breadth-first walk that differs only in what its callback accepts.
 */
#include "client/rules/world/HexUtils.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdlib>
#include <unordered_set>

#include "client/core/data/GzipStream.h"
#include "client/rules/world/MovementUtils.h"
#include "engine/core/Format.h"
#include "engine/core/Saturate.h"

namespace WorldShared {
namespace {

// The step in each direction, from an even and from an odd row.
constexpr std::array<std::array<HexPos, 6>, 2> kHexOffset = {{
    {{{-1, 1}, {0, 1}, {1, 0}, {0, -1}, {-1, -1}, {-1, 0}}},
    {{{0, 1}, {1, 1}, {1, 0}, {1, -1}, {0, -1}, {-1, 0}}},
}};

// The order in which searches visit neighbors.
constexpr std::array kHexDirList = {HexDir::East, HexDir::SouthEast, HexDir::SouthWest,
                                    HexDir::West, HexDir::NorthWest, HexDir::NorthEast};

// The test r & 1 also gives 1 for negative odd rows, where r % 2 would give -1 and index outside
// the table.
HexPos StepFrom(HexPos pos, HexDir dir) { return kHexOffset[pos.r & 1].at(static_cast<std::size_t>(dir)); }

// Starts at each corner and walks towards the next one, which lies two directions further: from
// the northwest corner, the way along the side is east. The walk stops one hex short, as the next
// side visits that corner. A radius of 2 thus gives 6 corners and 6 hexes between them. The radius
// must be at least 1.
void VisitRing(HexPos pos, int radius, const auto& visit) {
  for (int side = 0; side < 6; ++side) {
    const HexPos corner = HexUtils::GetHexCorner(pos, static_cast<HexDir>(side), radius);
    visit(corner);
    const auto alongSide = static_cast<HexDir>((side + 2) % 6);
    for (int i = 1; i < radius; ++i) visit(HexUtils::GetHexCorner(corner, alongSide, i));
  }
}

// Walks outwards from `pos`. Enters each hex at most once, and only if `enter` accepts it. Ends when `enter` returns
// Stop, or after a number of hexes that grows with the radius.
enum class Entry { Enter, Skip, Stop };
void BreadthFirstSearch(HexPos pos, int maxRadius, const auto& enter) {
  // For a radius of 1 this is 7, the start and its neighbors; for 2 it is 31, more than the 19
  // hexes within that distance. It bounds the hexes entered and not their distance, so a fill
  // along a narrow strip can reach beyond the radius. A radius of 0 visits no neighbors. The
  // calculation uses 64 bits because the square could overflow an int.
  const auto limit = static_cast<std::size_t>(std::int64_t{maxRadius} * (std::int64_t{9} * maxRadius - 3) + 1);
  std::vector<HexPos> queue{pos};
  std::unordered_set<HexPos> visited{pos};
  // Uses an index because push_back may move the queue's elements while the loop runs.
  for (std::size_t next = 0; next < queue.size() && queue.size() < limit; ++next) {
    for (const HexDir dir : kHexDirList) {
      const HexPos neighbor = HexUtils::GetHexCorner(queue[next], dir);
      if (visited.contains(neighbor)) continue;
      const Entry entry = enter(neighbor);
      if (entry == Entry::Stop) return;
      if (entry == Entry::Skip) continue;
      // Only entered hexes are marked. A skipped one is offered again by its other neighbors, so
      // `enter` must give consistent answers.
      visited.insert(neighbor);
      queue.push_back(neighbor);
    }
  }
}

}  // namespace

float Vec2::Magnitude() const { return std::sqrt(x * x + y * y); }

std::string Vec2::ToString() const { return engine::Format("{0},{1}", x, y); }

Vec2 Vec2::Normalize(Vec2 a) {
  const float magnitude = a.Magnitude();
  // A vector of length 0 has no direction and stays zero, which avoids a division by 0.
  return magnitude > 0 ? Vec2{a.x / magnitude, a.y / magnitude} : Zero;
}

int HexUtils::GetHexDistance(HexPos hexA, HexPos hexB) {
  const std::int64_t rows = std::int64_t{hexA.r} - hexB.r;
  // Removes the shift of the rows, so that a straight diagonal changes only one of the two values.
  // From {0, 0} to {1, 2}, rows is -2 and columns is 0 - 0 - 1 + 1 = 0, which gives a distance of
  // 2. The shift by one bit rounds down for negative rows as well, and 64 bits keep the
  // differences from overflowing.
  const std::int64_t columns = std::int64_t{hexA.q} - (hexA.r >> 1) - hexB.q + (hexB.r >> 1);
  return static_cast<int>(std::max({std::abs(rows), std::abs(columns), std::abs(rows + columns)}));
}

HexPos HexUtils::GetHexCorner(HexPos pos, HexDir dir) { return OffsetPos(pos, dir, 1); }

HexPos HexUtils::GetHexCorner(HexPos pos, HexDir dir, int radius) {
  const HexPos step = StepFrom(pos, dir);
  const int row = pos.r + radius * step.r;
  // On a diagonal, q changes only in every second row, and the parity of the row reached tells how
  // to round the half. Going northeast from {0, 0}, radius 1 gives {0, 1} and radius 2 gives {1,
  // 2}, whereas OffsetPos would give {0, 2}.
  switch (dir) {
    case HexDir::NorthEast:
    case HexDir::SouthEast: return {pos.q + ((row & 1 ? radius : radius + 1) >> 1), row};
    case HexDir::NorthWest:
    case HexDir::SouthWest: return {pos.q - ((row & 1 ? radius + 1 : radius) >> 1), row};
    default: return {pos.q + radius * step.q, row};
  }
}

HexPos HexUtils::OffsetPos(HexPos pos, HexDir dir, int dist) {
  const HexPos step = StepFrom(pos, dir);
  return {pos.q + dist * step.q, pos.r + dist * step.r};
}

void HexUtils::GetRing(HexPos pos, int radius, std::vector<HexPos>& hexList) {
  VisitRing(pos, radius, [&](HexPos hex) { hexList.push_back(hex); });
}

void HexUtils::ApplyToArea(HexPos centerPos, int maxRadius, const std::function<void(HexPos)>& func) {
  func(centerPos);
  for (int radius = 1; radius <= maxRadius; ++radius) VisitRing(centerPos, radius, func);
}

HexPos HexUtils::IterateBFS(HexPos pos, const std::function<bool(HexPos)>& predicate,
                            const std::function<bool()>& isDone, int maxRadius) {
  // `isDone` is called only after `predicate` has accepted the hex, so it may rely on what
  // `predicate` stored.
  const auto isMatch = [&](HexPos hex) { return predicate(hex) && (!isDone || isDone()); };
  if (isMatch(pos)) return pos;
  HexPos found = HexPos::Invalid;
  BreadthFirstSearch(pos, maxRadius, [&](HexPos hex) {
    // A hex that does not end the search is entered whether or not it matches. Each hex is
    // therefore tested only once, unlike in FillBFS.
    if (!isMatch(hex)) return Entry::Enter;
    found = hex;
    return Entry::Stop;
  });
  return found;
}

void HexUtils::FillBFS(HexPos pos, const std::function<bool(HexPos)>& predicate, int maxRadius) {
  // The walk does not test its start, so this has to. If the start does not match, nothing is
  // filled.
  if (!predicate(pos)) return;
  BreadthFirstSearch(pos, maxRadius, [&](HexPos hex) { return predicate(hex) ? Entry::Enter : Entry::Skip; });
}

Vec2 HexUtils::HexToVec2(HexPos hexPos) {
  // Rows are 1.5 apart because hexes of height 2 overlap by a quarter. {0, 1} has its center at
  // about (0.866, 1.5).
  return {static_cast<float>(hexPos.q) * HEX_WIDTH + (hexPos.r & 1 ? HEX_HALF_WIDTH : 0.0f),
          static_cast<float>(hexPos.r) * 1.5f};
}

HexPos HexUtils::WorldToHex(Vec2 worldPos) {
  // Inverts HexToVec2 without the row shift, which ToHexPos adds back. For (0.866, 1.5), x is 0.5
  // - 0.5 = 0 and z is 1, which gives {0, 1} again.
  const float x = worldPos.x * ROOT_3 / 3 - worldPos.y / 3;
  const float z = (worldPos.y + worldPos.y) / 3;
  return HexCubeCoord(x, -x - z, z).Round().ToHexPos();
}

HexPos HexUtils::GetClosestHex(const ContinentContext& context, const EntityData& entity) {
  if (!MovementUtils::IsMoving(entity)) return entity.pos.prev;
  const float remaining = 1 - MovementUtils::GetProgress(context, entity);
  // Interpolates backwards, from the next hex to the previous one: at a progress of 0.25, the
  // point is 0.75 of the way back to `prev`. Swapping the ends could change the rounding of the
  // result.
  return WorldToHex(Vec2::Lerp(HexToVec2(entity.pos.next), HexToVec2(entity.pos.prev), remaining));
}

float HexUtils::GetStraightLineDistance(HexPos a, HexPos b, Vec2 offset) {
  // Dividing by the width makes neighboring centers 1 apart. The result can be less than
  // GetHexDistance: {0, 0} and {0, 2} are about 1.73 apart here, but 2 steps.
  return ((HexToVec2(a) + offset - HexToVec2(b)) * ONE_OVER_HEX_WIDTH).Magnitude();
}

HexUtils::HexCubeCoord::HexCubeCoord(HexPos pos)
    : x(static_cast<float>(pos.q - (pos.r >> 1))), z(static_cast<float>(pos.r)) {
  y = -x - z;
}

// The coordinate with the largest rounding error is derived from the other two.
HexUtils::HexCubeCoord HexUtils::HexCubeCoord::Round() const {
  HexCubeCoord rounded(std::nearbyint(x), std::nearbyint(y), std::nearbyint(z));
  const float errorX = std::abs(rounded.x - x);
  const float errorY = std::abs(rounded.y - y);
  const float errorZ = std::abs(rounded.z - z);
  // Rounding each value alone can break the sum of 0. For (0.4, 0.4, -0.8) it gives (0, 0, -1); x
  // and y have equal errors, so the second branch sets y to 1. The strict comparisons decide such
  // ties and must stay as they are.
  if (errorX > errorY && errorX > errorZ) {
    rounded.x = -rounded.y - rounded.z;
  } else if (errorY > errorZ) {
    rounded.y = -rounded.x - rounded.z;
  } else {
    rounded.z = -rounded.x - rounded.y;
  }
  return rounded;
}

HexPos HexUtils::HexCubeCoord::ToHexPos() const {
  const auto row = engine::Saturate<std::int32_t>(z);
  return {engine::Saturate<std::int32_t>(x) + (row >> 1), row};
}

HexGrid<std::int32_t> HexUtils::ParseCSV(engine::BytesView packed) {
  constexpr std::size_t kMaxBytes = 64 << 20;  // enough for the largest continent
  return ParseCSV(Hux::DecompressText(packed, kMaxBytes));
}

// Everything but commas and minus signs counts as a digit, and a minus sign negates only the next digit. Existing maps
// rely on this.
HexGrid<std::int32_t> HexUtils::ParseCSV(std::string_view text) {
  constexpr std::ptrdiff_t kMaxRows = 4096;
  // The number of line breaks gives both the rows and the columns, so the last row needs a line
  // break too. The loops below look for exactly this many, which keeps them inside the text.
  const std::ptrdiff_t size = std::ranges::count(text, '\n');
  if (size > kMaxRows) throw std::runtime_error("The map is too large for a continent");
  const auto width = static_cast<std::int32_t>(size);
  HexGrid<std::int32_t> grid(width, width);

  const char* next = text.data();
  // The first line is the northernmost row, which has the highest r.
  for (std::int32_t row = width - 1; row >= 0; --row) {
    std::int32_t* const values = grid.Row(row);
    std::int32_t column = 0;
    std::uint32_t value = 0;
    const auto store = [&] {
      // Values beyond the width are dropped. A row that is too short leaves its remaining cells as
      // the grid created them.
      if (column < width) values[column] = static_cast<std::int32_t>(value);
      ++column;
      value = 0;
    };
    // Starting with a comma makes an empty line store nothing. In the same way, a comma at the end
    // of a row adds no further value.
    char last = ',';
    for (; *next != '\n'; ++next) {
      last = *next;
      if (last == ',') {
        store();
      } else if (last == '-') {
        // The character after the minus is consumed here, so a line break must be caught now;
        // otherwise the row would run on into the next one.
        if (*++next == '\n') throw std::runtime_error("A row of the map ends in a minus");
        // Replaces the value and wraps around as unsigned; the cast in `store` makes it negative
        // again. "-5" gives -5, but "-12" gives -1 * 10 + 2 = -8.
        value = '0' - *next;
      } else {
        value = value * 10 + static_cast<std::uint32_t>(last - '0');
      }
    }
    if (last != ',') store();
    ++next;
  }
  return grid;
}

}  // namespace WorldShared
