#pragma once

#include <vector>

// Returns the entry whose ratio is between 1 and `powerRatio`, and closest to the latter; of equal ones, the first.
// Null if there is none in between.
template <class Entry>
const Entry* NearestRatio(const std::vector<Entry>& entries, float Entry::*ratioOf, float powerRatio) {
  const Entry* nearest = nullptr;
  float best = 1;
  for (const Entry& entry : entries) {
    const float ratio = entry.*ratioOf;
    if (!((best < ratio && ratio < powerRatio) || (powerRatio < ratio && ratio < best))) continue;
    nearest = &entry;
    best = ratio;
  }
  return nearest;
}
