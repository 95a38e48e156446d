#pragma once

#include "client/ui/window/Window.h"

// Hosts the HUD over the map, and has the place where shards rest that the player wins there.
class WorldModeOverlay : public Hux::Window {
 public:
  void SetupWindow() override;

  static void describe(auto& type) { Fields<&WorldModeOverlay::ShardDooberTarget>(type); }

 private:
  engine::Ref<engine::SceneObject> ShardDooberTarget;
};
