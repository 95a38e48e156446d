#pragma once

#include "client/combat/sim/SimContextKnob.h"
#include "client/combat/sim/SimLogicThread.h"

namespace WylCombatSim {

// Runs a battle according to its phase: sets it up, computes its frames, and ends it.
class KnobTicker : public ILogicExecutor {
 public:
  KnobTicker(SimContextKnob& simKnob, MemberManager& mgrMembers) : simKnob(simKnob), mgrMembers(mgrMembers) {}

  Wyl::CCDT::SimContextId LogicExec_PertainsToSimContextId() const override { return simKnob.GetInternalIdent(); }
  void LogicExec_Runner() override;

 private:
  bool CanProduceFrame() const;
  void ProduceLogicFrame();
  void Step(SimLogicFrame& frame);

  SimContextKnob& simKnob;
  MemberManager& mgrMembers;
};

}  // namespace WylCombatSim
