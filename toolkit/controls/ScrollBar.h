#pragma once

#include "toolkit/controls/Slider.h"

namespace toolkit {

class ScrollView;

// Its foreground is as long as the part of a list that is seen, and stands where that part is: at 0 at its start. The
// player can drag it.
class ScrollBar : public Slider {
 public:
  Ref<ScrollView> scrollView;  // which it follows and moves

  float SeenPart() const { return seenPart_; }  // from 0 to 1; when all is seen the bar is hidden
  void SetSeenPart(float part);

  static void describe(auto& type) { Fields<&ScrollBar::scrollView>(type); }

 protected:
  void Choose(float value) override;
  void Arrange() override;
  float ValueAt(float place) const override;
  bool IsOnThumb(float place) const override;

 private:
  void OnLateUpdate() override;
  float Covered() const;  // a short one could not be grasped
  float seenPart_ = 1;
};

}  // namespace toolkit
