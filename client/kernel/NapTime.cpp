#include "client/kernel/NapTime.h"

#include <algorithm>

namespace WylCommon {
namespace {
std::int64_t Millis(std::chrono::steady_clock::duration duration) {
  return std::chrono::duration_cast<std::chrono::milliseconds>(duration).count();
}
}  // namespace

NapTime::NapTime(int targetFPS, bool enableSmooth, bool enableClamp)
    : ENABLE_SMOOTHING(enableSmooth),
      ENABLE_CLAMPING(enableClamp),
      TARGET_TIMESTEP_MS(static_cast<std::int64_t>(1.0f / static_cast<float>(targetFPS) * 1000.0f)) {
  ResetAverages();
}

void NapTime::ResetAverages() {
  movingAverageMillis = smoothedAverageMillis = static_cast<float>(TARGET_TIMESTEP_MS);
  avgDeltaFromMovingAverage = TARGET_TIMESTEP_MS;
}

float NapTime::MarkTickBegun() {
  if (flagNeedInit && ENABLE_SMOOTHING) {
    tickBegun_ = {};
    ResetAverages();
  }
  flagNeedInit = false;

  const Clock::time_point now = Clock::now();
  durRawFullCycleMillis = tickBegun_ == Clock::time_point() ? 0 : Millis(now - tickBegun_);
  tickBegun_ = now;
  const std::int64_t step =
      ENABLE_CLAMPING ? std::min(TARGET_TIMESTEP_MS, durRawFullCycleMillis) : durRawFullCycleMillis;
  return static_cast<float>(step) * 0.001f;
}

std::int64_t NapTime::MarkTickEnded() {
  return std::max<std::int64_t>(0, TARGET_TIMESTEP_MS - Millis(Clock::now() - tickBegun_));
}

void NapTime::CalcMovingAverage(int deltaActualMillis) {
  constexpr float SMOOTHING_PERIOD = 10, SMOOTHING_FACTOR = 0.1f;
  const float sum = movingAverageMillis * (SMOOTHING_PERIOD - 1) + static_cast<float>(deltaActualMillis);
  movingAverageMillis = sum / SMOOTHING_PERIOD;
  smoothedAverageMillis += (movingAverageMillis - smoothedAverageMillis) * SMOOTHING_FACTOR;
  avgDeltaFromMovingAverage = static_cast<std::int64_t>(smoothedAverageMillis);
}

}  // namespace WylCommon
