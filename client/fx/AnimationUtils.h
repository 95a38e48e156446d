#pragma once

#include "client/core/runtime/Action.h"
#include "engine/scene/Routine.h"
#include "toolkit/core/Widget.h"

// Delays in game time, and how parts of a screen come in. Main thread.
struct AnimationUtils {
  static void SetTimeout(float delaySeconds, const Hux::Action<>& callback);  // once, whoever is there then
  // The same for a component that runs it: it ends with that. Without a delay it calls at once.
  static engine::Routine CallDelayedCor(float delaySeconds, Hux::Action<> callback);
  // It becomes visible on its way from one local position to another.
  static void FadeIn(float duration, toolkit::Widget& target, const engine::Vector3& startPos,
                     const engine::Vector3& targetPos);
};
