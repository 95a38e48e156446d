/*
 * Scales its object to one cell, so that sizes can be given in whole cells, and tints the frame to
 * show whether something is in the way.
 */
#include "client/region/scene/RegionGridMarker.h"

#include "client/core/runtime/Util.h"
#include "client/region/data/RegionViewUtils.h"
#include "engine/render/Renderer.h"

REGISTER_CLASS(RegionGridMarker, engine::Component);

void RegionGridMarker::OnCreate() {
  constexpr float kCell = RegionViewUtils::WORLD_UNITS_PER_REGION_POS_UNIT;
  m_outer = Hux::Util::GetObjectBreadthFirstExactMatch(&Owner(), "outer");
  // SetSize scales "outer" inside this object, so the factors multiply: SetSize(3, 2) covers 3 by
  // 2 cells.
  Owner().SetLocalScale({kCell, 1, kCell});
  SetEncroached(false);
  SetVisible(false);
}

void RegionGridMarker::SetPosition(RegionPos pos) {
  Owner().SetLocalPosition(RegionViewUtils::MapPositionForRegionPos(pos));
}

void RegionGridMarker::SetSize(int xSize, int ySize) {
  if (m_outer) m_outer->SetLocalScale(engine::Vector3(xSize, 1, ySize));
}

void RegionGridMarker::SetEncroached(bool isEncroached) {
  constexpr engine::Color COLOR_OUTER_NORMAL{1, 1, 1, 1}, COLOR_OUTER_ENCROACHED{0.4f, 0, 0, 1};
  auto* frame = Hux::Util::FindComponentUnder<engine::Renderer>(m_outer, "geo");
  // Without a frame or its material, the call has no effect.
  if (!frame || !frame->OwnMaterial()) return;
  frame->OwnMaterial()->SetColor("_ColorTint", isEncroached ? COLOR_OUTER_ENCROACHED : COLOR_OUTER_NORMAL);
}
