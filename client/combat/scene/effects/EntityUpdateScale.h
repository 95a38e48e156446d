#pragma once

#include "client/combat/session/SimEventDispatcher.h"
#include "engine/scene/Component.h"

namespace WylGameplay {

// Makes the effects of what works on an area as wide as the simulation says.
class EntityUpdateScale : public engine::Component, public ISimEventEarlobe {
 public:
  void SimEvent_Hear(WylCombatSim::SimContextKnob& simKnob, const WylCombatSim::SimEvent& simEvent) override;

 protected:
  void OnCreate() override;
  void OnDestroy() override;
};

}  // namespace WylGameplay
