#include "toolkit/controls/Button.h"

#include "engine/core/NotifyAll.h"
#include "toolkit/sprites/Sprite.h"

namespace toolkit {

REGISTER_CLASS(Button, ButtonColor);

static Ref<Button> clicked;

Button* Button::Current() { return clicked.Get(); }

void Button::OnClick() {
  if (!onClick || !IsEnabled()) return;
  const Ref<Button> before = std::exchange(clicked, this);
  engine::NotifyAll([this] { return "Button.onClick of " + ObjectName(); }, onClick);
  clicked = before;
}

void Button::SetSprite(State state, const std::string& name) {
  sprites_[static_cast<std::size_t>(state)] = name;
  ShowAgain();
}

void Button::Remember(engine::InitialState& initialState) {
  ButtonColor::Remember(initialState);
  initialState.Keep(onClick, sprites_, own_);
}

void Button::Show(State state, float duration) {
  ButtonColor::Show(state, duration);
  auto* sprite = Target().Get<Sprite>();
  if (!sprite) return;
  const std::string own =
      !SpriteOf(State::Normal).empty() ? SpriteOf(State::Normal) : own_.value_or(sprite->SpriteName());
  const std::string name = SpriteOf(state).empty() ? own : SpriteOf(state);
  sprite->SetSpriteName(name);
  own_.reset();
  if (name != own) own_ = own;
}

Color Button::UsualColor(State state, const Color& own) const {
  if (!SpriteOf(state).empty()) return own;
  if (state == State::Pressed) return {own.r * 0.8f, own.g * 0.8f, own.b * 0.8f, own.a};
  if (state == State::Disabled) return {own.r, own.g, own.b, own.a * 0.5f};
  return own;
}

}  // namespace toolkit
