#include "client/region/RegionControllerView.h"

#include "client/region/data/RegionViewUtils.h"
#include "client/rules/data/BuildingRows.h"
#include "client/session/LocalPlayerUtils.h"

ReactiveViewLayer::ElementPtr RegionControllerView::Render() {
  auto root = GetComponentRoot();
  const auto base = LocalPlayerUtils::HomeBase();
  for (const auto& building : base->buildingData) {
    const BuildingConfig* config = building->Config();
    const std::string model(config ? std::string_view(config->PrefabId) : "");
    if (model.empty()) continue;
    const engine::Vector3 place = RegionViewUtils::MapPositionForBuilding(*config, building->pos);
    root->Add(Prefab(building->entityId, model, GOP().SetLocalPosition(place)));
  }
  return root;
}
