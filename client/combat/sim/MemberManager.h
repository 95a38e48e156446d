#pragma once

#include <map>
#include <memory>
#include <vector>

#include "client/combat/sim/ICombatSimMember.h"
#include "client/kernel/IApparatus.h"

namespace WylCombatSim {

// Owns the simulation's members and calls them in the order in which they were attached.
class MemberManager {
 public:
  explicit MemberManager(WylCommon::IApparatus& apparatus) : parentApparatus(apparatus) {}

  WylCommon::IApparatus& GetApparatus() const { return parentApparatus; }

  // `wants`: see enMbrWants. Throws if there already is a member of the same class.
  void AttachMember(std::unique_ptr<ICombatSimMember> member, unsigned wants);
  void DetachMember(ICombatSimMember& member);                       // destroys it; ignored during FinishAllMembers
  ICombatSimMember& FindMember(Wyl::CCDT::ComSimMemberId id) const;  // throws for an id that was never attached
  template <class T>
  T& GetMember() const {
    return dynamic_cast<T&>(FindMember(T::MOD_TAG()));
  }
  template <class T>
  T* GetMember(Wyl::CCDT::ComSimMemberId id) const {  // null if that member is of another class
    return dynamic_cast<T*>(&FindMember(id));
  }

  void PrepareAllMembers();
  void FinishAllMembers();  // in reverse order
  void MembersNotifyContextBirth(SimContextKnob& knob);
  void MembersNotifyContextDeath(SimContextKnob& knob);
  void Members_PerformEngineUpdate(float dt);
  void Members_PerformLogicPrepFrame(float dt, SimContextKnob& knob, SimLogicFrame& frame);
  void Members_PerformLogicPostFrame(float dt, SimContextKnob& knob, SimLogicFrame& frame);

 private:
  WylCommon::IApparatus& parentApparatus;
  std::vector<std::unique_ptr<ICombatSimMember>> listMembers;
  std::vector<ICombatSimMember*> listThinkers;
  std::vector<ICombatSimMember*> listEngineUpdatables;
  std::map<Wyl::CCDT::ComSimMemberId, ICombatSimMember*> mapMembers;
  bool flagInMidstOfFinishing = false;
};

struct MemberRegistry_CombatSim {
  static void RegisterMembers(MemberManager& mgrMembers);
};

}  // namespace WylCombatSim
