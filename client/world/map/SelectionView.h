#pragma once

#include <memory>

#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/map/SelectionStore.h"

struct SelectionViewProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<const SelectionState> selectionState;
};

// Draws a ring around the selected hex, or around a larger object on it.
class SelectionView : public ReactiveViewLayer::View<SelectionViewProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
};
