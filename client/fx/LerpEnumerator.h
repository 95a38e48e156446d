#pragma once

#include "client/core/runtime/Action.h"
#include "engine/scene/Routine.h"

struct LerpEnumerator {
  // Tells in each frame how much of the time has passed: 0 at first, and at the end exactly once 1. Nothing for a
  // negative time, in seconds.
  static engine::Routine GetLerpEnumerator(float duration, Hux::Action<float> callback);
};
