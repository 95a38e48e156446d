#pragma once

#include <vector>

#include "client/core/runtime/Coroutines.h"
#include "client/region/perches/SkyreaverRoostBehaviour.h"

namespace Hux::Zentro {
struct Buff;
}

struct SkyreaverRoostRegistered {};  // RegionManager knows the controller now

// All roosts of the home base. It tells them when armies, what the player has rented or the gate's defender change.
class SkyreaverRoostController : public engine::Component, public Hux::Listening {
 public:
  std::vector<engine::Ref<SkyreaverRoostBehaviour>> Roosts;   // of the armies, by their places
  engine::Ref<SkyreaverRoostBehaviour> Defender, Unlockable;  // may be left out

  void CelebrateUnlock(float flyDelay, std::int32_t index);  // a mount comes to that place, after so many seconds

  static void describe(auto& type) {
    using Controller = SkyreaverRoostController;
    Fields<&Controller::Roosts, &Controller::Defender, &Controller::Unlockable>(type);
  }

 protected:
  void OnStart() override;
  void OnDestroy() override;

 private:
  engine::Routine Begin();
  void updateSkyreaverStates();
  void OnBuffUpdated(const Hux::Zentro::Buff&);
  void OnDefenderChanged();

  SkyreaverRoostBehaviour::Context m_context;
  Hux::Coroutines::Handle buffs_;  // what the latest of them have changed is looked at together
};
