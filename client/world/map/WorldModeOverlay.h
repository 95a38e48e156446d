#pragma once

#include "client/army/rallies/RallySummaryStore.h"
#include "client/ui/window/Window.h"

// The window that hosts the HUD over the map. It also defines the position to which shards fly that the player wins
// there. Between two battles of a rally, it closes once the player is in the next one.
class WorldModeOverlay : public Hux::Window {
 public:
  void SetupWindow() override;
  void TeardownWindow() override;

  static void describe(auto& type) { Fields<&WorldModeOverlay::ShardDooberTarget>(type); }

 private:
  void HandleRallySummaryToCombatTransitionComplete(const RallySummaryToCombatTransitionComplete&) { CloseWindow(); }

  engine::Ref<engine::SceneObject> ShardDooberTarget;
};
