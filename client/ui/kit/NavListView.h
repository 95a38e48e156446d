#pragma once

#include <vector>

#include "client/ui/view/ViewContext.h"

// The column at the side of a screen that selects what the rest of the screen shows.
struct NavListView {
  struct Properties {
    std::vector<ReactiveViewLayer::ElementPtr> items;  // their pivots must be at the bottom edge
    float elementSize = 0, scrollerWidth = 0, scrollerHeight = 0;
  };
  static ReactiveViewLayer::ElementPtr Element(const Properties& props);
};
