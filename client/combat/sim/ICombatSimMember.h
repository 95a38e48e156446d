#pragma once

#include <cstdint>

#include "client/kernel/HasherMurmur.h"
#include "client/kernel/TypedIds.h"
#include "engine/core/TypeName.h"

namespace WylCombatSim {

class MemberManager;
struct SimContextKnob;
struct SimLogicFrame;

enum enMbrWants : unsigned { WANT_None = 0, WANT_EngineUpdates = 2, WANT_LogicUpdates = 4 };

// A component of the code that runs a battle's simulation. MemberRegistry_CombatSim lists all of them.
class ICombatSimMember {
 public:
  virtual ~ICombatSimMember() = default;
  virtual Wyl::CCDT::ComSimMemberId ComSimMember_GetId() const = 0;
  virtual void ComSimMember_Prepare(MemberManager&) {}
  virtual void ComSimMember_Finish(MemberManager&) {}
  // Called on the simulation's thread, before and after the library's step.
  virtual void ComSimMember_LogicThinkPrepFrame(MemberManager&, float /*dt*/, SimContextKnob&, SimLogicFrame&) {}
  virtual void ComSimMember_LogicThinkPostFrame(MemberManager&, float /*dt*/, SimContextKnob&, SimLogicFrame&) {}
  virtual void ComSimMember_EngineUpdateTimestep(MemberManager&, float /*dt*/) {}
  virtual void ComSimMember_NotifyKnobBirth(MemberManager&, SimContextKnob&) {}
  virtual void ComSimMember_NotifyKnobDeath(MemberManager&, SimContextKnob&) {}
};

// The base class of all members: class InputRelay : public CombatSimMember<InputRelay>.
template <class T>
class CombatSimMember : public ICombatSimMember {
 public:
  static Wyl::CCDT::ComSimMemberId MOD_TAG() {
    static const auto tag = static_cast<std::int32_t>(WylCommon::HasherMurmur::HashStr(engine::TypeName<T>()));
    return tag;
  }
  Wyl::CCDT::ComSimMemberId ComSimMember_GetId() const override { return MOD_TAG(); }
};

}  // namespace WylCombatSim
