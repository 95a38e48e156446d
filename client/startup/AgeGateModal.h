#pragma once

#include "client/ui/kit/NoxModal.h"
#include "toolkit/controls/Slider.h"
#include "toolkit/text/Label.h"

namespace WylApp {

// Asks the player how old he is. Who is too young gets no further, and no answer is given for him.
class AgeGateModal : public NoxModal {
 public:
  static Hux::WindowInfoPtr Open(const Hux::Action<bool>& callback) {  // hears true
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
  void OnLess() { SliderBar->SetValue(SliderBar->Value() - 0.01f); }
  void OnMore() { SliderBar->SetValue(SliderBar->Value() + 0.01f); }
  void OnSliderMoved();
  void OnConfirm();
  void ShowAge() { AgeLabel->SetText(std::to_string(Age())); }

  engine::Ref<toolkit::Label> Title, MessageText, AgeLabel;
  engine::Ref<toolkit::Grid> CtaGrid;
  engine::Ref<toolkit::Slider> SliderBar;  // a hundredth is a year
  engine::Ref<SceneObject> LeftButton, RightButton;
  engine::Ref<CTAButton> button;
  Hux::Action<bool> callback;
};

}  // namespace WylApp
