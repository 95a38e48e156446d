#pragma once

#include <array>
#include <cstddef>
#include <optional>
#include <string>

#include "engine/core/Callback.h"
#include "toolkit/controls/ButtonColor.h"
#include "toolkit/input/Touch.h"

namespace toolkit {

// Something to click, with a sprite that changes with the state. A disabled button takes no presses or clicks, but lets
// drags through.
//
// A state without its own sprite shows the normal one: darker while pressed, more transparent while disabled.
class Button : public ButtonColor, public TouchGuard {
 public:
  Action<> onClick;
  static Button* Current();  // the button whose `onClick` is being called; null otherwise

  const std::string& SpriteOf(State state) const { return sprites_[static_cast<std::size_t>(state)]; }
  void SetSprite(State state, const std::string& name);  // "": the normal sprite

  void OnClick();  // acts like a click by the player
  bool TakesTouches() const override { return IsEnabled(); }

  void Remember(engine::InitialState& initialState) override;

  static void describe(auto& type) {
    type.prop("normal", &Button::SpriteIn<State::Normal>, &Button::SetSpriteIn<State::Normal>).main();
    type.prop("hover", &Button::SpriteIn<State::Hover>, &Button::SetSpriteIn<State::Hover>);
    type.prop("pressed", &Button::SpriteIn<State::Pressed>, &Button::SetSpriteIn<State::Pressed>);
    type.prop("disabled", &Button::SpriteIn<State::Disabled>, &Button::SetSpriteIn<State::Disabled>);
    type.method("OnClick", &Button::OnClick);
  }

 protected:
  void Show(State state, float duration) override;
  Color DefaultColor(State state, const Color& ownColor) const override;

 private:
  template <State state>
  const std::string& SpriteIn() const {
    return SpriteOf(state);
  }
  template <State state>
  void SetSpriteIn(const std::string& name) {
    SetSprite(state, name);
  }

  std::array<std::string, 4> sprites_;
  std::optional<std::string> originalSprite_;  // name of the original sprite, while another one is shown
};

}  // namespace toolkit
