#pragma once

#include <vector>

#include "engine/scene/Component.h"

namespace Hux {

// Lists the components of a shared template whose fields each screen can override.
struct SharedComponent : engine::Component {
  std::vector<engine::Ref<engine::Component>> serializedComponents;

  static void describe(auto& type) {
    type.field("serializedComponents", &SharedComponent::serializedComponents).main();
  }
};

}  // namespace Hux
