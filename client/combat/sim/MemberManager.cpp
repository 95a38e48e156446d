/*
 * Owns the members of the simulation and passes the events of its life on to them. One list holds
 * the ownership and the order, two more hold plain pointers to the members that want logic or
 * engine updates, and a map finds a member by its id. RegisterMembers fills them, after which
 * members are prepared, told about the birth and death of battles, updated, and finally finished.
 */
#include "client/combat/sim/MemberManager.h"

#include <ranges>
#include <stdexcept>

#include "client/combat/sim/FrameDataRelays.h"
#include "client/combat/sim/InputRelay.h"
#include "client/combat/sim/LifeNoticesRelay.h"
#include "client/combat/sim/PVPManager.h"
#include "client/combat/sim/SimChassis.h"
#include "client/combat/sim/SimFablerRelay.h"
#include "client/combat/sim/SimLogicThread.h"
#include "client/combat/sim/WylLoggingPiper.h"

namespace WylCombatSim {

void MemberManager::AttachMember(std::unique_ptr<ICombatSimMember> member, unsigned wants) {
  ICombatSimMember* newMember = member.get();
  // The map is tried first, so a duplicate throws before any list has changed, and the rejected
  // member is destroyed with the parameter.
  if (!mapMembers.emplace(newMember->ComSimMember_GetId(), newMember).second) {
    throw std::invalid_argument("the simulation already has this member: " + engine::TypeName(typeid(*newMember)));
  }
  // Moving the owning pointer leaves the member itself in place, so `newMember` stays valid for
  // the lists below.
  listMembers.push_back(std::move(member));
  if (wants & WANT_LogicUpdates) listThinkers.push_back(newMember);
  if (wants & WANT_EngineUpdates) listEngineUpdatables.push_back(newMember);
}

void MemberManager::DetachMember(ICombatSimMember& member) {
  // FinishAllMembers is iterating over the list at this point, and an erase would invalidate its
  // iterators. The other loops over members have no such check, so a member must not be detached
  // from within them.
  if (flagInMidstOfFinishing) return;
  mapMembers.erase(member.ComSimMember_GetId());
  std::erase(listThinkers, &member);
  std::erase(listEngineUpdatables, &member);
  // Comes last because it destroys the member, whose id and address the lines above use.
  std::erase_if(listMembers, [&member](const auto& each) { return each.get() == &member; });
}

ICombatSimMember& MemberManager::FindMember(Wyl::CCDT::ComSimMemberId id) const { return *mapMembers.at(id); }

void MemberManager::PrepareAllMembers() {
  for (const auto& member : listMembers) member->ComSimMember_Prepare(*this);
}

void MemberManager::FinishAllMembers() {
  flagInMidstOfFinishing = true;
  // Members attached later finish first, so they can still use the ones that were attached before
  // them.
  for (const auto& member : std::views::reverse(listMembers)) member->ComSimMember_Finish(*this);
  flagInMidstOfFinishing = false;
}

void MemberManager::MembersNotifyContextBirth(SimContextKnob& knob) {
  for (const auto& member : listMembers) member->ComSimMember_NotifyKnobBirth(*this, knob);
}

void MemberManager::MembersNotifyContextDeath(SimContextKnob& knob) {
  for (const auto& member : listMembers) member->ComSimMember_NotifyKnobDeath(*this, knob);
}

void MemberManager::Members_PerformEngineUpdate(float dt) {
  for (ICombatSimMember* member : listEngineUpdatables) member->ComSimMember_EngineUpdateTimestep(*this, dt);
}

void MemberManager::Members_PerformLogicPrepFrame(float dt, SimContextKnob& knob, SimLogicFrame& frame) {
  for (ICombatSimMember* member : listThinkers) member->ComSimMember_LogicThinkPrepFrame(*this, dt, knob, frame);
}

void MemberManager::Members_PerformLogicPostFrame(float dt, SimContextKnob& knob, SimLogicFrame& frame) {
  for (ICombatSimMember* member : listThinkers) member->ComSimMember_LogicThinkPostFrame(*this, dt, knob, frame);
}

// Members are called in the order in which they are attached here, but finish in reverse order.
void MemberRegistry_CombatSim::RegisterMembers(MemberManager& mgrMembers) {
  mgrMembers.AttachMember(std::make_unique<SimChassis>(), WANT_None);
  mgrMembers.AttachMember(std::make_unique<SimLogicThread>(), WANT_None);
  mgrMembers.AttachMember(std::make_unique<WylLoggingPiper>(), WANT_EngineUpdates);
  mgrMembers.AttachMember(std::make_unique<LifeNoticesRelay>(), WANT_None);
  mgrMembers.AttachMember(std::make_unique<FrameDiagnosticsRelay>(), WANT_LogicUpdates);
  mgrMembers.AttachMember(std::make_unique<SimFablerRelay>(), WANT_LogicUpdates);
  // Is in both update lists, so it gets the engine's updates as well as the calls before and after
  // each logic step.
  mgrMembers.AttachMember(std::make_unique<InputRelay>(), WANT_EngineUpdates | WANT_LogicUpdates);
  mgrMembers.AttachMember(std::make_unique<EntityUpdateRelay>(), WANT_EngineUpdates);
  mgrMembers.AttachMember(std::make_unique<PVPManager>(), WANT_EngineUpdates);
}

}  // namespace WylCombatSim
