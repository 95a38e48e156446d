/*
 * Works out which cells of the home base are free and answers whether a building or a position is
 * blocked. Initialize reads the area from the rules, marks the cells under each blocker and paints
 * the result into a texture. The building check reads those marks, so it reflects the blockers as
 * of the last Initialize, while the position check asks the blockers' rectangles directly.
 */
#include "client/region/scene/BuildingBlockerManager.h"

#include <algorithm>

#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/RegionGrid.h"
#include "engine/scene/World.h"

REGISTER_CLASS(BuildingBlocker, GridPatch);
REGISTER_CLASS(BuildingBlockerManager, engine::Component);

void BuildingBlockerManager::Initialize() {
  const auto& region = BalanceDataFacade::Instance().Section(&BalanceData::client_config).RegionConfig;
  origin = {region.BaseOriginX, region.BaseOriginY};
  // A negative bound becomes 0, as the cast to size_t below would turn it into a huge number.
  xsize = std::max(region.InitialBaseBoundsX, 0);
  ysize = std::max(region.InitialBaseBoundsY, 0);
  buildableSpace.assign(static_cast<std::size_t>(xsize) * static_cast<std::size_t>(ysize), true);
  buildingBlockers.clear();
  if (const auto* root = engine::World::Instance().Find("GO_BuildingBlocker")) {
    std::vector<BuildingBlocker*> found;
    root->GetAllInChildren(found);
    buildingBlockers.assign(found.begin(), found.end());
  }
  for (const auto& blocker : buildingBlockers) Block(blocker->GetRect());
  DrawStencil();
}

// Converts to cells relative to the origin and clips them to the area. With origin 10 and xsize 5,
// a blocker at x 8 of width 4 gives left -2 and right 2, so columns 0 and 1 are marked. Clipping
// left before computing right would mark too many.
void BuildingBlockerManager::Block(const engine::Rect& cells) {
  const int left = static_cast<int>(cells.x) - origin.px, bottom = static_cast<int>(cells.y) - origin.py;
  const int right = std::min(left + static_cast<int>(cells.width), xsize);
  const int top = std::min(bottom + static_cast<int>(cells.height), ysize);
  for (int y = std::max(bottom, 0); y < top; ++y) {
    for (int x = std::max(left, 0); x < right; ++x) buildableSpace[y * xsize + x] = false;
  }
}

void BuildingBlockerManager::DrawStencil() {
  // Initialize can run again, so the previous texture is destroyed first. An empty area then
  // leaves the pointer null.
  engine::Destroy(stencil_);
  stencil_ = nullptr;
  if (buildableSpace.empty()) return;
  stencil_ = engine::MakeAsset<engine::Texture>(xsize, ysize, engine::Texture::Format::RGBA32, false);
  stencil_->SetFilter(engine::Texture::Filter::Point);
  for (int y = 0; y < ysize; ++y) {
    for (int x = 0; x < xsize; ++x) {
      stencil_->SetPixel(x, y, IsBlocked(x, y) ? engine::Color{0, 0, 0, 1} : engine::Color{1, 1, 1, 1});
    }
  }
  stencil_->Apply();
}

void BuildingBlockerManager::OnDestroy() {
  engine::Destroy(stencil_);
  stencil_ = nullptr;
}

bool BuildingBlockerManager::IsBuildingIntersectingAnyBlocker(const BuildingConfig& buildingConfig,
                                                              RegionPos buildingPos) const {
  // Besides reporting no blocker, this keeps clamped from getting an upper limit of -1, for which
  // std::clamp is undefined.
  if (buildableSpace.empty()) return false;
  const RegionPos size = RegionGrid::SizeOf(buildingConfig);
  // Both ends are clamped, so at least one cell is tested for a size of 1 or more. With xsize 5, a
  // building of width 3 at column 4 covers 4 to 6 but tests only column 4.
  const auto clamped = [](int cell, int end) { return std::clamp(cell, 0, end - 1); };
  const int left = buildingPos.px - origin.px, bottom = buildingPos.py - origin.py;
  for (int y = clamped(bottom, ysize); y <= clamped(bottom + size.py - 1, ysize); ++y) {
    for (int x = clamped(left, xsize); x <= clamped(left + size.px - 1, xsize); ++x) {
      if (IsBlocked(x, y)) return true;
    }
  }
  return false;
}

bool BuildingBlockerManager::IsPositionIntersectingAnyBlocker(RegionPos pos) const {
  // Works in region coordinates, without subtracting the origin, and skips references that have
  // become null.
  return std::ranges::any_of(buildingBlockers, [&](const auto& blocker) {
    return blocker && blocker->GetRect().Contains(engine::Vector2(pos.px, pos.py));
  });
}
