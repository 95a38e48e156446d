#include "client/combat/scene/field/CombatTerrain.h"

#include "client/combat/session/PlayerManager.h"
#include "client/combat/sim/SimContextKnob.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"

namespace WylCombatSim {

static engine::Ref<CombatTerrain> combatTerrain;

CombatTerrain* CombatTerrain::Instance() { return combatTerrain.Get(); }

// Registers as early as possible, because terrain is rotated before its battle begins, while it is still hidden.
void CombatTerrain::OnCreate() { combatTerrain = this; }

// Keeps a newer terrain registered: the next battle's terrain may be created before this one is destroyed.
void CombatTerrain::OnDestroy() {
  if (combatTerrain == this) combatTerrain = nullptr;
}

void CombatTerrain::PostInitialize(const SimContextKnob& simKnob) {
  const bool isRotated = ShouldRotateTerrain(simKnob);
  engine::log::Info("CombatTerrain: {}", isRotated ? "rotating terrain" : "NOT rotating terrain");
  if (isRotated) Owner().SetRotation(engine::AngleAxis(180, {0, 1, 0}));
}

bool CombatTerrain::ShouldRotateTerrain(const SimContextKnob& simKnob) {
  const auto& players = *WylGameplay::PlayerManager::GetInstance();
  const auto* player = players.getPlayerInfo(simKnob, players.LocalPlayerIndex());
  return player && player->m_side == SimBridge::Side_1;
}

}  // namespace WylCombatSim

REGISTER_CLASS(WylCombatSim::CombatTerrain, engine::Component);
