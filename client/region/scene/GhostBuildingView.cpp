/*
 * Shows the model of the building being placed and lets it follow the position in BuildingStore.
 * Render sets the first position. ComponentDidMount then gives GetDragPosition to the model's
 * PositionUpdater, so that moving doesn't need another Render.
 */
#include "client/region/scene/GhostBuildingView.h"

#include "client/region/BuildingStore.h"
#include "client/region/data/RegionViewUtils.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/ui/view/Updaters.h"

ReactiveViewLayer::ElementPtr GhostBuildingView::Render() {
  auto root = GetComponentRoot();
  const BuildingConfig* config =
      RulesFacade::Instance().GetBuildingConfig(props->buildingConfigId, /*allowInvalid=*/true);
  if (!config) return root;
  root->Add(Prefab("GhostBuilding", std::string(std::string_view(config->PrefabId)),
                   GOP().SetGlobalPosition(GetDragPosition())));
  return root;
}

void GhostBuildingView::ComponentDidMount() {
  // There is no model if the config is unknown, because Render then adds no child.
  if (!buildingModelGO) return;
  buildingModelGO->GetOrAdd<ReactiveViewLayer::PositionUpdater>().SetPositionProvider(
      {this, &GhostBuildingView::GetDragPosition});
}

engine::Vector3 GhostBuildingView::GetDragPosition() {
  constexpr float kHeight = 2;
  const BuildingConfig* config =
      RulesFacade::Instance().GetBuildingConfig(props->buildingConfigId, /*allowInvalid=*/true);
  const RegionPos pos = BuildingStore::Instance().GetState()->ghostedBuildingPos;
  // The config takes the building's size into account. Without it, the position of the cell itself
  // serves. The height is replaced below in both cases.
  engine::Vector3 dragPosition =
      config ? RegionViewUtils::MapPositionForBuilding(*config, pos) : RegionViewUtils::MapPositionForRegionPos(pos);
  dragPosition.y = kHeight;
  return dragPosition;
}
