#include "client/combat/channel/CombatSubscriber.h"

#include "client/combat/session/CombatModeInit.h"

namespace WylGameplay {

CombatSubscriber::CombatSubscriber(CombatLordContext&, std::shared_ptr<const CombatModeInit>,
                                   std::shared_ptr<WylCombatSim::SimContextKnob>) {}

CombatSubscriber::~CombatSubscriber() { portalCombatConn->Dispose(); }

void CombatSubscriber::Update() { combatHorologist.Update(); }

void CombatSubscriber::NoticeCombatHasEnded() { desireLiveConnection_ = false; }

}  // namespace WylGameplay
