#pragma once

#include "client/army/rallies/RallySummaryStore.h"
#include "client/ui/window/Window.h"

// The window that hosts the HUD over the map. Shards that the player wins on the map fly to a position in this window.
// Between two battles of a rally, it closes once the player is in the next battle.
class WorldModeOverlay : public Hux::Window {
 public:
  void SetupWindow() override;
  void TeardownWindow() override;

  static void describe(auto& type) { Fields<&WorldModeOverlay::ShardDooberTarget>(type); }

 private:
  void HandleRallySummaryToCombatTransitionComplete(const RallySummaryToCombatTransitionComplete&) { CloseWindow(); }

  engine::Ref<engine::SceneObject> ShardDooberTarget;
};
