#pragma once

#include <memory>

#include "client/core/simulation/FrameRecord.h"
#include "client/rules/data/CombatInstanceData.h"

// What the screen shows of a battle's simulation.
struct SimContextUserData {
  WylCombatSim::SimCombatState combatState;
};

namespace WylCombatSim {

// A battle's simulation.
struct SimContextKnob {
  static constexpr int TARGET_FPS = 30;  // frames of the simulation in a second

  struct FrameInfoGameplay {
    int frameNumber = -1;  // of the frame on the screen
  };

  std::shared_ptr<const CombatInstanceData> combatInitData;
  SimContextUserData userData;
  FrameInfoGameplay frameInfoGameplay;
};

}  // namespace WylCombatSim
