#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "client/region/data/BuildingData.h"
#include "client/region/scene/BuildingViewBehaviour.h"
#include "client/ui/view/ViewComponent.h"
#include "engine/physics/Collider.h"

struct BuildingViewProps : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<BuildingData> buildingData;
  std::uint32_t revision = 0;  // changes whenever `buildingData` may have been modified in place
  bool isGhosted = false;      // the player is moving this building
  bool isPlacementModeActive = false;
  bool isSelected = false;          // its window is open
  bool isSelectModeActive = false;  // the window of any building is open
};

// A building of the home base: its model, the badge with its level, and a scaffold while it is upgraded.
class BuildingView : public ReactiveViewLayer::View<BuildingViewProps> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override { Refresh(); }
  void ComponentDidUpdate() override { Refresh(); }

 private:
  template <class T>
  using Child = ReactiveViewLayer::Child<T>;

  bool ShouldComponentUpdate(const Properties& newProps, const State& newState) override;
  void OnBuildingModelChanged(engine::SceneObject* model);
  void Refresh();
  void ShowLevel(engine::SceneObject& badge) const;

  Child<engine::SceneObject> buildingModelGO{this, "BuildingModel", &BuildingView::OnBuildingModelChanged};
  Child<engine::SceneObject> levelBadge{this, "LevelBadge"};
  Child<engine::SceneObject> upgradeScaffold{this, "UpgradeScaffold"};
  engine::Ref<engine::SceneObject> upgradeIndicatorLocator;  // marks the badge's position
  std::vector<engine::Ref<engine::Collider>> colliders;      // colliders on the model's root object
  std::vector<engine::Ref<BuildingViewBehaviour>> behaviours;
};
