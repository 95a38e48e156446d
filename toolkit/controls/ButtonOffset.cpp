/*
 * Shifts an object by the offset of its current state.
 */
#include "toolkit/controls/ButtonOffset.h"

#include "toolkit/motion/Tweens.h"

namespace toolkit {

REGISTER_CLASS(ButtonOffset, Feedback);

void ButtonOffset::Show(State state, float duration) {
  const Vector3 offset = state == State::Pressed ? pressed : state == State::Hover ? hover : Vector3(0);
  if (offset == shown_) return;
  const Vector3 position = Destination<PositionTween>(Target().LocalPosition());
  // Taking off the old offset first keeps the object's own position: from y = -3 with -3 shown, a
  // release leads to 0.
  PositionTween::Begin(Target(), duration, position - shown_ + offset)->method = Tween::Method::EaseOut;
  shown_ = offset;
}

}  // namespace toolkit
