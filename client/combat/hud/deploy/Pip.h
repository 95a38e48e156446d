#pragma once

#include <cstdint>

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

namespace WylCombatSim {
struct SimContextKnob;
}

// A place in a cover, in the colour of the side whose unit sits there.
class Pip : public engine::Component {
 public:
  void ClearPipState();
  void SetPipStateOn(const WylCombatSim::SimContextKnob& simKnob, bool on, std::int32_t playerIdx);
  void UpdatePending();
};
