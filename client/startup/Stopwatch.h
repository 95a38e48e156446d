#pragma once

#include <chrono>
#include <cstdint>

namespace WylApp {

// Measures the time since its creation.
class Stopwatch {
 public:
  std::int64_t Millis() const {
    return std::chrono::duration_cast<std::chrono::milliseconds>(Clock::now() - begun_).count();
  }

 private:
  using Clock = std::chrono::steady_clock;
  Clock::time_point begun_ = Clock::now();
};

}  // namespace WylApp
