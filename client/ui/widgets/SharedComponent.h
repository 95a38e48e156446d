#pragma once

#include <vector>

#include "engine/scene/Component.h"

namespace Hux {

// In a template that many screens show: the components whose fields each screen may set for itself.
struct SharedComponent : engine::Component {
  std::vector<engine::Ref<engine::Component>> serializedComponents;

  static void describe(auto& type) {
    type.field("serializedComponents", &SharedComponent::serializedComponents).main();
  }
};

}  // namespace Hux
