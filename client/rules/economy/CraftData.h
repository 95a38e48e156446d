#pragma once

#include <cstdint>
#include <string>

// The orders for one recipe in a building, which are processed one after the other.
struct CraftData {
  std::string craftRecipeId;
  std::int32_t numReady = 0;             // pieces that wait to be collected
  std::int32_t numQueued = 0;            // unfinished orders, including the running one
  std::int32_t curDurationMS = 0;        // per order
  std::int64_t craftReadyTimestamp = 0;  // end of the running order, in milliseconds; 0: none

  std::int64_t GetTotalCount() const { return std::int64_t{numReady} + numQueued; }

  static void describe(auto& type) {
    Fields<&CraftData::craftRecipeId, &CraftData::numReady, &CraftData::numQueued, &CraftData::curDurationMS,
           &CraftData::craftReadyTimestamp>(type);
  }
};
