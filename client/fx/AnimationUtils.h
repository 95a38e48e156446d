#pragma once

#include "client/core/runtime/Action.h"
#include "engine/scene/Routine.h"
#include "toolkit/core/Widget.h"

// Delayed calls in game time, and a fade-in for widgets. Main thread.
struct AnimationUtils {
  static void SetTimeout(float delaySeconds, const Hux::Action<>& callback);  // not tied to the life of any component
  // The same as a routine, which ends with the component that runs it. Calls at once if there is no delay.
  static engine::Routine CallDelayedCor(float delaySeconds, Hux::Action<> callback);
  // Fades a widget in while it moves from one local position to another.
  static void FadeIn(float duration, toolkit::Widget& target, const engine::Vector3& startPos,
                     const engine::Vector3& targetPos);
};
