#pragma once

#include <optional>

#include "client/army/select/TargetInfo.h"
#include "client/ui/view/ViewComponent.h"

struct CommanderIconSquareProperties : ReactiveViewLayer::GameObjectProperties {
  std::optional<ArmySelect::CommanderInfo> commanderInfo;  // absent: nobody is shown
};

// A commander as a square picture with his level, crossed out while he has no health left.
struct CommanderIconSquareView : ReactiveViewLayer::View<CommanderIconSquareProperties> {
  ReactiveViewLayer::ElementPtr Render() override;
};
