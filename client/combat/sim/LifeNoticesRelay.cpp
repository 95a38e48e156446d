/*
 * Attaches the relay to three event sources of the apparatus when the members are prepared, and
 * detaches it in reverse order when they finish.
 */
#include "client/combat/sim/LifeNoticesRelay.h"

#include "client/combat/sim/MemberManager.h"

namespace WylCombatSim {

void LifeNoticesRelay::ComSimMember_Prepare(MemberManager& mgrMembers) {
  WylCommon::IApparatus& apparatus = mgrMembers.GetApparatus();
  apparatus.Apparatus_Cog<WylCommon::AppFlowEvents>()->AttachEarlobe(this);
  apparatus.Apparatus_Cog<WylCommon::GameFlowEvents>()->AttachEarlobe(this);
  apparatus.Apparatus_Cog<WylCommon::SceneFlowEvents>()->AttachEarlobe(this);
}

// The sources were given a plain pointer to this object, so each attachment needs its counterpart
// here, while the relay still exists.
void LifeNoticesRelay::ComSimMember_Finish(MemberManager& mgrMembers) {
  WylCommon::IApparatus& apparatus = mgrMembers.GetApparatus();
  apparatus.Apparatus_Cog<WylCommon::SceneFlowEvents>()->DetachEarlobe(this);
  apparatus.Apparatus_Cog<WylCommon::GameFlowEvents>()->DetachEarlobe(this);
  apparatus.Apparatus_Cog<WylCommon::AppFlowEvents>()->DetachEarlobe(this);
}

}  // namespace WylCombatSim
