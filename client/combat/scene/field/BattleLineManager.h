#pragma once

#include <cstdint>
#include <vector>

#include "client/combat/scene/field/BattleLine.h"
#include "client/combat/session/SimulacrumAdmin.h"
#include "client/combat/sim/SimulacrumDepot.h"

// Draws the lines up to which each side may deploy, and checks positions against them.
class BattleLineManager : public WylCommon::Cog<BattleLineManager>,
                          public WylCombatSim::ISimContextEarlobe,
                          public IApplySimLogic {
 public:
  using Knob = WylCombatSim::SimContextKnob;

  static bool ValidForDeploy(const Knob& knob, std::int32_t playerIdx, float x);

  void Cog_Prepare(WylCommon::CogManager& mgrCogs) override;
  void Cog_Finish(WylCommon::CogManager& mgrCogs) override;
  void SimCtxt_Event(Knob& knob, WylCombatSim::enSimContextEvents event) override;
  void SimLogic_ApplyForeLogicSnapshot(Knob& knob, const WylCombatSim::SimLogicFrame& frame) override;

 private:
  std::vector<engine::Ref<BattleLine>> m_battleLines;  // indexed by side
};
