#pragma once

#include "client/startup/AgeSlider.h"
#include "client/ui/kit/NoxModal.h"

namespace WylApp {

// Asks for the player's age if there are no terms to accept. Players who are too young can't continue, and the callback
// is never called.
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
