#pragma once

#include <array>
#include <cstddef>
#include <optional>

#include "toolkit/controls/Feedback.h"

namespace toolkit {

// Changes a widget's color with the state. In states without a color, the widget keeps its own.
class ButtonColor : public Feedback {
 public:
  const std::optional<Color>& ColorOf(State state) const { return colors_[static_cast<std::size_t>(state)]; }
  void SetColor(State state, const std::optional<Color>& color);

  void Remember(engine::InitialState& initialState) override;

  static void describe(auto& type) {
    type.prop("defaultColor", &ButtonColor::ColorIn<State::Normal>, &ButtonColor::SetColorIn<State::Normal>);
    type.prop("hoverColor", &ButtonColor::ColorIn<State::Hover>, &ButtonColor::SetColorIn<State::Hover>);
    type.prop("pressedColor", &ButtonColor::ColorIn<State::Pressed>, &ButtonColor::SetColorIn<State::Pressed>);
    type.prop("disabledColor", &ButtonColor::ColorIn<State::Disabled>, &ButtonColor::SetColorIn<State::Disabled>);
  }

 protected:
  void Show(State state, float duration) override;
  // Returns the color of a state for which none was set. `ownColor` is the widget's color.
  virtual Color DefaultColor(State /*state*/, const Color& ownColor) const { return ownColor; }

 private:
  template <State state>
  const std::optional<Color>& ColorIn() const {
    return ColorOf(state);
  }
  template <State state>
  void SetColorIn(const std::optional<Color>& color) {
    SetColor(state, color);
  }

  std::array<std::optional<Color>, 4> colors_;
  std::optional<Color> originalColor_;  // the widget's color, while another one is shown
};

}  // namespace toolkit
