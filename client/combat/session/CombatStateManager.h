#pragma once

#include "client/combat/session/SimulacrumAdmin.h"

namespace WylGameplay {

// Tracks the battle's phase, as of the frame on the screen.
class CombatStateManager : public WylCommon::Cog<CombatStateManager>, public IApplySimLogic {
 public:
  static bool ValidForUnitDeploy(const WylCombatSim::SimContextKnob& knob);  // whether units may be deployed now

  void SimLogic_ApplyForeLogicSnapshot(WylCombatSim::SimContextKnob& knob,
                                       const WylCombatSim::SimLogicFrame& frame) override;
  void Cog_Prepare(WylCommon::CogManager& mgrCogs) override;
  void Cog_Finish(WylCommon::CogManager& mgrCogs) override;
};

}  // namespace WylGameplay
