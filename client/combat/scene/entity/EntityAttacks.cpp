// An entity's attacks and death.

#include "client/combat/scene/effects/DeathBehaviours.h"
#include "client/combat/scene/effects/MissileController.h"
#include "client/combat/scene/effects/VFXHandler.h"
#include "client/combat/scene/entity/Entity.h"
#include "client/combat/scene/entity/Mounts.h"
#include "client/combat/scene/EventManager.h"
#include "client/fx/AudioManager.h"
#include "client/fx/FadePrefabMaterialComponent.h"
#include "client/kernel/GetComponent.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/RulesFacade.h"

using engine::SceneObject;
using engine::Vector3;
using WylGameplay::AudioManager;
using WylGameplay::EventManager;

// SetLogicState calls this only when the state differs from the last record, so a sound is queued
// once per phase and not with every record.
void Entity::UpdateAttackState(SimBridge::eEntityAttackStates attackState) {
  auto* audio = AudioManager::GetInstance();
  if (!audio) return;
  if (attackState == SimBridge::kEAS_PreFire) audio->Queue(*m_entityConfig, "attack");
  if (attackState != SimBridge::kEAS_PostFire) return;
  const std::string reload = m_entityConfig->id + "_reload";
  if (RulesFacade::Instance().rules->AudioConfig.Find(reload)) audio->Queue(reload);
}

bool Entity::GetAttackStateDuration(float& duration, SimBridge::eEntityAttackStates attackState) const {
  duration = 0;
  if (!m_attackConfig) return false;
  const AttackConfig& attack = *m_attackConfig;
  const float burst = attack.PreBurst + attack.PostBurst;
  switch (attackState) {
    case SimBridge::kEAS_PreFire: duration = attack.PreFire; break;
    case SimBridge::kEAS_PreBurst:
    case SimBridge::kEAS_PostBurst: duration = burst; break;
    case SimBridge::kEAS_PostFire: duration = attack.PostFire; break;
    case SimBridge::kEAS_Cooldown:
      // What the other phases leave of the interval. With FireRate 2, PreFire 0.3, a burst of 0.2,
      // ClipSize 3 and PostFire 0.2, this is 2 - (0.3 + 0.6 + 0.2) = 0.9; a wpnSpeedMult of 1.5
      // then shortens it to 0.6.
      duration = m_entityConfig->FireRate -
                 (attack.PreFire + burst * static_cast<float>(m_entityConfig->ClipSize) + attack.PostFire);
      break;
    case SimBridge::kEAS_ChargeAttack: duration = attack.PreChargeAttack; break;
    default: return false;
  }
  if (m_lastInfo.wpnSpeedMult > 0) duration /= m_lastInfo.wpnSpeedMult;
  return true;
}

// ---- Where shots leave and hit the entity

Entity::Socket Entity::FireSocket() {
  // With three sockets the index runs 0, 1, 2, 0. If there are none, at() throws before the modulo
  // could divide by zero.
  SceneObject& socket = *m_vfxSockets.at(m_socketIndex);
  m_socketIndex = (m_socketIndex + 1) % m_vfxSockets.size();
  Socket from{socket.Position(), socket.Rotation()};
  ActivateSocket(socket);
  // Inside a cover, the unit fires through the cover's windows.
  const Entity* cover = FindEntity(m_lastInfo.coverId);
  // The socket has been activated all the same; only the place from which the shot leaves is
  // replaced. Without a cover, or without a suitable window, the socket's own pose stands.
  if (const auto* windows = cover ? cover->Owner().Get<VFXHandler>() : nullptr) {
    if (const auto window = windows->GetBestWindow(*this)) from = {window->position, window->rotation};
  }
  return from;
}

void Entity::ActivateSocket(SceneObject& socket) const {
  if (auto* missile = socket.Get<MissileController>(); missile && m_attackConfig)
    missile->Fire(2 * m_attackConfig->PreBurst);
  if (auto* recoil = socket.GetInParents<RecoilComponent>()) recoil->Activate(false);
}

Vector3 Entity::GetTargetPosition(const Vector3& sourcePos) const {
  if (const auto* handler = Owner().Get<VFXHandler>()) {
    if (const auto hitPoint = handler->GetPosOnTargetRegion(sourcePos)) return *hitPoint;
  }
  // A point LogicRadius above the entity, flight height included: at height 3 with a radius of
  // 0.5, it lies 3.5 above the object's position.
  return GetActualPosition() + Vector3(0, m_entityConfig->LogicRadius, 0);
}

// ---- Death

void Entity::UpdateDead(const EntityInfo& info) {
  const Entity* parent = Parent();
  // A mounted entity dies with its parent, even if its own record does not say so.
  const bool isDead = SimBridge::HasFlag(info.flags, SimBridge::kEF_Dead) || (parent && parent->Dead());
  if (isDead == m_isDead) return;
  m_isDead = isDead;
  if (!isDead) return;

  // The view trails behind the record, so it jumps to the recorded place before the death effects
  // start.
  Owner().SetPosition(m_nextPos);
  FadeOut();
  // A hide still waiting from UpdateVisibility would make the entity vanish before its death has
  // been shown.
  StopRoutine(m_coverTimeout);
  for (OffsetExporter* exporter : WylCommon::GetComponent::All<OffsetExporter>(Owner())) exporter->restoreParent();
  if (auto* events = EventManager::GetInstance()) events->DispatchEvent(EventManager::COMBAT_UNIT_DEATH, info.id);
  // Without a dragged unit, SetCoverIndicatorVisible refuses to show the prompt but still hides
  // it.
  if (m_isCover) SetCoverIndicatorVisible(nullptr, /*visible=*/false);
  SetThreatIndicator(false);
  SetCoverIndicator(false);
  if (auto* audio = AudioManager::GetInstance()) audio->Queue(*m_entityConfig, "die");
  if (m_movementConfig && m_movementConfig->logicalHeight != 0 && m_movementConfig->fallTime > 0) {
    Owner().Add<fx::FallToGround>()->init(*this);
  }
}

// Dissolves the entity in the second half of its death.
void Entity::FadeOut() {
  // With a DeathDuration of 3, the fade waits 1.5 seconds and then takes 1.5.
  const float halfDuration = m_entityConfig->DeathDuration * 0.5f;
  m_visualRoot->Add<FadeMaterialComponent>()->StartFade(halfDuration, halfDuration);
}

void Entity::EnsureDead() {
  if (m_isDead) return;
  EntityInfo last = m_lastInfo;
  last.health = last.shieldAmount = 0;
  SetLogicState(m_lastUpdateFrame, /*deserialized=*/false, last);
}
