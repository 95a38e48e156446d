#pragma once

#include "client/ui/view/ViewComponent.h"

// The islands of a squad, and who is on them. There is nothing to see yet.
class AvEControllerView : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override { return GetComponentRoot(); }
};
