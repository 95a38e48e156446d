#pragma once

#include "client/ui/view/ViewComponent.h"

// What stands in the home base: the player's buildings.
struct RegionControllerView : ReactiveViewLayer::View<> {
  ReactiveViewLayer::ElementPtr Render() override;
};
