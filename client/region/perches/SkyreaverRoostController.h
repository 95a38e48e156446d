#pragma once

#include <cstdint>
#include <vector>

#include "client/region/perches/SkyreaverRoostBehaviour.h"

struct SkyreaverRoostRegistered {};  // the controller is available from RegionManager

// Updates all roosts of the home base when armies or the gate's defender change.
class SkyreaverRoostController : public engine::Component, public Hux::Listening {
 public:
  std::vector<engine::Ref<SkyreaverRoostBehaviour>> Roosts;   // by army slot
  engine::Ref<SkyreaverRoostBehaviour> Defender, Unlockable;  // may be left out

  void CelebrateUnlock(float flyDelay, std::int32_t index);  // a mount arrives at slot `index` after `flyDelay` seconds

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
