/*
 * Runs a button's click callbacks and gives it the sprite of its current state. A change of state
 * reaches `Show`, which first lets `ButtonColor` set the color, then chooses the sprite.
 */
#include "toolkit/controls/Button.h"

#include "engine/core/NotifyAll.h"
#include "toolkit/sprites/Sprite.h"

namespace toolkit {

REGISTER_CLASS(Button, ButtonColor);

static Ref<Button> clicked;

Button* Button::Current() { return clicked.Get(); }

void Button::OnClick() {
  if (!onClick || !IsEnabled()) return;
  // Clicks can nest: if a callback clicks a second button, `Current` names the outer one again
  // once the inner call ends.
  const Ref<Button> before = std::exchange(clicked, this);
  engine::NotifyAll([this] { return "Button.onClick of " + ObjectName(); }, onClick);
  clicked = before;
}

void Button::SetSprite(State state, const std::string& name) {
  sprites_[static_cast<std::size_t>(state)] = name;
  RefreshAppearance();
}

void Button::Remember(engine::InitialState& initialState) {
  ButtonColor::Remember(initialState);
  initialState.Keep(onClick, sprites_, originalSprite_);
}

void Button::Show(State state, float duration) {
  ButtonColor::Show(state, duration);
  auto* sprite = Target().Get<Sprite>();
  if (!sprite) return;
  // Without a normal sprite, the remembered name counts before the one on screen, which may belong
  // to another state.
  const std::string original =
      !SpriteOf(State::Normal).empty() ? SpriteOf(State::Normal) : originalSprite_.value_or(sprite->SpriteName());
  const std::string name = SpriteOf(state).empty() ? original : SpriteOf(state);
  sprite->SetSpriteName(name);
  originalSprite_.reset();
  if (name != original) originalSprite_ = original;
}

Color Button::DefaultColor(State state, const Color& ownColor) const {
  // A state's own sprite replaces the tint.
  if (!SpriteOf(state).empty()) return ownColor;
  if (state == State::Pressed) return {ownColor.r * 0.8f, ownColor.g * 0.8f, ownColor.b * 0.8f, ownColor.a};
  if (state == State::Disabled) return {ownColor.r, ownColor.g, ownColor.b, ownColor.a * 0.5f};
  return ownColor;
}

}  // namespace toolkit
