#pragma once

#include <memory>

#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/map/SelectionStore.h"

struct SelectionViewProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<const SelectionState> selectionState;
};

// Rings the selected hex of the map, or all of what stands on it.
class SelectionView : public ReactiveViewLayer::View<SelectionViewProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
};
