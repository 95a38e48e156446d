#pragma once

#include <map>
#include <memory>

#include "client/kernel/Cog.h"
#include "client/kernel/TShouter.h"

namespace WylCombatSim {
struct SimContextKnob;
}

namespace WylGameplay {

class CombatLordContext;

enum class eCombatInitPhase {
  kCP_MainThreadInitDone,   // everything visible in the battle is loaded
  kCP_LogicThreadInitDone,  // the battle's simulation is ready to begin
};

class ICombatInitPhaseEarlobe {
 public:
  virtual void HandleCombatInitPhaseEvent(WylCombatSim::SimContextKnob& simKnob, eCombatInitPhase phase) = 0;

 protected:
  ~ICombatInitPhaseEarlobe() = default;
};

// Finds the CombatLordContext of a simulation, and tells listeners when parts of a battle's preparation are done.
class CombatLordCog : public WylCommon::Cog<CombatLordCog> {
 public:
  void AddContext(const std::shared_ptr<CombatLordContext>& context);  // throws if its simulation already has a context
  void RemoveContext(const CombatLordContext& context);
  std::shared_ptr<CombatLordContext> GetContextForSimKnob(const WylCombatSim::SimContextKnob* simKnob) const;

  void AttachEarlobe(ICombatInitPhaseEarlobe* earlobe) { earlobes.AttachEarlobe(earlobe); }
  void DetachEarlobe(ICombatInitPhaseEarlobe* earlobe) { earlobes.DetachEarlobe(earlobe); }
  void Shout(WylCombatSim::SimContextKnob& simKnob, eCombatInitPhase phase) {
    earlobes.ShoutToLatecomersToo(
        [&](ICombatInitPhaseEarlobe& earlobe) { earlobe.HandleCombatInitPhaseEvent(simKnob, phase); });
  }

 private:
  std::map<const WylCombatSim::SimContextKnob*, std::weak_ptr<CombatLordContext>> contexts;
  WylCommon::TShouter<ICombatInitPhaseEarlobe> earlobes;
};

}  // namespace WylGameplay
