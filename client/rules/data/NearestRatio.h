#pragma once

#include <vector>

// Returns the entry whose ratio is between 1 and `powerRatio`, and closest to the latter; of equal ones, the first.
// Null if there is none in between.
template <class Entry>
const Entry* NearestRatio(const std::vector<Entry>& entries, float Entry::*ratioOf, float powerRatio) {
  const Entry* nearest = nullptr;
  float bestRatio = 1;
  for (const Entry& entry : entries) {
    const float ratio = entry.*ratioOf;
    if (!((bestRatio < ratio && ratio < powerRatio) || (powerRatio < ratio && ratio < bestRatio))) continue;
    nearest = &entry;
    bestRatio = ratio;
  }
  return nearest;
}
