#pragma once

struct MathUtility {
  // Wraps an index around a list with at least one item: -1 is the last one.
  static int ClampListIndex(int index, int listSize) { return (index % listSize + listSize) % listSize; }
};
