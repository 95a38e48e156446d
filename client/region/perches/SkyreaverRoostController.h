#pragma once

#include <vector>

#include "client/region/perches/SkyreaverRoostBehaviour.h"

struct SkyreaverRoostRegistered {};  // RegionManager knows the controller now

// All roosts of the home base. It tells them when armies or the gate's defender change.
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
  void OnEnable() override;
  void OnDestroy() override;

 private:
  engine::Routine Begin();
  void updateSkyreaverStates();
  void OnDefenderChanged();

  SkyreaverRoostBehaviour::Context m_context;
};
