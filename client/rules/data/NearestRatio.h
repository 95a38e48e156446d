#pragma once

#include <vector>

// Of thresholds for the ratio of two powers, the one that lies closest to it on its way from 1; of equal ones, the first.
// Null where there is none in between.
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
