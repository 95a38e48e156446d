#pragma once

#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "client/ui/view/ViewComponent.h"

struct AvEMarchBuilderRewardsProperties : ReactiveViewLayer::GameObjectProperties {
  std::vector<RedeemerObject> combatRewards;
};

// The rewards of a battle in a run, shown while the player chooses an army.
class AvEMarchBuilderRewardsView : public ReactiveViewLayer::View<AvEMarchBuilderRewardsProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
};
