/*
 * Counts frames into a running average and into buckets by speed. Update feeds both once per
 * frame, and GetCurrentFPS prefers the average of measured frame times, falling back to frames per
 * elapsed second while there are few frames.
 */
#include "client/sdk/services/FPSCounter.h"

#include <span>
#include <utility>

#include "client/core/runtime/Debug.h"
#include "engine/core/Enum.h"
#include "engine/core/Time.h"

namespace Hux::Zentro {

static constexpr float kLongFrameSeconds = 1.0f / 3;

void FPSCounter::ResetAndStartCounter() {
  _Paused = false;
  _Frames = _AccumFrames = 0;
  _DTAccum = 0;
  _StartTime = engine::time::Real();
  _ElapsedTime = 0;
  _BucketedFrames = {};
}

void FPSCounter::Update() {
  constexpr int kMaxLongFrames = 30;
  if (_Paused) return;
  const float dt = engine::time::UnscaledFrameTime();
  // The first 30 long frames of a series return here uncounted. The 31st finds the counter at 30
  // and falls through.
  if (dt > kLongFrameSeconds && _maxDTCounter < kMaxLongFrames) {
    ++_maxDTCounter;
    Debug::LogWarning("** Performance: delta time was large, dt = {0}", dt);
    return;
  }
  if (_maxDTCounter > 1) {  // a count of 1 is kept, and adds to the next series of long frames
    _maxDTCounter = 0;
    // When long frames go on, the average starts over from this one, while _Frames and the buckets
    // keep their totals.
    if (dt > kLongFrameSeconds) _DTAccum = _AccumFrames = 0;
    Debug::LogWarning(
        "** Performance: _maxDTCounter is being reset due to multiple consecutive low fps frames!, slow frames = {0}",
        _BucketedFrames[0]);
  }
  ++_Frames;
  ++_AccumFrames;
  _DTAccum += dt;
  static const std::span buckets = engine::EnumMembers<FRAME_BUCKETS>();
  // Walks down from the fastest bucket. At 12 frames per second it stops at Over_11, index 1;
  // anything below 11 ends at index 0.
  std::size_t bucket = buckets.size() - 1;
  while (bucket > 0 && 1 / dt < static_cast<float>(buckets[bucket].value)) --bucket;
  ++_BucketedFrames[bucket];
}

void FPSCounter::PauseCounter() {
  // A second pause in a row returns here, otherwise the same stretch of time would be added twice.
  if (std::exchange(_Paused, true)) return;
  _ElapsedTime += engine::time::Real() - _StartTime;
}

void FPSCounter::UnPauseCounter() {
  if (std::exchange(_Paused, false)) _StartTime = engine::time::Real();
}

float FPSCounter::GetCurrentFPS() const {
  constexpr int kMinFrames = 11;
  constexpr float kMinSeconds = 5;
  if (_AccumFrames >= kMinFrames && _DTAccum > 0) return static_cast<float>(_AccumFrames / _DTAccum);
  const float elapsed = _ElapsedTime + (_Paused ? 0 : engine::time::Real() - _StartTime);
  return elapsed >= kMinSeconds ? static_cast<float>(_Frames) / elapsed : -1;
}

}  // namespace Hux::Zentro
