#pragma once

#include "client/combat/sim/ICombatSimMember.h"
#include "client/combat/sim/SimLogicFrame.h"

namespace WylCombatSim {

// Reserved for diagnostics of each simulation frame.
class FrameDiagnosticsRelay : public CombatSimMember<FrameDiagnosticsRelay> {};

// Sets a frame's numbers of entities to their maximum. The simulation does not need this, so MemberRegistry_CombatSim
// registers it without logic updates, and it is never called.
class EntityUpdateRelay : public CombatSimMember<EntityUpdateRelay> {
 public:
  void ComSimMember_LogicThinkPrepFrame(MemberManager&, float, SimContextKnob&, SimLogicFrame& frame) override {
    frame.simBlob.entitiesSnapshot.m_numEntityInfos = EntitiesSnapshot::MAX_ENTITIES;
    frame.simBlob.entitiesSnapshot.m_numEntitiesDestroyed = EntitiesSnapshot::MAX_ENTITIES;
  }
};

// Sets a frame's number of events to its maximum. It is not registered.
class SimEventUpdateRelay : public CombatSimMember<SimEventUpdateRelay> {
 public:
  void ComSimMember_LogicThinkPrepFrame(MemberManager&, float, SimContextKnob&, SimLogicFrame& frame) override {
    frame.simBlob.simEventInfo.m_numSimEvents = SimEventInfo::MAX_NUM_EVENTS;
  }
};

}  // namespace WylCombatSim
