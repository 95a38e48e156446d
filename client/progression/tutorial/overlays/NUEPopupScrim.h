#pragma once

#include "client/ui/view/ViewComponent.h"

// Darkens an open popup. While the tutorial leads each step, what is at the lower edge stays out of it.
class NUEPopupScrim : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override { Update(); }
  void ComponentDidUpdate() override { Update(); }

 private:
  void Update();

  ReactiveViewLayer::Child<engine::SceneObject> scrim{this, "PopupScrim"};
};
