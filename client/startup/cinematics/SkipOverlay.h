#pragma once

#include "client/ui/view/ViewComponent.h"

class CTAButton;

namespace WylApp {

// Lets the player skip a running cinematic. A touch shows the skip button for a while.
struct SkipOverlay : ReactiveViewLayer::View<> {
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  void ShowButton(engine::SceneObject*);
  void OnSkip();

  ReactiveViewLayer::Child<engine::SceneObject> gameObject{this, "SkipCinematic"};
  engine::Ref<CTAButton> button;
};

}  // namespace WylApp
