#include "toolkit/controls/ScrollBar.h"

#include <algorithm>

#include "toolkit/scroll/ScrollView.h"

namespace toolkit {

REGISTER_CLASS(ScrollBar, Slider);

static constexpr float kMinThumbLength = 24;

float ScrollBar::Covered() const { return std::clamp(std::max(seenPart_, kMinThumbLength / Length()), 0.0f, 1.0f); }

void ScrollBar::OnLateUpdate() {
  if (!scrollView) return;
  const int axis = IsVertical() ? 1 : 0;
  SetSeenPart(scrollView->VisibleShare()[axis]);
  SetValue(scrollView->DragAmount()[axis]);
}

void ScrollBar::Choose(float value) {
  SetValue(value);
  if (!scrollView) return;
  Vector2 amount = scrollView->DragAmount();
  amount[IsVertical() ? 1 : 0] = Value();
  scrollView->currentMomentum = Vector2(0);
  scrollView->SetDragAmount(amount.x, amount.y);
}

void ScrollBar::SetSeenPart(float part) {
  part = engine::Clamp01(part);
  if (part == seenPart_) return;
  seenPart_ = part;
  Arrange();
}

void ScrollBar::Arrange() {
  if (auto* track = Owner().Get<Widget>()) track->SetRendering(seenPart_ < 1);
  if (!foreground) return;
  foreground->SetRendering(seenPart_ < 1);
  const float start = Value() * (1 - Covered());
  Cover(*foreground, start, start + Covered());
}

float ScrollBar::ValueAt(float position) const {
  const float room = 1 - Covered();
  return room > 0 ? (position - Covered() / 2) / room : 0;
}

bool ScrollBar::IsOnThumb(float position) const {
  const float start = Value() * (1 - Covered());
  return position >= start && position <= start + Covered();
}

}  // namespace toolkit
