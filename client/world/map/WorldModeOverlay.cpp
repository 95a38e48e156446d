/*
 * Sets up the target for shards and listens for the end of a rally's transition while the window
 * is set up.
 */
#include "client/world/map/WorldModeOverlay.h"

#include "client/fx/rewards/DooberManager.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/camera/WorldCameraStore.h"

REGISTER_CLASS(WorldModeOverlay, Hux::Window);

void WorldModeOverlay::SetupWindow() {
  Window::SetupWindow();
  DooberManager::DooberAnchors.RegisterDooberAnchor(DooberAnchorsContainer::DOOBER_TYPE_SHARD,
                                                    ShardDooberTarget->Position());
  ReactiveViewLayer::Dispatcher::RegisterHandler(this, &WorldModeOverlay::HandleRallySummaryToCombatTransitionComplete);
}

void WorldModeOverlay::TeardownWindow() {
  // The handler goes before the base class tears the window down, so that no transition can ask
  // for it to close halfway through.
  ReactiveViewLayer::Dispatcher::UnregisterHandler(this,
                                                   &WorldModeOverlay::HandleRallySummaryToCombatTransitionComplete);
  Window::TeardownWindow();
  WorldCameraStore::HideBackground();
}
