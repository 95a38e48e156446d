#pragma once

#include <memory>

#include "client/combat/sim/SimContextKnob.h"
#include "client/kernel/Cog.h"

namespace WylCombatSim {

enum enSimContextEvents { SIMCTXT_Birth, SIMCTXT_Death, SIMCTXT_ToForeBegun, SIMCTXT_ToForeEnded };

// Is notified when battles begin and end: depot->noticeKnobEvent += {this, &BattleLineManager::SimCtxt_Event}.
class ISimContextEarlobe {
 public:
  virtual void SimCtxt_Event(SimContextKnob& knob, enSimContextEvents event) = 0;

 protected:
  ~ISimContextEarlobe() = default;
};

// Holds the current battle's simulation; there is one at most. Main thread.
class SimulacrumDepot : public WylCommon::Cog<SimulacrumDepot> {
 public:
  // Returns null if a simulation already exists, or if it cannot be created.
  std::shared_ptr<SimContextKnob> CreateSimContext(IKnobPhaser* phaseHandler,
                                                   std::shared_ptr<const CombatInstanceData> combatInstanceData,
                                                   SimBridge::enSimContextTypes contextType,
                                                   std::shared_ptr<WylCommon::IProfiler> profiler);
  void DestroyContext();
  void TransitionContextToForeground(SimContextKnob& knob);
  void MarchKnobsThroughTime(float dt);

  const std::shared_ptr<SimContextKnob>& GetCurrentKnob() const { return knobCurrent; }  // null: none
  std::shared_ptr<SimContextKnob> GetKnobById(Wyl::CCDT::SimContextId id) const;
  std::shared_ptr<SimContextKnob> GetKnobById(const Wyl::CCDT::SimContextServerId& id) const;

  void Cog_Prepare(WylCommon::CogManager& mgrCogs) override;

  Hux::Action<SimContextKnob&, enSimContextEvents> noticeKnobEvent;
  DepotFramePool framesPool;

 private:
  void ShoutEvent(enSimContextEvents event);

  std::shared_ptr<SimContextKnob> knobCurrent;
  MemberManager* mgrMembers = nullptr;
  SimLogicThread* mgrThinker = nullptr;
};

}  // namespace WylCombatSim
