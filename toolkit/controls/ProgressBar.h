#pragma once

#include <cstdint>

#include "toolkit/core/Widget.h"

namespace toolkit {

// Shows a value from 0 to 1: the foreground covers that part of the bar. If the foreground is a filled sprite, this
// changes its fill amount, otherwise its size.
class ProgressBar : public Component {
 public:
  enum class Direction : std::uint8_t { Right, Up, Left, Down };  // toward which the foreground grows

  Ref<Widget> foreground;
  Ref<Widget> thumb;  // at the end of the foreground
  Direction direction = Direction::Right;
  float inset = 0;    // free space at both ends
  Action<> onChange;  // also called for changes by code

  float Value() const { return value_; }
  void SetValue(float value);

  void Remember(engine::InitialState& initialState) override;

  static void describe(auto& type) {
    Fields<&ProgressBar::foreground, &ProgressBar::thumb, &ProgressBar::direction, &ProgressBar::inset>(type);
    type.prop("value", &ProgressBar::Value, &ProgressBar::SetValue).main();
  }

 protected:
  void OnCreate() override;
  virtual void Arrange();
  // Anchors both ends of a widget to positions along the bar, from 0 to 1.
  void AnchorBetween(Widget& widget, float from, float to);

  bool IsVertical() const { return direction == Direction::Up || direction == Direction::Down; }
  bool IsReversed() const { return direction == Direction::Left || direction == Direction::Down; }

 private:
  float value_ = 0;
  bool isReady_ = false;
};

}  // namespace toolkit
