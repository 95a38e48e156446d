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

  float GetAverage() const {  // NaN without samples
    float sum = 0;
    for (int i = 0; i < Count(); ++i) sum += (*this)[i];
    return sum / static_cast<float>(Count());
  }

  // Despite its name, returns how far the samples are below `basis` on average; negative if they are above.
  float GetStandardDeviation(float basis) const {
    if (Count() == 0) return 0;
    float sum = 0;
    for (int i = 0; i < Count(); ++i) sum += basis - (*this)[i];
    return sum / static_cast<float>(Count());
  }
};

}  // namespace WylCommon
