#pragma once

#include <cstdint>

#include "client/ui/view/ViewComponent.h"

struct PlayerColorProperties : ReactiveViewLayer::GameObjectProperties {
  std::int64_t uid = 0;
  std::int64_t aid = 0;
};

// Colours the model that it is bound to, by whose it is.
class PlayerColorView : public ReactiveViewLayer::View<PlayerColorProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override { return GetComponentRoot(); }
  void ComponentDidMount() override { UpdateColor(); }
  void ComponentDidUpdate() override { UpdateColor(); }

 private:
  void UpdateColor();
};
