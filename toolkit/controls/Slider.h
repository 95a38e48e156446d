#pragma once

#include "toolkit/controls/ProgressBar.h"
#include "toolkit/input/Touch.h"

namespace toolkit {

// A progress bar that the player sets, by a touch anywhere on it or by dragging.
class Slider : public ProgressBar, public TouchGuard {
 public:
  void OnPress(bool isDown);
  void OnDrag();
  bool TakesTouches() const override { return IsEnabled(); }

  static void describe(auto& type) {
    type.method("OnPress", &Slider::OnPress);
    type.method("OnDrag", &Slider::OnDrag);
  }

 protected:
  virtual void SetValueByPlayer(float value) { SetValue(value); }  // called when the player changes the value
  // Returns the value for a position along the bar, from 0 to 1.
  virtual float ValueAt(float position) const { return position; }
  virtual bool IsOnThumb(float position) const;
  float Length() const;  // in units

 private:
  float TouchedPosition() const;

  float dragOffset_ = 0;  // distance of the value from the finger when the drag began
};

}  // namespace toolkit
