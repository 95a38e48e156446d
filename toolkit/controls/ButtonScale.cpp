/*
 * Multiplies an object's scale by the factor of its current state.
 */
#include "toolkit/controls/ButtonScale.h"

#include "toolkit/motion/Tweens.h"

namespace toolkit {

REGISTER_CLASS(ButtonScale, Feedback);

void ButtonScale::Show(State state, float duration) {
  const Vector3 factor = state == State::Pressed ? pressed : state == State::Hover ? hover : Vector3(1);
  if (factor == shown_) return;
  const Vector3 scale = Destination<ScaleTween>(Target().LocalScale());
  // Dividing by the old factor recovers the object's own scale, so no component of a factor may be
  // 0.
  ScaleTween::Begin(Target(), duration, scale / shown_ * factor)->method = Tween::Method::EaseOut;
  shown_ = factor;
}

}  // namespace toolkit
