#pragma once

#include "toolkit/controls/Slider.h"

namespace toolkit {

// Its foreground is as long as the part of a list that is seen, and stands where that part is: at 0 at its start.
class ScrollBar : public Slider {
 public:
  float SeenPart() const { return seenPart_; }  // from 0 to 1; when all is seen the foreground is hidden
  void SetSeenPart(float part);

 protected:
  void Arrange() override;
  float ValueAt(float place) const override;
  bool IsOnThumb(float place) const override;

 private:
  float Covered() const;  // a short one could not be grasped
  float seenPart_ = 1;
};

}  // namespace toolkit
