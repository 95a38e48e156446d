#pragma once

#include <string>

#include "client/ui/view/ViewComponent.h"

struct GhostBuildingProps : ReactiveViewLayer::GameObjectProperties {
  std::string buildingConfigId;
};

// A building that hovers over the cells where it would be placed.
struct GhostBuildingView : ReactiveViewLayer::View<GhostBuildingProps> {
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  engine::Vector3 GetDragPosition();

  ReactiveViewLayer::Child<engine::SceneObject> buildingModelGO{this, "GhostBuilding"};
};
