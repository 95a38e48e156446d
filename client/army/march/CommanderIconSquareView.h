#pragma once

#include <optional>

#include "client/army/select/TargetInfo.h"
#include "client/ui/view/ViewComponent.h"

struct CommanderIconSquareProperties : ReactiveViewLayer::GameObjectProperties {
  std::optional<ArmySelect::CommanderInfo> commanderInfo;  // absent: no commander
};

// A commander's square picture and level, crossed out if the commander has no health left.
struct CommanderIconSquareView : ReactiveViewLayer::View<CommanderIconSquareProperties> {
  ReactiveViewLayer::ElementPtr Render() override;
};
