/*
 * Decides which ground covers are visible, given the buildings, a hovering building and the used
 * ground. Initialize collects the covers once and must run again if covers are added.
 * UpdateVisibility remembers the hovering building, so a later Refresh still takes it into
 * account.
 */
#include "client/region/scene/GroundCoverManager.h"

#include "client/region/data/RegionViewUtils.h"
#include "client/region/scene/TownGround.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/RegionGrid.h"
#include "engine/scene/World.h"

REGISTER_CLASS(GroundCover, GridPatch);
REGISTER_CLASS(GroundCoverManager, engine::Component);

void GroundCoverManager::Initialize() {
  groundCovers.clear();
  for (const auto* root : engine::World::Instance().AllObjects()) {
    if (root->Name() != "GO_GroundCover") continue;
    std::vector<GroundCover*> found;
    // Inactive covers are included, as an earlier pass may have hidden them.
    root->GetAllInChildren(found, engine::Inactive::Included);
    groundCovers.insert(groundCovers.end(), found.begin(), found.end());
  }
  UpdateVisibility();
}

void GroundCoverManager::UpdateVisibility(const BuildingConfig* buildingConfig, RegionPos buildingPos) {
  ghostConfig_ = buildingConfig;
  ghostPos_ = buildingPos;
  Refresh();
}

void GroundCoverManager::Refresh() {
  obstacles_.clear();
  const TownGround* ground = TownGround::Instance();
  for (const auto& cover : groundCovers) {
    if (!cover) continue;
    const engine::Rect area = cover->GetRect();
    engine::Rect neededArea = area;
    // A cover at y = 10 with height 2 and `hides` 3 is hidden by buildings in rows 10 to 14. The
    // obstacle recorded below keeps the height of 2, since people may walk behind it.
    neededArea.height += static_cast<float>(cover->hides);
    const RegionPos pos(static_cast<int>(neededArea.x), static_cast<int>(neededArea.y));
    const RegionPos size(static_cast<int>(neededArea.width), static_cast<int>(neededArea.height));
    const bool isHidden =
        RegionViewUtils::IsRectIntersectingAnyBuilding(neededArea) ||
        (ghostConfig_ && RegionGrid::DoOverlap(pos, size, ghostPos_, RegionGrid::SizeOf(*ghostConfig_))) ||
        (cover->isObstacle && ground && ground->OverlapsUsedGround(*cover));
    cover->Owner().SetActive(!isHidden);
    if (cover->isObstacle && !isHidden) obstacles_.push_back(area);
  }
}
