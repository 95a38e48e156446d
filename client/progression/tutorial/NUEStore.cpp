/*
 * Subscribes to the region, world and sacred site actions in its constructor; the first two lead
 * to AllowAll, while the third sets the look of a freshly loaded site.
 */
#include "client/progression/tutorial/NUEStore.h"

#include "client/progression/tutorial/NUEUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/hud/MenuStore.h"

NUEStore::NUEStore() {
  RegisterHandler(&NUEStore::OnRegion);
  RegisterHandler(&NUEStore::OnWorld);
  RegisterHandler(&NUEStore::HandleSacredSiteFinishedLoading);
}

// At first the site of the island is the other side's.
void NUEStore::HandleSacredSiteFinishedLoading(const NUESacredSiteFinishedLoading& action) {
  using enum SacredSiteControllerBase::VisualState;
  // Without a primary continent context the island counts as not complete, so the state is still
  // set.
  if (!action.controller || NUEUtils::IsNUEIslandComplete()) return;
  action.controller->SetState(LocalPlayerUtils::IsTehlani() ? Kovant_JumpHarvest : Tehlani_JumpHarvest);
}

void NUEStore::AllowAll() { ReactiveViewLayer::Dispatcher::Dispatch(SetNUECurrencyFlags{HUDCurrencyFlags::All}); }
