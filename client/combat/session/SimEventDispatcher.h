#pragma once

#include <cstdint>

#include "client/kernel/Cog.h"
#include "client/kernel/TShouter.h"

namespace WylCombatSim {
struct SimContextKnob;
}

enum eSimEventTypes : std::int32_t { kSET_None, kSET_VictoryChanged, kSET_HitTarget, kSET_ScaleEntity };

// What happened in a battle's simulation.
struct SimEvent {
  eSimEventTypes eventType = kSET_None;
  std::int32_t intParam0 = 0;  // of a hit: the hash of the hit unit's configuration
};

// Hears of everything that happens in the battle on the screen.
class ISimEventEarlobe {
 public:
  virtual void SimEvent_Hear(WylCombatSim::SimContextKnob& simKnob, const SimEvent& simEvent) = 0;

 protected:
  ~ISimEventEarlobe() = default;
};

namespace WylGameplay {

// Hands the simulation's events to their listeners.
class SimEventDispatcher : public WylCommon::Cog<SimEventDispatcher> {
 public:
  void AttachEarlobe(ISimEventEarlobe* earlobe) { earlobes.AttachEarlobe(earlobe); }
  void DetachEarlobe(ISimEventEarlobe* earlobe) { earlobes.DetachEarlobe(earlobe); }
  void ShoutEvent(WylCombatSim::SimContextKnob& knob, const SimEvent& event) {
    earlobes.Shout([&](ISimEventEarlobe& earlobe) { earlobe.SimEvent_Hear(knob, event); });
  }

 private:
  WylCommon::TShouter<ISimEventEarlobe> earlobes;
};

}  // namespace WylGameplay
