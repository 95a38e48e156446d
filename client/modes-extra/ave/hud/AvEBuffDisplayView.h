#pragma once

#include <string>

#include "client/ui/view/ViewContext.h"

// A unit, or units of a kind, and the levels that they have gained.
struct AvEBuffDisplayView {
  struct Properties {
    std::string buffId;  // a unit's, or that of a filter
    int count = 0;
  };
  static ReactiveViewLayer::ElementPtr Element(const Properties& props);
};
