/*
 * Checks positions on the two axes separately: a building fits, or two overlap, only if this holds
 * for both.
 */
#include "client/rules/data/RegionGrid.h"

#include <cstdint>

#include "client/rules/data/BuildingRows.h"

// Uses 64 bits, because positions from outside could overflow.
static bool DoSpansOverlap(std::int64_t start, std::int64_t size, std::int64_t otherStart, std::int64_t otherSize) {
  // Spans exclude their end: one from 0 of size 3 and one from 3 do not overlap.
  return start < otherStart + otherSize && otherStart < start + size;
}

static bool IsSpanWithin(std::int64_t start, std::int64_t size, std::int64_t first, std::int64_t count) {
  // In 10 cells from 0, a size of 3 fits up to position 7.
  return start >= first && start + size <= first + count;
}

// A missing or malformed footprint counts as 0 by 0 cells.
RegionPos RegionGrid::SizeOf(const BuildingConfig& config) { return config.BoundingFootprint().value_or(RegionPos()); }

bool RegionGrid::IsWithin(const ClientConfig::RegionConfig& region, const BuildingConfig& config, RegionPos pos) {
  const RegionPos size = SizeOf(config);
  return IsSpanWithin(pos.px, size.px, region.BaseOriginX, region.InitialBaseBoundsX) &&
         IsSpanWithin(pos.py, size.py, region.BaseOriginY, region.InitialBaseBoundsY);
}

bool RegionGrid::DoOverlap(RegionPos pos, RegionPos size, RegionPos otherPos, RegionPos otherSize) {
  return DoSpansOverlap(pos.px, size.px, otherPos.px, otherSize.px) &&
         DoSpansOverlap(pos.py, size.py, otherPos.py, otherSize.py);
}
