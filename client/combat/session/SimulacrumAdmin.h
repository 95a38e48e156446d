#pragma once

#include "client/combat/sim/SimContextKnob.h"
#include "client/kernel/Cog.h"
#include "client/kernel/TShouter.h"

namespace WylCombatSim {
class SimulacrumDepot;
}

// Receives every frame of a battle when it is shown.
class IApplySimLogic {
 public:
  virtual void SimLogic_ApplyForeLogicSnapshot(WylCombatSim::SimContextKnob& knobCurrent,
                                               const WylCombatSim::SimLogicFrame& frameCurrent) = 0;

 protected:
  ~IApplySimLogic() = default;
};

namespace WylApp {

// Advances simulation time and passes due frames to its listeners.
class SimulacrumAdmin : public WylCommon::Cog<SimulacrumAdmin> {
 public:
  void AttachEarlobe(IApplySimLogic* ear) { shouterSimLogic.AttachEarlobe(ear); }
  void DetachEarlobe(IApplySimLogic* ear) { shouterSimLogic.DetachEarlobe(ear); }

  void Cog_Prepare(WylCommon::CogManager& mgrCogs) override;
  void Cog_Finish(WylCommon::CogManager& mgrCogs) override;
  void Cog_UpdateTickMain(WylCommon::CogManager& mgrCogs, float dt) override;

 private:
  void ProcessForegroundKnob(WylCombatSim::SimContextKnob& knob);
  void ShoutApplyForegroundSnapshot(WylCombatSim::SimContextKnob& knob, const WylCombatSim::SimLogicFrame& frame);

  WylCombatSim::SimulacrumDepot* simDepot = nullptr;
  WylCommon::TShouter<IApplySimLogic> shouterSimLogic;
  int AMT_KETCHUP_PER_CALL = 5;  // maximum number of frames per tick
};

}  // namespace WylApp
