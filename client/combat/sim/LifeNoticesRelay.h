/*
 * Receives events from three sources and passes each one straight to the bridge, which converts
 * and sends it. Nothing is queued or filtered here, so the library is called on the thread that
 * raised the event, and only between Prepare and Finish.
 */
#pragma once

#include "client/combat/sim/ICombatSimMember.h"
#include "client/combat/sim/LifeNoticesRelayBridge.h"

namespace WylCombatSim {

// Forwards events of the application, its views and its scenes to the simulation library.
class LifeNoticesRelay : public CombatSimMember<LifeNoticesRelay>,
                         public WylCommon::IAppFlowEarlobe,
                         public WylCommon::IGameFlowEarlobe,
                         public WylCommon::ISceneFlowEarlobe {
 public:
  void ComSimMember_Prepare(MemberManager& mgrMembers) override;
  void ComSimMember_Finish(MemberManager& mgrMembers) override;

  void AppFlow_Event(WylCommon::enAppFlowEvent event) override { bridgeLifeRelay.SendAppFlowEventRelay(event); }
  void GameFlow_Event(WylCommon::enGameFlowEvent event) override { bridgeLifeRelay.SendGameFlowEventRelay(event); }
  // Only the kind of event is passed on; the library does not learn the other two arguments.
  void SceneFlow_Event(WylCommon::enSceneFlowEvent event, int, bool) override {
    bridgeLifeRelay.SendSceneFlowEventRelay(event);
  }

 private:
  SimBridge::LifeNoticesRelayBridge bridgeLifeRelay;
};

}  // namespace WylCombatSim
