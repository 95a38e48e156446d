/*
 * Moves a factor between 0 and 1 over time and passes the eased result to Apply, which the kinds
 * of tween implement. OnUpdate uses up the delay, Advance moves the factor and handles the ends,
 * and Sample sets the property. Finish disables the tween, so updates stop until Play or Restart
 * enables it.
 */
#include "toolkit/motion/Tween.h"

#include <algorithm>
#include <cmath>

#include "engine/anim/Easing.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Time.h"

namespace toolkit {

using engine::Easing;

REGISTER_CLASS(Tween, engine::Component);

static Easing EasingOf(Tween::Method method) {
  switch (method) {
    case Tween::Method::EaseIn: return Easing::SinusoidalIn;
    case Tween::Method::EaseOut: return Easing::SinusoidalOut;
    case Tween::Method::EaseInOut: return Easing::SinusoidalInOut;
    case Tween::Method::BounceIn: return Easing::BounceIn;
    case Tween::Method::BounceOut: return Easing::BounceOut;
    default: return Easing::Linear;
  }
}

void Tween::Sample(float factor) {
  const float eased = engine::Ease(EasingOf(method), engine::Clamp01(factor), 0, 1, 1);
  // The curve gets the eased value, not the time, and its result is not clamped.
  Apply(curve.Keys().empty() ? eased : curve.At(eased));
}

void Tween::Restart(float seconds) {
  duration = seconds;
  delay = 0;
  style = Style::Once;
  method = Method::Linear;
  curve = {};
  ignoreTimeScale = true;
  onFinished = {};
  direction_ = 1;
  factor_ = waited_ = 0;
  // Shows the end value at once. The next update finds the tween over and calls Finish, which
  // gives the caller time to add a listener.
  if (duration <= 0) Sample(factor_ = 1);
  SetEnabled(true);
}

void Tween::Remember(engine::InitialState& initialState) {
  Component::Remember(initialState);
  initialState.Keep(duration, delay, style, method, curve, ignoreTimeScale, onFinished, factor_, direction_, waited_);
}

void Tween::Play(float direction) {
  direction_ = direction;
  SetEnabled(true);
  if (style == Style::Once && factor_ == (direction > 0 ? 1 : 0)) Finish();
}

void Tween::ResetToBeginning() {
  waited_ = 0;
  Sample(factor_ = direction_ > 0 ? 0 : 1);
}

void Tween::OnUpdate() {
  float seconds = ignoreTimeScale ? engine::time::UnscaledFrameTime() : engine::time::FrameTime();
  if (waited_ < delay) {
    waited_ += seconds;
    if (waited_ < delay) return;
    // The rest of the frame counts for the motion: a delay of 0.2 and a frame of 0.3 leave 0.1.
    seconds = waited_ - delay;
  }
  Advance(seconds);
}

void Tween::Advance(float seconds) {
  factor_ += direction_ * (duration > 0 ? seconds / duration : 1);
  const bool isOver = direction_ > 0 ? factor_ >= 1 : factor_ <= 0;
  if (isOver && (style == Style::Once || duration <= 0)) {
    Sample(factor_ = direction_ > 0 ? 1 : 0);
    Finish();
    return;
  }
  // Works both ways: 1.3 becomes 0.3, and -0.2 becomes 0.8.
  if (isOver && style == Style::Loop) factor_ -= std::floor(factor_);
  if (isOver && style == Style::PingPong) {
    // One cycle, there and back, has a length of 2. A slow frame may take several cycles.
    const float phase = std::fmod(direction_ > 0 ? factor_ : 2 - factor_, 2.0f);
    direction_ = phase < 1 ? 1 : -1;
    factor_ = phase < 1 ? phase : 2 - phase;
  }
  Sample(factor_);
}

void Tween::Finish() {
  // Comes before the listeners, so that one of them can start the tween again. They may also
  // destroy the object, so nothing here or in the callers touches the tween afterwards.
  SetEnabled(false);
  engine::NotifyAll([this] { return "Tween.onFinished of " + ObjectName(); }, onFinished);
}

}  // namespace toolkit
