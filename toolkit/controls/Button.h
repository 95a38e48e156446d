#pragma once

#include "engine/core/Callback.h"
#include "toolkit/controls/ButtonColor.h"
#include "toolkit/input/Touch.h"

namespace toolkit {

// Something to click: a sprite that changes with the state, and who hears of the click. Switched off it looks so, and takes
// no presses and clicks; drags still pass.
//
// A state without a sprite of its own shows the normal one, darker while pressed and paler when it is switched off.
class Button : public ButtonColor, public TouchGuard {
 public:
  Action<> onClick;
  static Button* Current();  // the one whose click is being told; null else

  const std::string& SpriteOf(State state) const { return sprites_[static_cast<std::size_t>(state)]; }
  void SetSprite(State state, const std::string& name);  // "": none of its own

  void OnClick();  // as if the player had clicked
  bool TakesTouches() const override { return IsEnabled(); }

  void Remember(engine::MadeState& made) override;

  static void describe(auto& type) {
    type.prop("normal", &Button::SpriteIn<State::Normal>, &Button::SetSpriteIn<State::Normal>).main();
    type.prop("hover", &Button::SpriteIn<State::Hover>, &Button::SetSpriteIn<State::Hover>);
    type.prop("pressed", &Button::SpriteIn<State::Pressed>, &Button::SetSpriteIn<State::Pressed>);
    type.prop("disabled", &Button::SpriteIn<State::Disabled>, &Button::SetSpriteIn<State::Disabled>);
    type.method("OnClick", &Button::OnClick);
  }

 protected:
  void Show(State state, float duration) override;
  Color UsualColor(State state, const Color& own) const override;

 private:
  template <State state>
  const std::string& SpriteIn() const { return SpriteOf(state); }
  template <State state>
  void SetSpriteIn(const std::string& name) { SetSprite(state, name); }

  std::array<std::string, 4> sprites_;
  std::optional<std::string> own_;  // the sprite's, while another one is shown
};

}  // namespace toolkit
