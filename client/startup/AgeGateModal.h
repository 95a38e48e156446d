#pragma once

#include "client/startup/AgeSlider.h"
#include "client/ui/kit/NoxModal.h"

namespace WylApp {

// Asks the player how old he is, where there is nothing to agree to. Who is too young gets no further, and no answer is
// given for him.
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
    type.field("age", &AgeGateModal::age).ref("Body");
  }

 private:
  void OnSliderMoved();
  void OnConfirm();

  engine::Ref<AgeSlider> age;
  engine::Ref<toolkit::Label> Title, MessageText, AgeLabel;
  engine::Ref<toolkit::Grid> CtaGrid;
  engine::Ref<SceneObject> SliderBar, LeftButton, RightButton;
  engine::Ref<CTAButton> button;
  Hux::Action<bool> callback;
};

}  // namespace WylApp
