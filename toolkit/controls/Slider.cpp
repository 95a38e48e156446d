/*
 * Turns touches into values. The touched point becomes a fraction of the length inside the insets,
 * ValueAt maps it to a value, and SetValueByPlayer applies it; all but the first step can be
 * overridden. A drag relies on the offset that the press before it has stored.
 */
#include "toolkit/controls/Slider.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/SceneObject.h"

namespace toolkit {

REGISTER_CLASS(Slider, ProgressBar);

float Slider::Length() const {
  const auto* widget = Owner().Get<Widget>();
  if (!widget) return 1;
  // At least 1, since TouchedPosition divides by it.
  return std::max(static_cast<float>(IsVertical() ? widget->Height() : widget->Width()) - 2 * inset, 1.0f);
}

float Slider::TouchedPosition() const {
  const auto* widget = Owner().Get<Widget>();
  if (!widget) return Value();
  const int axis = IsVertical() ? 1 : 0;
  const float position = (CurrentTouch()->PositionIn(Owner())[axis] - widget->Sides()[axis] - inset) / Length();
  return IsReversed() ? 1 - position : position;
}

bool Slider::IsOnThumb(float position) const {
  if (!thumb) return false;
  const int length = IsVertical() ? thumb->Height() : thumb->Width();
  return std::abs(position - Value()) * Length() <= static_cast<float>(length) / 2;
}

void Slider::OnPress(bool isDown) {
  if (!isDown || !IsEnabled()) return;
  CurrentTouch()->dragDistance = 0;
  const float position = TouchedPosition();
  // Keeps the thumb from jumping: at value 0.5, a press on the thumb at 0.54 stores -0.04.
  dragOffset_ = IsOnThumb(position) ? Value() - ValueAt(position) : 0;
  SetValueByPlayer(ValueAt(position) + dragOffset_);
}

void Slider::OnDrag() {
  if (IsEnabled()) SetValueByPlayer(ValueAt(TouchedPosition()) + dragOffset_);
}

}  // namespace toolkit
