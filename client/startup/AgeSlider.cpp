#include "client/startup/AgeSlider.h"

#include <algorithm>
#include <cmath>

namespace WylApp {

REGISTER_CLASS(AgeSlider, engine::Component);

void AgeSlider::OnCreate() {
  SliderBar->onChange += {this, &AgeSlider::OnSliderMoved};
  ShowAge();
}

// What is shown is what is compared, although some ages cannot be chosen so.
int AgeSlider::Age() const {
  return static_cast<int>(std::nearbyint(static_cast<double>(SliderBar->Value()) * 100) / 100 * 100);
}

void AgeSlider::OnSliderMoved() {
  const float value = std::clamp(SliderBar->Value(), 0.01f, 0.99f);
  if (value != SliderBar->Value()) return SliderBar->SetValue(value);  // and hears of it again
  ShowAge();
  onMoved();
}

}  // namespace WylApp
