/*
 * Lays out a bar's foreground and thumb for a value from 0 to 1. `SetValue` stores the value,
 * arranges the widgets once the bar is ready, and then calls `onChange`.
 */
#include "toolkit/controls/ProgressBar.h"

#include <utility>

#include "engine/core/NotifyAll.h"
#include "toolkit/sprites/Sprite.h"

namespace toolkit {

REGISTER_CLASS(ProgressBar, Component);

void ProgressBar::OnCreate() {
  isReady_ = true;
  Arrange();
}

void ProgressBar::SetValue(float value) {
  value = engine::Clamp01(value);
  // Compared after clamping, so going from 1 to 5 is no change and calls nothing.
  if (value == value_) return;
  value_ = value;
  if (isReady_) Arrange();
  engine::NotifyAll([this] { return "ProgressBar.onChange of " + ObjectName(); }, onChange);
}

void ProgressBar::Remember(engine::InitialState& initialState) {
  Component::Remember(initialState);
  initialState.Keep(onChange, value_);
  initialState.Add([this] {
    if (isReady_) Arrange();
  });
}

void ProgressBar::AnchorBetween(Widget& widget, float from, float to) {
  // A reversed bar grows from the far end: 0 to 0.3 becomes 0.7 to 1.
  if (IsReversed()) std::tie(from, to) = std::pair(1 - to, 1 - from);
  // The inset shrinks to nothing at the middle and then turns negative: with 4, the offsets are 4,
  // 0 and -4.
  const auto anchorAt = [&](float fraction) { return Anchor{&Owner(), fraction, glm::mix(inset, -inset, fraction)}; };
  (IsVertical() ? widget.bottomAnchor : widget.leftAnchor) = anchorAt(from);
  (IsVertical() ? widget.topAnchor : widget.rightAnchor) = anchorAt(to);
  widget.UpdateAnchors();
}

void ProgressBar::Arrange() {
  if (foreground) {
    auto* sprite = dynamic_cast<Sprite*>(foreground.Get());
    if (sprite && sprite->GetType() == Sprite::Type::Filled) {
      sprite->SetFillAmount(value_);
    } else {
      AnchorBetween(*foreground, 0, value_);
    }
  }
  if (!thumb) return;
  const float fraction = IsReversed() ? 1 - value_ : value_;
  // Half the length is subtracted to center the thumb on the value. Only one edge is anchored; the
  // opposite anchor is cleared.
  const int length = IsVertical() ? thumb->Height() : thumb->Width();
  (IsVertical() ? thumb->bottomAnchor : thumb->leftAnchor) = {
      &Owner(), fraction, glm::mix(inset, -inset, fraction) - static_cast<float>(length) / 2};
  (IsVertical() ? thumb->topAnchor : thumb->rightAnchor) = {};
  thumb->UpdateAnchors();
}

}  // namespace toolkit
