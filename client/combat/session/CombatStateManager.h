#pragma once

#include "client/combat/session/SimulacrumAdmin.h"

namespace WylGameplay {

// Knows the battle's phase as the frame on the screen has it.
class CombatStateManager : public WylCommon::Cog<CombatStateManager>, public IApplySimLogic {
 public:
  static bool ValidForUnitDeploy(const WylCombatSim::SimContextKnob& knob);  // whether units may be deployed now

  void SimLogic_ApplyForeLogicSnapshot(WylCombatSim::SimContextKnob& knob,
                                       const WylCombatSim::SimLogicFrame& frame) override;
  void Cog_Prepare(WylCommon::CogManager& mgrCogs) override;
  void Cog_Finish(WylCommon::CogManager& mgrCogs) override;
};

}  // namespace WylGameplay
