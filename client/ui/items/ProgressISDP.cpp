/*
 * Adds the progress header to the selector and hands it callbacks that reach the virtual
 * OnProgress and OnFinishNow, so derived providers supply the behaviour.
 */
#include "client/ui/items/ProgressISDP.h"

#include "client/core/runtime/Util.h"
#include "client/ui/items/ItemSelectorUtils.h"

void ProgressISDP::InitUI(engine::SceneObject& parent) {
  progressBar = ItemSelectorUtils::AddHeader<ItemSelectorProgress>(parent);
  auto* meter = Hux::Util::FindComponent<toolkit::ProgressBar>(&progressBar->Owner(), "ProgressMeter");
  progressBar->InitProgress({this, &ProgressISDP::OnProgress}, {this, &ProgressISDP::OnFinishNow},
                            /*showBuyThrough=*/true, userData, meter);
}
