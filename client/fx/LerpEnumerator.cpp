/*
 * Feeds a callback the passed share of a duration in game time, frame by frame; a zero duration
 * skips straight to 1.
 */
#include "client/fx/LerpEnumerator.h"

#include "engine/core/Time.h"

engine::Routine LerpEnumerator::GetLerpEnumerator(float duration, Hux::Action<float> callback) {
  if (!callback || duration < 0) co_return;
  const float start = engine::time::Game();
  for (float elapsed = 0; elapsed < duration; elapsed = engine::time::Game() - start) {
    callback(elapsed / duration);
    co_await engine::NextFrame();
  }
  callback(1);
}
