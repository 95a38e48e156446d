/*
 * Declares a button of fixed size that is placed relative to the screen's edges and that its owner
 * can hide through renderButton.
 */
#pragma once

#include "client/ui/kit/FromScreen.h"
#include "client/ui/view/ViewComponent.h"

struct HUDCloseButtonProperties : ReactiveViewLayer::GameObjectProperties {
  bool renderButton = true;
};

// A button in the upper right corner that leads home.
class HUDCloseButtonView : public ReactiveViewLayer::View<HUDCloseButtonProperties> {
 public:
  static constexpr const char* kPrefab = "UI/SharedComponents/HUD/HUDCloseButtonWidget";

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void OnClicked();

  // Render uses these both as the widget's size and as its distance from the edges.
  static constexpr int width = 43, height = 43;
  FromScreen screen{this};
};
