/*
 * Copies the combat state of an applied simulation frame into the knob's user data, where
 * ValidForUnitDeploy reads the phase. Attaching to SimulacrumAdmin in Cog_Prepare brings in the
 * frames, and Cog_Finish ends that.
 */
#include "client/combat/session/CombatStateManager.h"

#include "client/kernel/CogManager.h"

namespace WylGameplay {

void CombatStateManager::Cog_Prepare(WylCommon::CogManager& mgrCogs) {
  mgrCogs.CogMgr_GetCog<WylApp::SimulacrumAdmin>()->AttachEarlobe(this);
}
void CombatStateManager::Cog_Finish(WylCommon::CogManager& mgrCogs) {
  mgrCogs.CogMgr_GetCog<WylApp::SimulacrumAdmin>()->DetachEarlobe(this);
}

void CombatStateManager::SimLogic_ApplyForeLogicSnapshot(WylCombatSim::SimContextKnob& knob,
                                                         const WylCombatSim::SimLogicFrame& frame) {
  knob.userData.combatState = frame.simBlob.simCombatState;
}

bool CombatStateManager::ValidForUnitDeploy(const WylCombatSim::SimContextKnob& knob) {
  const SimBridge::eCombatPhase phase = knob.userData.combatState.phase;
  // The range check relies on the order of the enum: a phase placed between these two also permits
  // deploys.
  return phase >= SimBridge::kCP_Combat1 && phase <= SimBridge::kCP_Overtime;
}

}  // namespace WylGameplay
