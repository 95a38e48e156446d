#pragma once

#include "client/core/runtime/Action.h"
#include "toolkit/controls/Slider.h"
#include "toolkit/text/Label.h"

namespace WylApp {

// The slider for the player's age. One hundredth of its range is a year.
class AgeSlider : public engine::Component {
 public:
  int Age() const;
  bool IsGiven() const { return Age() > 1; }  // an age of 1 counts as no answer
  Hux::Action<> onMoved;

  static void describe(auto& type) {
    Fields<&AgeSlider::AgeLabel, &AgeSlider::SliderBar>(type);
    type.method("OnLess", &AgeSlider::OnLess);
    type.method("OnMore", &AgeSlider::OnMore);
  }

 protected:
  void OnCreate() override;

 private:
  void OnLess() { SliderBar->SetValue(SliderBar->Value() - 0.01f); }
  void OnMore() { SliderBar->SetValue(SliderBar->Value() + 0.01f); }
  void OnSliderMoved();
  void ShowAge() { AgeLabel->SetText(std::to_string(Age())); }

  engine::Ref<toolkit::Label> AgeLabel;
  engine::Ref<toolkit::Slider> SliderBar;
};

}  // namespace WylApp
