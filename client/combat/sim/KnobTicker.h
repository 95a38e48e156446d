#pragma once

#include "client/combat/sim/SimContextKnob.h"
#include "client/combat/sim/SimLogicThread.h"

namespace WylCombatSim {

// Does for a battle what its phase asks for: sets it up, makes its frames, ends it.
class KnobTicker : public ILogicExecutor {
 public:
  KnobTicker(SimContextKnob& simKnob, MemberManager& mgrMembers) : simKnob(simKnob), mgrMembers(mgrMembers) {}

  Wyl::CCDT::SimContextId LogicExec_PertainsToSimContextId() const override { return simKnob.GetInternalIdent(); }
  void LogicExec_Runner() override;

 private:
  bool MayProduce() const;
  void ProduceLogicFrame();
  void Step(SimLogicFrame& frame);

  SimContextKnob& simKnob;
  MemberManager& mgrMembers;
};

}  // namespace WylCombatSim
