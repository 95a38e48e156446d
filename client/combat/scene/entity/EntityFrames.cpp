// Updates an entity's view from the simulation's records.

#include <cmath>

#include "client/combat/scene/effects/DeathBehaviours.h"
#include "client/combat/scene/effects/VFXHandler.h"
#include "client/combat/scene/entity/Covers.h"
#include "client/combat/scene/entity/Entity.h"
#include "client/combat/scene/entity/Mounts.h"
#include "client/combat/scene/entity/QuaternionExtensions.h"
#include "client/combat/scene/entity/SimEntityManager.h"
#include "client/combat/scene/EventManager.h"
#include "client/combat/scene/health/HealthBar.h"
#include "client/combat/scene/looks/CombatMaterialEffects.h"
#include "client/combat/session/PlayerManager.h"
#include "client/fx/AudioManager.h"
#include "client/kernel/GetComponent.h"
#include "client/rules/CombatConfigManager.h"
#include "client/rules/data/EntityRows.h"
#include "engine/core/Time.h"
#include "engine/render/ParticleSystem.h"
#include "engine/scene/World.h"

using engine::Quaternion;
using engine::SceneObject;
using engine::Vector3;
using SimBridge::HasFlag;
using WylGameplay::EventManager;
using WylGameplay::PlayerManager;
using WylGameplay::SimEntityManager;

// Seconds in which an entity glides to its new position after a snapshot.
constexpr float SIM_LERP_TIMEOUT = 0.5f;

static Vector3 PositionOf(const WylCombatSim::EntityInfo& info) {
  return {info.position.x, info.position.y, info.position.z};
}

static Quaternion RotationOf(const WylCombatSim::EntityInfo& info) {
  return QuaternionExtensions::FromBridgeQuat(info.rotation);
}

// The order matters. The steps before m_lastInfo is replaced compare the new record with the old
// one; UpdateOccupants and the steps after it read the new one from there. UpdateTargetTransform
// also has to see m_lastUpdateFrame before it is set, to recognise the first record.
void Entity::SetLogicState(int frame, bool deserialized, const EntityInfo& info) {
  UpdateTargetTransform(deserialized, info);
  const int changedFlags = info.flags ^ m_lastInfo.flags;
  const bool isFirst = m_lastUpdateFrame < 0;
  m_lastUpdateFrame = frame;
  const bool hasMoved = UpdateCover(info);
  for (const auto& listener : m_entityInfoListeners) {
    if (listener) listener->UpdateFromEntityInfo(info);
  }
  UpdateDamageFlash(info);
  UpdateHealthBar(info);
  // For the first record each set flag counts as a change, whatever m_lastInfo held before.
  if (isFirst || changedFlags != 0) UpdateFlags(isFirst ? info.flags : changedFlags, info.flags);
  for (const auto& animation : m_freeAnims) {
    if (animation && HasFlag(info.flags, animation->m_trigger)) animation->SetEnabled(true);
  }
  const SimBridge::eEntityAttackStates lastAttackState = isFirst ? SimBridge::kEAS_None : m_lastInfo.attackState;
  const int lastOccupants = isFirst ? 0 : m_lastInfo.occupants;
  m_lastInfo = info;
  if (info.occupants != lastOccupants) UpdateOccupants();
  // Runs with every record, because the dragged card can change while the cover's own record stays
  // the same.
  UpdateCoverPrompt();
  if (info.attackState != lastAttackState) UpdateAttackState(info.attackState);
  UpdateDead(info);
  const auto hasChanged = [&](SimBridge::eEntityFlags flag) {
    return HasFlag(changedFlags, flag) || (isFirst && Has(flag));
  };
  if (hasMoved || hasChanged(SimBridge::kEF_Invisible) || hasChanged(SimBridge::kEF_Hidden)) UpdateVisibility();
}

// ---- Position

void Entity::UpdateTargetTransform(bool deserialized, const EntityInfo& info) {
  const Vector3 position = PositionOf(info);
  // A glide that is still running is not restarted by another snapshot; only its goal moves.
  // Setting m_lerpedTime keeps the time before the snapshot from being counted as part of the
  // glide.
  if (m_simLerp <= 0 && deserialized && Owner().Position() != position) {
    m_simSource = Owner().Position();
    m_simLerp = SIM_LERP_TIMEOUT;
    m_lerpedTime = engine::time::Game();
  }
  m_nextPos = position;
  m_nextScale = m_configScale * info.scale;
  const Quaternion newRotation = RotationOf(info);
  if (m_lastUpdateFrame >= 0 && newRotation == RotationOf(m_lastInfo)) return;
  // Only the heading comes from the simulation.
  const Vector3 currentAngles = engine::ToEuler(m_visualRoot->Rotation());
  // A tilt of the model is kept: with angles (10, 90, 0) and a recorded heading of 180, the goal
  // is (10, 180, 0).
  m_nextRot = engine::FromEuler({currentAngles.x, engine::ToEuler(newRotation).y, currentAngles.z});
  m_isTurning = true;
}

void Entity::DoUpdateFrameLerp() {
  if (m_lastUpdateFrame < 0) return;
  const float now = engine::time::Game();
  Vector3 goal = m_nextPos;
  if (m_simLerp > 0) {
    m_simLerp -= now - m_lerpedTime;
    // The weight of the old position falls with the time left: 0.1 seconds into the glide of 0.5,
    // it is 0.4 / 0.5 = 0.8. Once no time is left, the goal is simply the recorded position.
    if (m_simLerp > 0) goal = engine::Lerp(m_nextPos, m_simSource, m_simLerp / SIM_LERP_TIMEOUT);
  }
  m_lerpedTime = now;

  // The parent of all entities stays at the origin, so their local position equals their world position, and is cheaper
  // to read.
  const Vector3 position = Owner().LocalPosition();
  const float distance = glm::distance(goal, position);
  // Each record closes a tenth of the gap, or nine tenths for projectiles: from 10 units away, 9
  // remain, or 1. Entities other than projectiles stop within 0.1 of the goal instead of creeping
  // on.
  if (m_isProjectile || distance > 0.1f) {
    Owner().SetLocalPosition(engine::Lerp(position, goal, m_isProjectile ? 0.9f : 0.1f));
  }
  const float rotationDot = m_isTurning ? Turn() : 1;
  if (Owner().LocalScale().x != m_nextScale) Owner().SetLocalScale(Vector3(m_nextScale));
  for (const auto& listener : m_entityMotionListeners) {
    if (!listener) continue;
    listener->RegisterDistanceMoved(m_nextScale, distance);
    listener->RegisterAngleTurned(m_nextScale, 2 * rotationDot);
  }
}

// Turns halfway to the target rotation. Returns the dot product of both rotations; it is 1 or -1 if they were equal.
float Entity::Turn() {
  const Quaternion rotation = m_visualRoot->Rotation();
  const float rotationDot = glm::dot(m_nextRot, rotation);
  constexpr float kSameRotation = 0.999999f;
  // The dot product is the cosine of half the angle between the two, and q and -q are the same
  // rotation, hence the absolute value. A turn of 90 degrees leaves 45, then 22.5, and ends here
  // at about 0.16 degrees.
  m_isTurning = std::abs(rotationDot) < kSameRotation;
  if (m_isTurning) m_visualRoot->SetRotation(engine::Slerp(rotation, m_nextRot, 0.5f));
  return rotationDot;
}

Vector3 Entity::GetActualPosition() const {
  return Owner().Position() + Vector3(0, m_movementConfig ? m_movementConfig->logicalHeight : 0, 0);
}

float Entity::GetScaledRadius() const {
  return m_entityConfig->LogicRadius * (m_entitySetupConfig ? m_entitySetupConfig->Scale : 1);
}

Entity* Entity::FindEntity(EntityId id) const {
  // An empty id, or a call before the simulation is known, gives null, so callers have to check.
  return id && m_simKnob ? SimEntityManager::GetInstance()->GetEntity(*m_simKnob, id) : nullptr;
}

// ---- In covers

bool Entity::UpdateCover(const EntityInfo& info) {
  const bool isNew = info.coverId != m_lastInfo.coverId;
  if (isNew && info.coverId) {
    TakeCoverPosition(info.coverId);
  } else if (isNew) {
    // On leaving, the object first jumps to where its model stands; only then is the model's
    // offset cleared. The other way round, the model's place in the cover would be lost and the
    // entity would reappear at the object's old position.
    Owner().SetPosition(m_visualRoot->Position());
    m_visualRoot->SetLocalPosition(Vector3(0));
    m_visualRoot->SetLocalScale(Vector3(1));
    m_coverTransform = nullptr;
    m_isHiddenInCover = false;
  }
  if (m_coverTransform) {
    // Repeated with every record, because the object goes on moving and would carry the model away
    // from its place.
    m_visualRoot->SetPosition(m_coverTransform->Position());
    m_visualRoot->SetLocalScale(m_coverTransform->LocalScale());
  }
  return isNew;
}

void Entity::TakeCoverPosition(EntityId coverId) {
  const Entity* cover = FindEntity(coverId);
  auto* positions = cover ? cover->Owner().GetInChildren<CoveredVisualPosition>() : nullptr;
  m_coverTransform = positions ? positions->GetTransformOverride() : nullptr;
  // A cover without a marked position, or one that is not found, makes UpdateVisibility hide the
  // unit.
  m_isHiddenInCover = positions == nullptr;
}

void Entity::UpdateOccupants() {
  if (m_entityConfig->Capacity != 0 && m_coverComponent) {
    m_coverComponent->UpdateIndicators(*this, m_lastInfo.occupants);
  } else if (m_healthBar) {
    m_healthBar->UpdateOccupancy(*m_simKnob, m_lastInfo.occupants, m_playerIndex);
  }
}

// Shows a cover's indicator while its owner drags a card whose unit could enter the cover.
void Entity::UpdateCoverPrompt() {
  if (!m_isCover || !m_isLocalPlayer || Has(SimBridge::kEF_Invisible)) return;
  const auto& draggedConfigs = m_simKnob->userData.deployBarInfo.m_currentEntityConfig;
  const auto draggedConfig = draggedConfigs.find(m_playerIndex);
  // An entry with a null config, or a unit without cover attributes, hides the prompt. No entry at
  // all leaves it as it is.
  if (draggedConfig != draggedConfigs.end())
    SetCoverIndicatorVisible(draggedConfig->second,
                             draggedConfig->second && !draggedConfig->second->CoverAttributes.empty());
}

void Entity::SetCoverIndicatorVisible(const EntityConfig* dragged, bool visible) {
  const bool canEnter = dragged && !m_isDead && Has(SimBridge::kEF_HasVacancy) &&
                        m_entityConfig->IntersectsAttribute(dragged->CoverAttributesArray());
  // The check applies to showing only, so hiding works without a dragged unit. The arrow is used
  // without a check of its own, so it must exist whenever m_intentCircle does.
  if ((visible && !canEnter) || !m_intentCircle) return;
  Show(m_intentCircle, visible);
  m_coverArrow->SetWillCover(visible);
}

// ---- Visibility and effects

void Entity::Show(const engine::Ref<SceneObject>& object, bool active) {
  // Accepts an empty reference and skips a call that would change nothing, so it can be used with
  // every record.
  if (object && object->IsActive() != active) object->SetActive(active);
}

void Entity::UpdateVisibility() {
  if (Has(SimBridge::kEF_Invisible)) return SetVisible(false);
  // Compares the player itself, because m_isLocalPlayer would also count the units of allies as
  // own.
  const bool isOwn = m_playerIndex == PlayerManager::GetInstance()->LocalPlayerIndex();
  if (!m_isHiddenInCover) return SetVisible(!Has(SimBridge::kEF_Hidden) || isOwn);
  // A unit hidden by its cover stays in view for CoverEnterTime, then disappears. Stopping the
  // earlier routine leaves one countdown at a time.
  StopRoutine(m_coverTimeout);
  m_coverTimeout = StartRoutine([this]() -> engine::Routine {
    const auto& config = config::CombatConfigManager::Instance()->Data;
    co_await engine::Seconds(config ? config->CoverEnterTime : 0);
    SetVisible(false);
  });
}

void Entity::SetVisible(bool visible) {
  // Cancels a hide that is still waiting; otherwise a unit that has just left its cover would
  // disappear again.
  if (m_coverTimeout.IsRunning()) StopRoutine(m_coverTimeout);
  if (auto* events = EventManager::GetInstance()) {
    events->DispatchEvent(EventManager::COMBAT_UNIT_VISIBILITY, {Id(), visible});
  }
  for (auto* renderer : WylCommon::GetComponent::All<engine::Renderer>(Owner())) {
    if (!renderer->Owner().GetInParents<engine::ParticleSystem>()) renderer->SetEnabled(visible);
  }
}

void Entity::SetPowerHighlight(bool enable) {
  if (m_matEffect) m_matEffect->SetPowerHighlight(enable);
}

// Mounted entities flash together with their parent.
void Entity::UpdateDamageFlash(const EntityInfo& info) {
  bool isPoisoned = HasFlag(info.flags, SimBridge::kEF_Poisoned);
  bool isDamaged = HasFlag(info.flags, SimBridge::kEF_Damaged);
  if (const Entity* parent = Parent(); parent && !isPoisoned) {
    // Read from the parent's own last record. Poison on either of the two suppresses the flash.
    isPoisoned = parent->Has(SimBridge::kEF_Poisoned);
    isDamaged = isDamaged || parent->Damaged();
  }
  const auto& config = config::CombatConfigManager::Instance()->Data;
  if (!isDamaged || isPoisoned || !m_matEffect || !config) return;
  const auto& colors = config::CombatColors::Instance();
  const engine::Color& color = m_isLocalPlayer ? colors.FlashDamage_Local : colors.FlashDamage_Enemy;
  constexpr float kGlare = 4;
  m_matEffect->Flash(config->DamageFlashDuration,
                     {color.r * kGlare, color.g * kGlare, color.b * kGlare, color.a * kGlare});
}

void Entity::UpdateHealthBar(const EntityInfo& info) {
  if (!m_healthBar) return;
  if (info.playerIdx != m_playerIndex) {
    m_playerIndex = info.playerIdx;
    m_healthBar->UpdateColor(m_playerIndex);
  }
  m_healthBar->UpdateValues(info.health, info.shieldAmount, HasFlag(info.flags, SimBridge::kEF_Stun), /*forced=*/false,
                            HasFlag(info.flags, SimBridge::kEF_Damaged));
  Show(m_healthBar->m_convertedIndicator, HasFlag(info.flags, SimBridge::kEF_Converted));
}

void Entity::UpdateFlags(int changed, int flags) {
  // The first argument decides whether a step runs, the second which value it gets: with changed
  // 0b101 and flags 0b100, one step gets true and another false.
  const auto ifChanged = [&](SimBridge::eEntityFlags flag, auto&& apply) {
    if (HasFlag(changed, flag)) apply(HasFlag(flags, flag));
  };
  ifChanged(SimBridge::kEF_Marked, [this](bool isMarked) {
    if (auto* events = EventManager::GetInstance()) {
      events->DispatchEvent(EventManager::COMBAT_UNIT_MARKED, {engine::Ref<Entity>(this), isMarked});
    }
  });
  ifChanged(SimBridge::kEF_Aiming, [this](bool isAiming) { Owner().Send("AimComponentUpdateState", isAiming); });
  ifChanged(SimBridge::kEF_Charging, [this](bool isCharging) { Owner().Send("StreakHelperUpdateState", isCharging); });
  ifChanged(SimBridge::kEF_Burning, [this](bool isBurning) {
    // Created when burning first changes and from then on only shown or hidden. If the asset is
    // missing, the reference stays empty, Show ignores it, and the next change tries again.
    if (!m_vfxBurningObj) {
      const SceneObject* fire = SimEntityManager::GetInstance()->Assets().get("ent_vfx_fire_01_pre");
      if (fire) m_vfxBurningObj = fire->Instantiate(GetActualPosition(), engine::kNoRotation, m_visualRoot.Get());
    }
    Show(m_vfxBurningObj, isBurning);
  });
  // Steps that work without material effects have to stand above this line.
  if (!m_matEffect) return;
  ifChanged(SimBridge::kEF_Poisoned, [this](bool isPoisoned) { m_matEffect->SetPoisonGlaze(isPoisoned); });
  ifChanged(SimBridge::kEF_Slowed, [this](bool isSlowed) { m_matEffect->SetSlowedGlaze(isSlowed); });
}
