#pragma once

#include <memory>

#include "client/army/select/ArmySelectStore.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/ui/view/ViewComponent.h"

struct AvEDeckSelectProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<const ArmySelect::ArmySelectState> armySelectState;
  std::shared_ptr<const AvEState> aveState;
};

// The deck with which a commander fights in a run.
class AvEDeckSelectView : public ReactiveViewLayer::View<AvEDeckSelectProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
};
