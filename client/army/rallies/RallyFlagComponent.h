#pragma once

#include <cstdint>

#include "client/ui/view/ViewComponent.h"

struct RallyFlagProperties : ReactiveViewLayer::GameObjectProperties {
  std::int64_t aid = 0;  // the alliance that owns the flag
  engine::Vector3 worldPos{0};
};

// Shows an alliance's design on the flag model that this view is bound to.
class RallyFlagComponent : public ReactiveViewLayer::View<RallyFlagProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override { return nullptr; }
  void ComponentDidMount() override { UpdateFromProps(); }
  void ComponentDidUpdate() override { UpdateFromProps(); }

 private:
  void UpdateFromProps();
};
