#include "client/region/RegionControllerView.h"

#include "client/region/data/LocalBuildingUtils.h"
#include "client/rules/data/BuildingRows.h"
#include "client/session/LocalPlayerUtils.h"

static constexpr float kCellSize = 2;  // of the grid that buildings stand on

// Its position is that of its first cell.
static engine::Vector3 MiddleOf(const BuildingData& building, const BuildingConfig& config) {
  const RegionPos size = config.BoundingFootprint().value_or(RegionPos());
  const auto middle = [](std::int32_t first, std::int32_t count) {
    return kCellSize * (static_cast<float>(first) + static_cast<float>(count) / 2);
  };
  return {middle(building.pos.px, size.px), 0, middle(building.pos.py, size.py)};
}

ReactiveViewLayer::ElementPtr RegionControllerView::Render() {
  auto root = GetComponentRoot();
  const auto base = LocalPlayerUtils::HomeBase();
  for (const auto& building : base->buildingData) {
    const BuildingConfig* config = LocalBuildingUtils::ConfigOf(*building);
    const std::string model(config ? std::string_view(config->PrefabId) : "");
    if (model.empty()) continue;
    root->Add(Prefab(building->entityId, model,
                     GOP().SetLocalPosition(MiddleOf(*building, *config))));
  }
  return root;
}
