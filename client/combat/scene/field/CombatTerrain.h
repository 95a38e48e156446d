#pragma once

#include "engine/scene/Component.h"

namespace WylCombatSim {

struct SimContextKnob;

// The land of a battle, turned so that the player of this device has his side on the left.
class CombatTerrain : public engine::Component {
 public:
  static CombatTerrain* Instance();  // the newest; null without any

  void PostInitialize(const SimContextKnob& simKnob);  // once it is known who plays
  static bool ShouldRotateTerrain(const SimContextKnob& simKnob);

 protected:
  void OnCreate() override;
  void OnDestroy() override;
};

}  // namespace WylCombatSim
