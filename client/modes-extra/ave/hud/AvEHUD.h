#pragma once

#include "client/ui/view/ViewComponent.h"

// What the player reads over the islands. There is nothing yet.
class AvEHUD : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override { return GetComponentRoot(); }
};
