#pragma once

#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "client/ui/view/ViewComponent.h"

struct AvEMarchBuilderRewardsProperties : ReactiveViewLayer::GameObjectProperties {
  std::vector<RedeemerObject> combatRewards;
};

// What a battle of a run brings, as the choice of an army shows it.
class AvEMarchBuilderRewardsView : public ReactiveViewLayer::View<AvEMarchBuilderRewardsProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
};
