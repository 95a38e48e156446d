#include "client/world/map/WorldModeOverlay.h"

#include "client/fx/rewards/DooberManager.h"

REGISTER_CLASS(WorldModeOverlay, Hux::Window);

void WorldModeOverlay::SetupWindow() {
  Window::SetupWindow();
  DooberManager::DooberAnchors.RegisterDooberAnchor(DooberAnchorsContainer::DOOBER_TYPE_SHARD,
                                                    ShardDooberTarget->Position());
}
