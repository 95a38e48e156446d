#pragma once

#include <string>

#include "client/combat/session/SimEventDispatcher.h"
#include "engine/scene/Component.h"

namespace WylGameplay {

// Scales the effects of an area power to the radius that the simulation sends.
class EntityUpdateScale : public engine::Component, public ISimEventEarlobe {
 public:
  void SimEvent_Hear(WylCombatSim::SimContextKnob& simKnob, const WylCombatSim::SimEvent& simEvent) override;

 protected:
  void OnCreate() override;
  void OnDestroy() override;
};

}  // namespace WylGameplay

// Names the entity that an object of a scene stands for.
class CombatEntityLocator : public engine::Component {
 public:
  std::string EntityID;

  static void describe(auto& type) { Fields<&CombatEntityLocator::EntityID>(type); }
};
