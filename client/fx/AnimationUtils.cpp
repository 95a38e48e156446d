/*
 * Delays callbacks, by timer or frame by frame, and fades widgets in with two parallel tweens.
 */
#include "client/fx/AnimationUtils.h"

#include "client/core/runtime/Coroutines.h"
#include "engine/core/Time.h"
#include "toolkit/motion/Tweens.h"

void AnimationUtils::SetTimeout(float delaySeconds, const Hux::Action<>& callback) {
  // The cast drops fractions of a millisecond.
  Hux::Coroutines::SetTimeout(callback, static_cast<int>(delaySeconds * 1000));
}

engine::Routine AnimationUtils::CallDelayedCor(float delaySeconds, Hux::Action<> callback) {
  // With frames of 0.02 s, a delay of 0.05 s ends after three.
  while (delaySeconds > 0) {
    co_await engine::EndOfFrame();
    delaySeconds -= engine::time::FrameTime();
  }
  callback();
}

void AnimationUtils::FadeIn(float duration, toolkit::Widget& target, const engine::Vector3& startPos,
                            const engine::Vector3& targetPos) {
  // The tween is given only its end value, so the start is set here.
  target.SetAlpha(0);
  toolkit::AlphaTween::Begin(target.Owner(), duration, 1);
  target.Owner().SetLocalPosition(startPos);
  toolkit::PositionTween::Begin(target.Owner(), duration, targetPos);
}
