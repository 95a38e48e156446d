#pragma once

#include "client/combat/session/SimulacrumAdmin.h"

// Is notified of everything that happens in the battle on the screen.
class ISimEventEarlobe {
 public:
  virtual void SimEvent_Hear(WylCombatSim::SimContextKnob& simKnob, const WylCombatSim::SimEvent& simEvent) = 0;

 protected:
  ~ISimEventEarlobe() = default;
};

namespace WylGameplay {

// Passes the simulation's events to their listeners.
class SimEventDispatcher : public WylCommon::Cog<SimEventDispatcher>, public IApplySimLogic {
 public:
  void AttachEarlobe(ISimEventEarlobe* earlobe) { earlobes.AttachEarlobe(earlobe); }
  void DetachEarlobe(ISimEventEarlobe* earlobe) { earlobes.DetachEarlobe(earlobe); }
  void ShoutEvent(WylCombatSim::SimContextKnob& knob, const WylCombatSim::SimEvent& event);

  void SimLogic_ApplyForeLogicSnapshot(WylCombatSim::SimContextKnob& knob,
                                       const WylCombatSim::SimLogicFrame& frame) override;
  void Cog_Prepare(WylCommon::CogManager& mgrCogs) override;
  void Cog_Finish(WylCommon::CogManager& mgrCogs) override;

 private:
  WylCommon::TShouter<ISimEventEarlobe> earlobes;
};

}  // namespace WylGameplay
