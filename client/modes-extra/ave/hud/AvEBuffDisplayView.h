#pragma once

#include <string>

#include "client/ui/view/ViewContext.h"

// Shows a unit, or a group of units, and the levels that it has gained.
struct AvEBuffDisplayView {
  struct Properties {
    std::string buffId;  // id of a unit or of a unit filter
    int count = 0;
  };
  static ReactiveViewLayer::ElementPtr Element(const Properties& props);
};
