#include "client/world/map/BehindSelection.h"

#include "client/region/relocation/BaseMoveStore.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/map/SelectionStore.h"
#include "toolkit/core/Panel.h"

// Whether the player is moving the base on the map. Also checks that the map is open, because a move that was left
// unfinished only ends when the map opens again.
static bool IsMovingBaseOnMap() {
  const auto* tracker = ReactiveViewLayer::ViewStateTracker::Instance();
  return tracker && tracker->AtWorld() && BaseMoveStore::Instance().GetState()->IsMovingBase();
}

static bool IsAnythingSelected() {
  const auto selection = SelectionStore::Instance().GetState();
  return selection->IsHexSelected() || selection->IsEntitySelected() || !selection->SelectedLineEntityID.empty() ||
         IsMovingBaseOnMap();
}

void PutBehindSelection(toolkit::Panel& panel) {
  const engine::SceneObject* parent = panel.Owner().Parent();
  const auto* outerPanel = parent ? parent->GetInParents<toolkit::Panel>() : nullptr;
  if (!outerPanel) return;
  const int overlayDepth =
      static_cast<int>(*QueltWindowLayer::GameplayOverlay()) * Hux::WindowManager::Config.PanelDepthPerLayer;
  panel.depth = IsAnythingSelected() ? overlayDepth - 1 : outerPanel->depth;
}
