#pragma once

#include <vector>

// Of the entries whose ratio is between 1 and `powerRatio`, returns the one closest to `powerRatio`, or the first of
// several equal ones. Null if no ratio is in between.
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
