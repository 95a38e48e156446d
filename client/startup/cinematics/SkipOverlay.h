#pragma once

#include "client/ui/view/ViewComponent.h"

class CTAButton;

namespace WylApp {

// Lets the player end the film that plays. The button for it comes after a second, and again with each touch, for a while:
// the second of two quick taps is meant for what has begun the film.
struct SkipOverlay : ReactiveViewLayer::View<> {
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

  static bool GiveUp();  // for the back key: as the button does, or a touch while that is hidden; false if there is no film

 private:
  void ShowButton(engine::SceneObject* = nullptr);
  void OnSkip();

  ReactiveViewLayer::Child<engine::SceneObject> gameObject{this, "SkipCinematic"};
  engine::Ref<CTAButton> button;
  int touches = 0;  // the last one counts for how long the button is seen
};

}  // namespace WylApp
