/*
 * Glides the line towards the positions it is given, and decides with each call its colour and
 * whether it is shown. OnCreate collects the trail and the tintable materials that OnUpdate and
 * SetLinePos work on; without a LineObject, there are none and both skip that work.
 */
#include "client/combat/scene/field/BattleLine.h"

#include "client/combat/scene/looks/CombatColors.h"
#include "client/combat/session/PlayerManager.h"
#include "client/combat/sim/SimContextKnob.h"
#include "client/kernel/GetComponent.h"
#include "client/rules/CombatConfigManager.h"

REGISTER_CLASS(BattleLine, engine::Component);

static const int kLineTint = engine::Property("_ColorTint").Id();

void BattleLine::OnCreate() {
  if (NoDeployArea) NoDeployArea->SetActive(false);
  if (!LineObject) return;
  m_trail = LineObject->GetInChildren<engine::TrailRenderer>();
  for (auto* renderer : WylCommon::GetComponent::All<engine::Renderer>(*LineObject)) {
    for (const auto& material : renderer->OwnMaterials()) {
      if (material && material->Has(kLineTint)) m_materials.push_back(material);
    }
  }
}

static void Switch(engine::SceneObject& object, bool on) {
  if (object.IsActive() != on) object.SetActive(on);
}

void BattleLine::SetLinePos(const WylCombatSim::SimContextKnob& knob, int side, float x, float y) {
  // Each call covers half of the remaining distance: from 0 towards 8, x becomes 4, 6, then 7. The
  // speed therefore depends on how often this is called.
  pos = {(pos.x + x) / 2, (pos.y + y) / 2, pos.z};
  const auto& combat = config::CombatConfigManager::Instance()->Data;
  const auto& players = *WylGameplay::PlayerManager::GetInstance();
  // Even player indices belong to side 0 and odd ones to side 1, so local player 3 is on side 1.
  const bool isLocal = side == players.LocalPlayerIndex() % 2;
  const bool isEnemySeen =
      (combat && combat->BattleLineEnemyVisible) || knob.simContextType == SimBridge::SIMCTXT_Combat_Sandbox;
  const auto& colors = config::CombatColors::Instance();
  const engine::Color& color = isEnemySeen && !isLocal ? colors.BattleLine_Enemy : colors.BattleLine_Local;
  for (const auto& material : m_materials) {
    // Takes over red, green and blue but keeps the material's own alpha, so a transparent line
    // stays transparent.
    if (material) material->SetColor(kLineTint, {color.r, color.g, color.b, material->GetColor(kLineTint).a});
  }
  Switch(Owner(), isEnemySeen || isLocal);
  // On the local side this must ask for the local player, say 3, and not for the player whose
  // index equals the side, 1.
  const auto* player = players.getPlayerInfo(knob, isLocal ? players.LocalPlayerIndex() : side);
  if (NoDeployArea && player) Switch(*NoDeployArea, player->m_deploying);
  Owner().SetPosition(pos);
}

// Clears the trail when the line turns back, because the trail would cross itself.
void BattleLine::OnUpdate() {
  if (!m_trail) return;
  const float x = m_trail->Owner().Position().x;
  // An unchanged x counts as forward.
  const bool isForward = x >= m_lastPosX;
  if (isForward != m_lastDir) m_trail->Clear();
  m_lastDir = isForward;
  m_lastPosX = x;
}
