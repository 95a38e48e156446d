#pragma once

#include "engine/scene/Component.h"

namespace WylCombatSim {

struct SimContextKnob;

// The terrain of a battle, rotated so that the local player's side is on the left.
class CombatTerrain : public engine::Component {
 public:
  static CombatTerrain* Instance();  // the newest terrain; null if there is none

  void PostInitialize(const SimContextKnob& simKnob);  // call once the players are known
  static bool ShouldRotateTerrain(const SimContextKnob& simKnob);

 protected:
  void OnCreate() override;
  void OnDestroy() override;
};

}  // namespace WylCombatSim
