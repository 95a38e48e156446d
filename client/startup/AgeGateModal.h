#pragma once

#include <string>

#include "client/ui/kit/NoxModal.h"
#include "toolkit/controls/Slider.h"

namespace WylApp {

// Asks for the player's age. Players who are too young can't continue, and the callback is never called.
class AgeGateModal : public NoxModal {
 public:
  static Hux::WindowInfoPtr Open(const Hux::Action<bool>& callback) {  // `callback` gets true
    return Show<AgeGateModal>(callback);
  }

  void SetupWindow() override;
  void OnClickBackground(SceneObject*) override {}
  bool CanGoBack() override { return false; }

  static void describe(auto& type) {
    Fields<&AgeGateModal::Title, &AgeGateModal::MessageText, &AgeGateModal::AgeLabel, &AgeGateModal::CtaGrid,
           &AgeGateModal::SliderBar, &AgeGateModal::LeftButton, &AgeGateModal::RightButton>(type);
    type.method("OnLess", &AgeGateModal::OnLess);
    type.method("OnMore", &AgeGateModal::OnMore);
  }

 private:
  int Age() const;
  void ShowAge() { AgeLabel->SetText(std::to_string(Age())); }
  void OnLess() { SliderBar->SetValue(SliderBar->Value() - 0.01f); }
  void OnMore() { SliderBar->SetValue(SliderBar->Value() + 0.01f); }
  void OnSliderMoved();
  void OnConfirm();

  engine::Ref<toolkit::Label> Title, MessageText, AgeLabel;
  engine::Ref<toolkit::Grid> CtaGrid;
  engine::Ref<toolkit::Slider> SliderBar;  // one hundredth of its range is a year
  engine::Ref<SceneObject> LeftButton, RightButton;
  engine::Ref<CTAButton> button;
  Hux::Action<bool> callback;
};

}  // namespace WylApp
