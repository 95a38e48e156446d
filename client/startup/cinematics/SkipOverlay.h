#pragma once

#include "client/ui/view/ViewComponent.h"

class CTAButton;

namespace WylApp {

// Lets the player skip a running cinematic. The skip button appears after a second, and for a while after each touch.
// The delay keeps a double tap that started the cinematic from skipping it.
struct SkipOverlay : ReactiveViewLayer::View<> {
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

  static bool GiveUp();  // for the back key: skips, or shows the hidden button; false if no cinematic is playing

 private:
  void ShowButton(engine::SceneObject* = nullptr);
  void OnSkip();

  ReactiveViewLayer::Child<engine::SceneObject> gameObject{this, "SkipCinematic"};
  engine::Ref<CTAButton> button;
  int touches = 0;  // number of touches; the button hides some time after the last one
};

}  // namespace WylApp
