#pragma once

#include "client/ui/view/ViewComponent.h"

// Darkens an open popup. While the tutorial dictates every step, the bar at the lower edge stays bright.
class NUEPopupScrim : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override { Update(); }
  void ComponentDidUpdate() override { Update(); }

 private:
  void Update();

  ReactiveViewLayer::Child<engine::SceneObject> scrim{this, "PopupScrim"};
};
