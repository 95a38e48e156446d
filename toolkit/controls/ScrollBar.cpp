/*
 * Keeps a scroll bar and a list in step. Each late update copies the list's visible fraction and
 * drag amount into the bar, while a touch goes the other way, through SetValueByPlayer into the
 * list. Without a list, the bar keeps the values it is given. Drawing and hit testing share
 * ThumbFraction, so they agree on where the thumb is.
 */
#include "toolkit/controls/ScrollBar.h"

#include <algorithm>

#include "toolkit/scroll/ScrollView.h"

namespace toolkit {

REGISTER_CLASS(ScrollBar, Slider);

static constexpr float kMinThumbLength = 24;

float ScrollBar::ThumbFraction() const {
  // With a length of 200, the thumb covers at least 24 / 200 = 0.12; below 24, it fills the bar.
  return engine::Clamp01(std::max(visibleFraction_, kMinThumbLength / Length()));
}

void ScrollBar::OnLateUpdate() {
  if (!scrollView) return;
  const int axis = IsVertical() ? 1 : 0;
  SetVisibleFraction(scrollView->VisibleFraction()[axis]);
  SetValue(scrollView->DragAmount()[axis]);
}

void ScrollBar::SetValueByPlayer(float value) {
  SetValue(value);
  if (!scrollView) return;
  Vector2 amount = scrollView->DragAmount();
  // Value() is read back because a listener may have corrected it.
  amount[IsVertical() ? 1 : 0] = Value();
  scrollView->currentMomentum = Vector2(0);
  scrollView->SetDragAmount(amount.x, amount.y);
}

void ScrollBar::SetVisibleFraction(float fraction) {
  fraction = engine::Clamp01(fraction);
  if (fraction == visibleFraction_) return;
  visibleFraction_ = fraction;
  Arrange();
}

void ScrollBar::Arrange() {
  if (auto* track = Owner().Get<Widget>()) track->SetRendering(visibleFraction_ < 1);
  if (!foreground) return;
  foreground->SetRendering(visibleFraction_ < 1);
  const float start = Value() * (1 - ThumbFraction());
  AnchorBetween(*foreground, start, start + ThumbFraction());
}

float ScrollBar::ValueAt(float position) const {
  // Puts the thumb's centre at the position: a thumb of 0.25 turns 0.125 into 0 and 0.875 into 1.
  // A thumb that fills the bar leaves nothing to divide by.
  const float freeFraction = 1 - ThumbFraction();
  return freeFraction > 0 ? (position - ThumbFraction() / 2) / freeFraction : 0;
}

bool ScrollBar::IsOnThumb(float position) const {
  const float start = Value() * (1 - ThumbFraction());
  return position >= start && position <= start + ThumbFraction();
}

}  // namespace toolkit
