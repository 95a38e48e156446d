#pragma once

#include "client/ui/view/ViewComponent.h"

// What is said of the things on the continent, over the map.
struct ContinentHUD : ReactiveViewLayer::PureViewComponent {};
