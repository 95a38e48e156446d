#pragma once

#include <string>

#include "client/ui/view/ViewContext.h"

// What is left of the health of a commander or a turret, of 1.
struct HealthBarView {
  enum class Type { Commander, Turret };  // a commander at full health shows no bar

  static ReactiveViewLayer::ElementPtr Element(std::string id, Type type, float health);
};
