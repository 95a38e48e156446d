#pragma once

#include <chrono>
#include <cstdint>

namespace WylCommon {

// Paces a thread that works in cycles: tells each cycle how much time has passed, and how long to sleep after it.
class NapTime {
 public:
  // `enableSmooth`: lets Reset() discard earlier cycles; otherwise it does nothing. `enableClamp`: limits the reported
  // time to the length of a cycle at `targetFPS`.
  NapTime(int targetFPS, bool enableSmooth, bool enableClamp);

  float MarkTickBegun();         // returns the seconds since the previous cycle began; 0 in the first cycle
  std::int64_t MarkTickEnded();  // returns how long to sleep, in ms
  void Reset() { flagNeedInit = true; }

  std::int64_t GetTargetFpsMillis() const { return TARGET_TIMESTEP_MS; }
  std::int64_t GetRawDeltaTimeLastTickMillis() const { return durRawFullCycleMillis; }

  // Adds the duration of a cycle to the smoothed average of recent cycles, which GetAverageDeltaMillis returns.
  void CalcMovingAverage(int deltaActualMillis);
  std::int64_t GetAverageDeltaMillis() const { return avgDeltaFromMovingAverage; }

 private:
  using Clock = std::chrono::steady_clock;

  void ResetAverages();

  const bool ENABLE_SMOOTHING;
  const bool ENABLE_CLAMPING;
  const std::int64_t TARGET_TIMESTEP_MS;
  bool flagNeedInit = true;
  Clock::time_point tickBegun_{};  // epoch: no tick yet
  std::int64_t durRawFullCycleMillis = 0;
  float movingAverageMillis = 0, smoothedAverageMillis = 0;
  std::int64_t avgDeltaFromMovingAverage = 0;
};

}  // namespace WylCommon
