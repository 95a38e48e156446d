#pragma once

#include "client/core/data/CircularBuffer.h"

namespace WylCommon {

// The latest samples, and their average.
class CircularAverageBuffer : public Hux::CircularBuffer<float> {
 public:
  using CircularBuffer::CircularBuffer;

  void AddToAverage(float value) {
    if (Count() == bufferSize) Dequeue();
    Enqueue(value);
  }

  float GetAverage() const {  // no number while there are no samples
    float sum = 0;
    for (int i = 0; i < Count(); ++i) sum += (*this)[i];
    return sum / static_cast<float>(Count());
  }

  // How far the samples lie below `basis`, on average; above it counts as negative.
  float GetStandardDeviation(float basis) const {
    if (Count() == 0) return 0;
    float sum = 0;
    for (int i = 0; i < Count(); ++i) sum += basis - (*this)[i];
    return sum / static_cast<float>(Count());
  }
};

}  // namespace WylCommon
