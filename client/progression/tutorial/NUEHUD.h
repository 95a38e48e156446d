#pragma once

#include "client/ui/view/ViewComponent.h"

// What the tutorial shows above all modes.
struct NUEHUD : ReactiveViewLayer::View<> {
  ReactiveViewLayer::ElementPtr Render() override { return GetComponentRoot(); }
};
