#pragma once

#include "client/ui/view/ViewComponent.h"

class CTAButton;

namespace WylApp {

// Lets the player end the film that plays: a touch brings the button for it, for a while.
struct SkipOverlay : ReactiveViewLayer::View<> {
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  void OnFirstTouch(engine::SceneObject*);
  void OnSkip();

  ReactiveViewLayer::Child<engine::SceneObject> gameObject{this, "SkipCinematic"};
  engine::Ref<CTAButton> button;
};

}  // namespace WylApp
