#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

namespace Hux {

// Turns its object about the object's own axes.
struct Spinner : engine::Component {
  engine::Vector3 degreesPerSecond{0, 90, 0};

  void OnUpdate() override;
  static void describe(auto& type) { type.field("degreesPerSecond", &Spinner::degreesPerSecond).main(); }
};

}  // namespace Hux
