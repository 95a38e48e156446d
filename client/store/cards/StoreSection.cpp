/*
 * Fills a titled grid with cards cloned from one prefab: InitSection comes first, because
 * AddItemToGrid uses the prefab it stores, and ResizeToFitChildren last, because it measures the
 * cards present.
 */
#include "client/store/cards/StoreSection.h"

#include "client/core/runtime/Util.h"
#include "client/ui/kit/UIHelper.h"

REGISTER_CLASS(StoreSection, engine::Component);

void StoreSection::InitSection(std::string_view titleText, engine::SceneObject& itemPrefab, bool wantsRefreshButton) {
  gridCardPrefab = &itemPrefab;
  title->SetText(titleText);
  UIHelper::DestroyChildren(grid);
  refreshButton->SetActive(wantsRefreshButton);
}

engine::SceneObject* StoreSection::AddItemToGrid() { return Hux::Util::AddChild(grid, gridCardPrefab); }

void StoreSection::ResizeToFitChildren() {
  const engine::Vector3 size = toolkit::CalculateBounds(*grid, Owner()).size;
  // The width is the grid's alone: a wider title doesn't widen the section.
  Owner().Get<toolkit::Widget>()->SetDimensions(static_cast<int>(size.x), title->Height() + static_cast<int>(size.y));
}
