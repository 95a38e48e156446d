/*
 * Renders just its root element and hands the owner's ids to the model at mounting and after each
 * update, so that a new owner recolors it.
 */
#pragma once

#include <cstdint>

#include "client/ui/view/ViewComponent.h"

struct PlayerColorProperties : ReactiveViewLayer::GameObjectProperties {
  std::int64_t uid = 0;
  std::int64_t aid = 0;
};

// Colors a model according to its owner.
class PlayerColorView : public ReactiveViewLayer::View<PlayerColorProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override { return GetComponentRoot(); }
  void ComponentDidMount() override { UpdateColor(); }
  void ComponentDidUpdate() override { UpdateColor(); }

 private:
  void UpdateColor();
};
