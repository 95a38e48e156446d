/*
 * Blends a widget to the color of the current state and remembers its own color while a different
 * one is shown.
 */
#include "toolkit/controls/ButtonColor.h"

#include "toolkit/motion/Tweens.h"

namespace toolkit {

REGISTER_CLASS(ButtonColor, Feedback);

void ButtonColor::SetColor(State state, const std::optional<Color>& color) {
  colors_[static_cast<std::size_t>(state)] = color;
  if (state == GetState()) RefreshAppearance();
}

void ButtonColor::Remember(engine::InitialState& initialState) {
  Feedback::Remember(initialState);
  initialState.Keep(colors_, originalColor_);
}

void ButtonColor::Show(State state, float duration) {
  auto* widget = Target().Get<Widget>();
  if (!widget) return;
  // Takes the end of a running tween, not the color on screen. Otherwise a quick second press
  // would take a half-blended color for the widget's own.
  const Color currentColor = Destination<ColorTween>(widget->GetColor());
  const Color ownColor = originalColor_.value_or(currentColor);
  const Color color = ColorOf(state).value_or(DefaultColor(state, ownColor));
  if (color != currentColor) ColorTween::Begin(Target(), duration, color)->method = Tween::Method::EaseOut;
  originalColor_.reset();
  if (color != ownColor) originalColor_ = ownColor;
}

}  // namespace toolkit
