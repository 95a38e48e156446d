#pragma once

#include <string>

#include "client/ui/view/ViewContext.h"

// The health bar of a commander or a turret. `health` goes from 0 to 1.
struct HealthBarView {
  enum class Type { Commander, Turret };  // a commander at full health shows no bar

  static ReactiveViewLayer::ElementPtr Element(std::string id, Type type, float health);
};
