#include "client/startup/AgeSlider.h"

#include <algorithm>
#include <cmath>

namespace WylApp {

REGISTER_CLASS(AgeSlider, engine::Component);

void AgeSlider::OnCreate() {
  SliderBar->onChange += {this, &AgeSlider::OnSliderMoved};
  ShowAge();
}

// Returns the age that is both shown and checked. Because of rounding errors, some ages can't be chosen.
int AgeSlider::Age() const {
  return static_cast<int>(std::nearbyint(static_cast<double>(SliderBar->Value()) * 100) / 100 * 100);
}

void AgeSlider::OnSliderMoved() {
  const float value = std::clamp(SliderBar->Value(), 0.01f, 0.99f);
  if (value != SliderBar->Value()) return SliderBar->SetValue(value);  // calls this function again
  ShowAge();
  onMoved();
}

}  // namespace WylApp
