#pragma once

#include "client/combat/scene/entity/EntityListeners.h"

namespace WylCombatSim {
struct SimContextKnob;
}

// What a unit has left, over its head.
class HealthBar : public engine::Component {
 public:
  // True when something has changed. `forced`: also where it looks the same.
  bool UpdateValues(float health, float shieldAmount, bool stunned, bool forced, bool damaged);
  void UpdateColor(int playerIndex);  // for who owns it now
  void UpdateOccupancy(const WylCombatSim::SimContextKnob& simKnob, int occupancy, int playerIdx);
};
