#include "toolkit/controls/ButtonColor.h"

#include "toolkit/motion/Tweens.h"

namespace toolkit {

REGISTER_CLASS(ButtonColor, Feedback);

void ButtonColor::SetColor(State state, const std::optional<Color>& color) {
  colors_[static_cast<std::size_t>(state)] = color;
  if (state == GetState()) ShowAgain();
}

void ButtonColor::Remember(engine::InitialState& initialState) {
  Feedback::Remember(initialState);
  initialState.Keep(colors_, own_);
}

void ButtonColor::Show(State state, float duration) {
  auto* widget = Target().Get<Widget>();
  if (!widget) return;
  const Color shown = Destination<ColorTween>(widget->GetColor());
  const Color own = own_.value_or(shown);
  const Color color = ColorOf(state).value_or(UsualColor(state, own));
  if (color != shown) ColorTween::Begin(Target(), duration, color)->method = Tween::Method::EaseOut;
  own_.reset();
  if (color != own) own_ = own;
}

}  // namespace toolkit
