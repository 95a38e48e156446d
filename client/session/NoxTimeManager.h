#pragma once

#include "client/core/runtime/Action.h"
#include "engine/scene/Component.h"

// The ticks that all countdowns share. Those of a second and of a frame stand still while nobody is logged in and while
// the game is paused.
class NoxTimeManager {
 public:
  static NoxTimeManager& Instance();

  Hux::Action<> OnHuxTick;     // the server's clock has come to another second
  Hux::Action<> OnUpdate;      // each frame
  Hux::Action<> OnLateUpdate;  // each frame when everything has moved, always

 private:
  NoxTimeManager() = default;
};

class NoxTimeManagerBehaviour : public engine::Component {
 protected:
  void OnUpdate() override;
  void OnLateUpdate() override;

 private:
  int m_lastHuxTick = -1;
};
