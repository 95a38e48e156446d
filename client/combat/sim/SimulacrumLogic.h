#pragma once

#include "client/kernel/IApparatus.h"

namespace WylCombatSim {

// Runs the battle simulation on a thread of its own, and lends out the lock that keeps it from thinking.
class SimulacrumLogic : public WylCommon::Cog<SimulacrumLogic>, public WylCommon::ISimLogicHooks {
 public:
  explicit SimulacrumLogic(WylCommon::IApparatus&) {}
  void SimLogic_AcquireCombatSimThinkLock() override {}
  void SimLogic_ReleaseCombatSimThinkLock() override {}
};

}  // namespace WylCombatSim
