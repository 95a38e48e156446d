#pragma once

#include "client/core/runtime/Action.h"
#include "engine/scene/Routine.h"
#include "toolkit/core/Widget.h"

// Delayed calls in game time, and a fade-in for widgets. Main thread.
struct AnimationUtils {
  static void SetTimeout(float delaySeconds, const Hux::Action<>& callback);  // runs without a component
  // Like SetTimeout, but as a routine, which ends with the component that runs it. Without a delay, calls back
  // immediately.
  static engine::Routine CallDelayedCor(float delaySeconds, Hux::Action<> callback);
  // Fades a widget in while it moves from one local position to another.
  static void FadeIn(float duration, toolkit::Widget& target, const engine::Vector3& startPos,
                     const engine::Vector3& targetPos);
};
