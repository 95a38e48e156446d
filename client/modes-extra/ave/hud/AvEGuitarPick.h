#pragma once

#include "client/core/runtime/Action.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/ui/view/ViewComponent.h"

struct AvEGuitarPickProperties : ReactiveViewLayer::GameObjectProperties {
  AvEPickType type = AvEPickType::None;
  Hux::Action<> onClick;
};

// The icon over an island where the player can claim something.
class AvEGuitarPick : public ReactiveViewLayer::View<AvEGuitarPickProperties> {
 public:
  using PickType = AvEPickType;

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void OnClick();
};
