#pragma once

#include "client/ui/view/ViewComponent.h"

// What is said of the home base, over its scene.
struct RegionGameplayOverlay : ReactiveViewLayer::PureViewComponent {};
