#pragma once

#include "toolkit/controls/Slider.h"

namespace toolkit {

class ScrollView;

// Shows which part of a list is visible, and lets the player drag that part. The value is 0 at the start of the list.
class ScrollBar : public Slider {
 public:
  Ref<ScrollView> scrollView;  // the list that it follows and scrolls

  // Returns the visible part of the list, from 0 to 1. At 1, the bar is hidden.
  float VisibleFraction() const { return visibleFraction_; }
  void SetVisibleFraction(float fraction);

  static void describe(auto& type) { Fields<&ScrollBar::scrollView>(type); }

 protected:
  void SetValueByPlayer(float value) override;
  void Arrange() override;
  float ValueAt(float position) const override;
  bool IsOnThumb(float position) const override;

 private:
  void OnLateUpdate() override;
  float ThumbFraction() const;  // length of the foreground, from 0 to 1; never too short to be grabbed
  float visibleFraction_ = 1;
};

}  // namespace toolkit
