#pragma once

#include <string>

#include "client/rules/data/RegionPos.h"
#include "client/ui/view/ViewComponent.h"

namespace toolkit {
class Widget;
}

struct BuildingPlacementProps : ReactiveViewLayer::GameObjectProperties {
  std::string buildingConfigId;
};

// The buttons over the ghost of a building, which confirm or cancel its placement.
struct BuildingPlacementButtons : ReactiveViewLayer::View<BuildingPlacementProps> {
  ReactiveViewLayer::ElementPtr Render() override { return GetComponentRoot(); }
  void ComponentDidMount() override;
  void ComponentDidUpdate() override { UpdateFollowTarget(); }

 private:
  void OnPlacement(engine::SceneObject* button);
  void CancelPlacement(engine::SceneObject*);  // does nothing if the tutorial needs the placement
  void UpdateFollowTarget();
  bool IsEncroaching() const;

  engine::Ref<toolkit::Widget> okButton, okSprite, cancelButton, cancelSprite;
  RegionPos prevGhostPos{-1, -1};  // position at which IsEncroaching was last called
  bool bEncroaching = false;
};
