#pragma once

#include <memory>

#include "client/rules/data/CombatInstanceData.h"

enum eCombatPhase {
  kCP_Uninitialized,
  kCP_WaitingStart,
  kCP_Preview,
  kCP_Combat1,
  kCP_Combat2,
  kCP_Overtime,
  kCP_Summary
};

struct SimCombatState {
  eCombatPhase phase = kCP_Uninitialized;
};

// What the screen shows of a battle's simulation.
struct SimContextUserData {
  SimCombatState combatState;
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
