/*
 * Reads the time on the first call in a frame and returns that stored value until the frame number
 * changes.
 */
#include "client/session/ClientClock.h"

#include "client/core/runtime/Time.h"
#include "engine/core/Time.h"

std::int64_t ClientClock::GetTime() const {
  const std::int64_t frame = engine::time::FrameNumber();
  if (frame != lastTimeUpdateFrame) {
    timeMS = Hux::Time::NowMS();
    lastTimeUpdateFrame = frame;
  }
  return timeMS;
}
