#pragma once

#include <cstdint>

#include "client/ui/view/ViewComponent.h"

struct RallyFlagProperties : ReactiveViewLayer::GameObjectProperties {
  std::int64_t aid = 0;  // the alliance that owns it
  engine::Vector3 worldPos{0};
};

// Dresses the model of a flag, which it is bound to, in the cloth of an alliance.
class RallyFlagComponent : public ReactiveViewLayer::View<RallyFlagProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override { return nullptr; }
  void ComponentDidMount() override { UpdateFromProps(); }
  void ComponentDidUpdate() override { UpdateFromProps(); }

 private:
  void UpdateFromProps();
};
