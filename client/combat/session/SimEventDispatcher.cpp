/*
 * Each frame that SimulacrumAdmin applies carries a list of simulation events, which this code
 * passes on one at a time, in stored order, to the attached ISimEventEarlobe objects. It listens
 * to SimulacrumAdmin from Cog_Prepare until Cog_Finish, so both need that cog to be present.
 */
#include "client/combat/session/SimEventDispatcher.h"

#include "client/kernel/CogManager.h"
#include "engine/core/Log.h"
#include "engine/core/TypeName.h"

namespace WylGameplay {

void SimEventDispatcher::Cog_Prepare(WylCommon::CogManager& mgrCogs) {
  mgrCogs.CogMgr_GetCog<WylApp::SimulacrumAdmin>()->AttachEarlobe(this);
}
void SimEventDispatcher::Cog_Finish(WylCommon::CogManager& mgrCogs) {
  mgrCogs.CogMgr_GetCog<WylApp::SimulacrumAdmin>()->DetachEarlobe(this);
}

void SimEventDispatcher::SimLogic_ApplyForeLogicSnapshot(WylCombatSim::SimContextKnob& knob,
                                                         const WylCombatSim::SimLogicFrame& frame) {
  const WylCombatSim::SimEventInfo& events = frame.simBlob.simEventInfo;
  for (int i = 0; i < events.m_numSimEvents; ++i) ShoutEvent(knob, events.m_simEvents[i]);
}

void SimEventDispatcher::ShoutEvent(WylCombatSim::SimContextKnob& knob, const WylCombatSim::SimEvent& event) {
  earlobes.ShoutToLatecomersToo([&](ISimEventEarlobe& earlobe) {
    // typeid on the reference yields the listener's actual class, so the name identifies the
    // listener and not the interface.
    engine::Guarded([&] { return engine::TypeName(typeid(earlobe)); }, [&] { earlobe.SimEvent_Hear(knob, event); });
  });
}

}  // namespace WylGameplay
