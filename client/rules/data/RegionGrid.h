#pragma once

#include "client/rules/data/ClientConfig.h"
#include "client/rules/data/RegionPos.h"

struct BuildingConfig;

// Where buildings fit on the grid of a home base, for the client and the server alike. A building stands on the cells
// from its position on.
struct RegionGrid {
  static RegionPos SizeOf(const BuildingConfig& config);  // in cells
  static bool IsWithin(const ClientConfig::RegionConfig& region, const BuildingConfig& config, RegionPos pos);
  // Those that only touch do not overlap.
  static bool DoOverlap(RegionPos pos, RegionPos size, RegionPos otherPos, RegionPos otherSize);
};
