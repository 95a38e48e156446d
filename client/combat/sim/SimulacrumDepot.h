#pragma once

#include <memory>

#include "client/combat/sim/SimContextKnob.h"
#include "client/kernel/Cog.h"

namespace WylCombatSim {

enum enSimContextEvents { SIMCTXT_Birth, SIMCTXT_Death, SIMCTXT_ToForeBegun, SIMCTXT_ToForeEnded };

// Hears of battles that come and go: depot->noticeKnobEvent += {this, &BattleLineManager::SimCtxt_Event}.
class ISimContextEarlobe {
 public:
  virtual void SimCtxt_Event(SimContextKnob& knob, enSimContextEvents event) = 0;

 protected:
  ~ISimContextEarlobe() = default;
};

// Holds the current battle's simulation; there is one at most. Main thread.
class SimulacrumDepot : public WylCommon::Cog<SimulacrumDepot> {
 public:
  // Null when there is one already, or when it cannot be made.
  std::shared_ptr<SimContextKnob> CreateSimContext(IKnobPhaser* phaseHandler,
                                                   std::shared_ptr<const CombatInstanceData> combatInstanceData,
                                                   SimBridge::enSimContextTypes contextType,
                                                   std::shared_ptr<WylCommon::IProfiler> profiler);
  void DestroyContext();
  void TransitionContextToForeground(SimContextKnob& knob);
  void MarchKnobsThroughTime(float dt);

  const std::shared_ptr<SimContextKnob>& GetCurrentKnob() const { return knobCurrent; }  // or null, like the others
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
