#pragma once

#include <vector>

#include "client/ui/view/ViewContext.h"

// The column at the side of a screen in which the player chooses what the rest shows.
struct NavListView {
  struct Properties {
    std::vector<ReactiveViewLayer::ElementPtr> items;  // lists place them by their lower edge
    float elementSize = 0, scrollerWidth = 0, scrollerHeight = 0;
  };
  static ReactiveViewLayer::ElementPtr Element(const Properties& props);
};
