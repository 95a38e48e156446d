/*
 * Owns the members that make up the simulation and gives other code access to them and to the
 * think lock.
 */
#pragma once

#include "client/combat/sim/MemberManager.h"
#include "client/combat/sim/SimulacrumDepot.h"
#include "client/kernel/IApparatus.h"

namespace WylCombatSim {

// Runs the battle simulation on its own thread, and provides the lock that keeps it from running a step.
class SimulacrumLogic : public WylCommon::Cog<SimulacrumLogic>, public WylCommon::ISimLogicHooks {
 public:
  explicit SimulacrumLogic(WylCommon::IApparatus& apparatus);

  MemberManager& GetMemberManager() { return mgrMembers; }
  ICombatSimMember& FindMember(Wyl::CCDT::ComSimMemberId id) const { return mgrMembers.FindMember(id); }
  template <class T>
  T& GetMember() const {
    return mgrMembers.GetMember<T>();
  }
  template <class T>
  T* GetMember(Wyl::CCDT::ComSimMemberId id) const {
    return mgrMembers.GetMember<T>(id);
  }

  // Each acquire needs one release. No step runs in between, so holding the lock for long delays
  // new frames.
  void SimLogic_AcquireCombatSimThinkLock() override;
  void SimLogic_ReleaseCombatSimThinkLock() override;

  void Cog_Prepare(WylCommon::CogManager& mgrCogs) override;
  void Cog_Finish(WylCommon::CogManager& mgrCogs) override;
  void Cog_UpdateTickMain(WylCommon::CogManager& mgrCogs, float dt) override;

 private:
  void NoticeSimContextEvent(SimContextKnob& knob, enSimContextEvents event);

  // SimulacrumDepot keeps pointers to this manager and its thread member, so it must not use them
  // after this object is destroyed.
  MemberManager mgrMembers;
};

}  // namespace WylCombatSim
