#pragma once

#include "client/core/simulation/FrameRecord.h"
#include "client/kernel/Cog.h"
#include "client/kernel/TShouter.h"

namespace WylCombatSim {
struct SimContextKnob;
}

// Hears of everything that happens in the battle on the screen.
class ISimEventEarlobe {
 public:
  virtual void SimEvent_Hear(WylCombatSim::SimContextKnob& simKnob, const WylCombatSim::SimEvent& simEvent) = 0;

 protected:
  ~ISimEventEarlobe() = default;
};

namespace WylGameplay {

// Hands the simulation's events to their listeners.
class SimEventDispatcher : public WylCommon::Cog<SimEventDispatcher> {
 public:
  void AttachEarlobe(ISimEventEarlobe* earlobe) { earlobes.AttachEarlobe(earlobe); }
  void DetachEarlobe(ISimEventEarlobe* earlobe) { earlobes.DetachEarlobe(earlobe); }
  void ShoutEvent(WylCombatSim::SimContextKnob& knob, const WylCombatSim::SimEvent& event) {
    earlobes.Shout([&](ISimEventEarlobe& earlobe) { earlobe.SimEvent_Hear(knob, event); });
  }

 private:
  WylCommon::TShouter<ISimEventEarlobe> earlobes;
};

}  // namespace WylGameplay
