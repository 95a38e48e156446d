#pragma once

struct MathUtility {
  // An index that runs round a list of at least one item: -1 is the last one.
  static int ClampListIndex(int index, int listSize) { return (index % listSize + listSize) % listSize; }
};
