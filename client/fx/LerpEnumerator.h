#pragma once

#include "client/core/runtime/Action.h"
#include "engine/scene/Routine.h"

struct LerpEnumerator {
  // Calls back each frame with the fraction of `duration` (in seconds) that has passed: 0 at first, and exactly 1 once,
  // at the end. Never calls back for a negative duration.
  static engine::Routine GetLerpEnumerator(float duration, Hux::Action<float> callback);
};
