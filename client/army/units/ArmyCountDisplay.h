#pragma once

#include "client/ui/view/ViewComponent.h"
#include "toolkit/text/Label.h"

struct ArmyCountDisplayProperties : ReactiveViewLayer::GameObjectProperties {
  engine::Vector3 position{0};  // world position
  int availableArmyCount = 0, maxArmyCount = 0;
};

// Shows how many of the player's armies are out, and how many there can be: "2/5".
class ArmyCountDisplay : public ReactiveViewLayer::View<ArmyCountDisplayProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override { return GetComponentRoot(); }
  void ComponentDidMount() override;
  void ComponentDidUpdate() override { UpdateFromProps(); }

 private:
  void UpdateFromProps();

  engine::Ref<toolkit::Label> label;
};
