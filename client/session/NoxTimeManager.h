#pragma once

#include "client/core/runtime/Action.h"
#include "engine/core/NeverDestroyed.h"
#include "engine/scene/Component.h"

// The ticks that all countdowns share. OnHuxTick and OnUpdate stop while nobody is logged in, and while the game is
// paused.
class NoxTimeManager {
 public:
  static NoxTimeManager& Instance();

  Hux::Action<> OnHuxTick;     // each second of the server's clock
  Hux::Action<> OnUpdate;      // each frame
  Hux::Action<> OnLateUpdate;  // each frame after all updates, never paused

 private:
  friend class engine::NeverDestroyed<NoxTimeManager>;
  NoxTimeManager() = default;
};

class NoxTimeManagerBehaviour : public engine::Component {
 protected:
  void OnUpdate() override;
  void OnLateUpdate() override;

 private:
  int m_lastHuxTick = -1;
};
