#pragma once

#include "client/ui/view/ViewContext.h"

// The dot beside a player's name that shows whether they are online.
struct OnlineIndicatorView {
  struct Properties {
    bool isActive = false;
    engine::Color color{1};
  };
  static ReactiveViewLayer::ElementPtr Element(const Properties& props);
};
