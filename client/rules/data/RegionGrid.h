#pragma once

#include "client/rules/data/ClientConfig.h"
#include "client/rules/data/RegionPos.h"

struct BuildingConfig;

// Decides where buildings fit on the grid of a home base, for client and server alike. A building's position is the
// corner with the lowest coordinates.
struct RegionGrid {
  static RegionPos SizeOf(const BuildingConfig& config);  // in cells
  static bool IsWithin(const ClientConfig::RegionConfig& region, const BuildingConfig& config, RegionPos pos);
  // Whether two buildings overlap. Adjacent ones do not.
  static bool DoOverlap(RegionPos pos, RegionPos size, RegionPos otherPos, RegionPos otherSize);
};
