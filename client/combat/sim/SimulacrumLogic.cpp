/*
 * Connects the simulation's members to the application: prepares, updates and finishes them, and
 * passes on the depot's news of battles. The think lock calls are forwarded to the thread member.
 */
#include "client/combat/sim/SimulacrumLogic.h"

#include "client/combat/sim/SimLogicThread.h"
#include "client/kernel/CogManager.h"

namespace WylCombatSim {

SimulacrumLogic::SimulacrumLogic(WylCommon::IApparatus& apparatus) : mgrMembers(apparatus) {
  MemberRegistry_CombatSim::RegisterMembers(mgrMembers);
}

void SimulacrumLogic::SimLogic_AcquireCombatSimThinkLock() { GetMember<SimLogicThread>().AcquireLock(); }
void SimulacrumLogic::SimLogic_ReleaseCombatSimThinkLock() { GetMember<SimLogicThread>().ReleaseLock(); }

void SimulacrumLogic::Cog_Prepare(WylCommon::CogManager& mgrCogs) {
  // Members are prepared before the subscription, so that no battle's birth reaches an unprepared
  // member.
  mgrMembers.PrepareAllMembers();
  mgrCogs.CogMgr_GetCog<SimulacrumDepot>()->noticeKnobEvent += {this, &SimulacrumLogic::NoticeSimContextEvent};
}

void SimulacrumLogic::Cog_Finish(WylCommon::CogManager& mgrCogs) {
  mgrMembers.FinishAllMembers();
  mgrCogs.CogMgr_GetCog<SimulacrumDepot>()->noticeKnobEvent -= {this, &SimulacrumLogic::NoticeSimContextEvent};
}

void SimulacrumLogic::Cog_UpdateTickMain(WylCommon::CogManager&, float dt) {
  mgrMembers.Members_PerformEngineUpdate(dt);
}

// The depot sends birth and death while holding the think lock, so members are notified between
// steps. The foreground events are ignored here.
void SimulacrumLogic::NoticeSimContextEvent(SimContextKnob& knob, enSimContextEvents event) {
  if (event == SIMCTXT_Birth) mgrMembers.MembersNotifyContextBirth(knob);
  if (event == SIMCTXT_Death) mgrMembers.MembersNotifyContextDeath(knob);
}

}  // namespace WylCombatSim
