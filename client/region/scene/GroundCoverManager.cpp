#include "client/region/scene/GroundCoverManager.h"

#include "client/region/data/RegionViewUtils.h"
#include "client/rules/data/RegionGrid.h"
#include "engine/scene/World.h"

REGISTER_CLASS(GroundCover, GridPatch);
REGISTER_CLASS(GroundCoverManager, engine::Component);

void GroundCoverManager::Initialize() {
  groundCovers.clear();
  for (const auto* root : engine::World::Instance().AllObjects()) {
    if (root->Name() != "GO_GroundCover") continue;
    std::vector<GroundCover*> found;
    root->GetAllInChildren(found, true);
    groundCovers.insert(groundCovers.end(), found.begin(), found.end());
  }
  UpdateVisibility();
}

void GroundCoverManager::UpdateVisibility(const BuildingConfig* buildingConfig, RegionPos buildingPos) {
  for (const auto& cover : groundCovers) {
    if (!cover) continue;
    const engine::Rect area = cover->GetRect();
    const RegionPos pos(static_cast<int>(area.x), static_cast<int>(area.y));
    const RegionPos size(static_cast<int>(area.width), static_cast<int>(area.height));
    const bool isHidden =
        RegionViewUtils::IsRectIntersectingAnyBuilding(area) ||
        (buildingConfig && RegionGrid::DoOverlap(pos, size, buildingPos, RegionGrid::SizeOf(*buildingConfig)));
    cover->Owner().SetActive(!isHidden);
  }
}
