#pragma once

#include <cstdint>

// What a harvester has gathered.
struct RegionHarvestData {
  float uncollected = 0;             // left over from the last harvest
  std::int64_t lastHarvestTime = 0;  // in milliseconds; RegionHarvestUtils::GetYield adds what has grown since then

  static void describe(auto& type) {
    Fields<&RegionHarvestData::uncollected, &RegionHarvestData::lastHarvestTime>(type);
  }
};
