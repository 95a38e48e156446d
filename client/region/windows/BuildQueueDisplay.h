#pragma once

#include "client/ui/view/ViewComponent.h"

// In the HUD: how many builders work, and how many there are. A tap shows them.
class BuildQueueDisplay : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override { return GetComponentRoot(); }
};
