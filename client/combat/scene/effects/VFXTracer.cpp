/*
 * Fires the visible projectiles of a shot and moves each from source to destination.
 * CreateTracerMult takes a tracer object per projectile, and Init fixes its source, destination,
 * flight time and effects in an order where each step needs the one before. OnLateUpdate then
 * waits out the delay, flies, shows the impact once, and lets trail and particles fade before it
 * gives the object back. A set m_fxConfig marks a tracer in use; Reset clears it and releases the
 * effects, so the object can serve another shot.
 */
#include "client/combat/scene/effects/VFXTracer.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "client/combat/scene/effects/VFXHandler.h"
#include "client/combat/scene/entity/Entity.h"
#include "client/combat/scene/field/CombatCameraManager.h"
#include "client/combat/scene/looks/CombatColors.h"
#include "client/combat/scene/looks/ReticleController.h"
#include "client/fx/VFXManager.h"
#include "client/kernel/GetComponent.h"
#include "client/rules/data/EntityRows.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/ParticleSystem.h"

using engine::Quaternion;
using engine::SceneObject;
using engine::Vector3;

REGISTER_CLASS(VFXTracer, engine::Component);

static SceneObject* MakeEffect(const std::string& name, const Vector3& position, const Quaternion& rotation) {
  constexpr int kMaxEffects = 1000;
  return name.empty() ? nullptr : VFXManager::CreateFX(name, position, rotation, Vector3(1), {}, kMaxEffects);
}

// ---- Firing

void VFXTracer::CreateTracerMult(Entity& entity, const Vector3& position) {
  const EntityFXConfig* effects = entity.GetFXConfig();
  if (!effects) {
    return engine::log::Error("ERROR: VFXTracer.CreateTracerMult: fxConfig is null for {}", entity.ObjectName());
  }
  if (!entity.ReadyForVFX()) return engine::log::Error("ERROR: VFXTracer.CreateTracerMult: !ReadyForVFX");
  // SetDestination uses the target without a check, so a shot without one must end here.
  if (!entity.Target()) return;
  // An Amount of 0 still fires one projectile. Amount 3 with Frequency 0.1 gives launch delays of
  // 0, 0.1 and 0.2 seconds.
  for (int i = 0; i < std::max(effects->Amount, 1); ++i) {
    SceneObject* effect = MakeEffect(kTemplate, position, engine::kNoRotation);
    if (auto* tracer = effect ? effect->Get<VFXTracer>() : nullptr) {
      tracer->Init(entity, effects->Frequency * static_cast<float>(i));
    }
  }
}

void VFXTracer::Init(Entity& entity, float delay) {
  m_fxConfig = entity.GetFXConfig();
  m_attackConfig = entity.Attack();
  m_target = entity.Target();
  m_isLocal = entity.IsLocalPlayer();
  m_delayTime = delay;
  m_directAtPos = m_attackConfig && m_attackConfig->Behavior == "DirectAtPosition";
  m_directAtTarget = m_attackConfig && m_attackConfig->Behavior == "DirectAtTarget";
  // Must run before the object is moved: if the fire bone is missing, SetSource falls back to the
  // position at which the object was created, and the next line overwrites that.
  SetSource(entity);
  Owner().SetPosition(m_sourcePos);
  Owner().SetRotation(m_rotation);
  SetDestination(entity);
  const float speed = m_fxConfig->Speed;
  // A positive PreBurst sets the flight time whatever the distance; otherwise 20 units at speed 40
  // take 0.5 seconds. The time is not recomputed in flight, so a projectile that follows a moving
  // target changes its speed, not its moment of impact.
  m_preHitTime = m_attackConfig && m_attackConfig->PreBurst > 0 ? m_attackConfig->PreBurst
                 : speed != 0                                   ? glm::distance(m_destPos, m_sourcePos) / speed
                                                                : 0;
  CreateEffects(entity);
  // Comes after CreateEffects, which determines m_tailTime. A delay of 0.2, a flight of 0.5 and a
  // tail of 1 keep the tracer for 1.7 seconds.
  VFXManager::SetVFXDuration(kTemplate, &Owner(), m_delayTime + m_preHitTime + m_tailTime);
}

static const SceneObject* FindFireBone(const Entity& entity, const std::string& name) {
  const auto* handler = entity.Owner().Get<VFXHandler>();
  // An entity without a handler of its own, such as a unit inside another, uses its parent's
  // bones. If it has a handler that lacks the bone, the parent is not searched.
  if (!handler && entity.Parent()) handler = entity.Parent()->Owner().Get<VFXHandler>();
  if (!handler) return nullptr;
  for (const auto& bone : handler->Bones) {
    if (!bone) {
      engine::log::Error("ERROR! VFXHandler has null bones for Entity = {}", handler->ObjectName());
    } else if (bone->Name() == name) {
      return bone.Get();
    }
  }
  return nullptr;
}

void VFXTracer::SetSource(Entity& entity) {
  m_rotation = entity.Owner().Rotation();
  m_sourcePos = entity.Owner().Position();
  // Sockets take precedence over the bone and supply both position and rotation. A bone supplies
  // just the position; the rotation then depends on whether the shot flies in an arc.
  if (entity.HasSockets()) {
    const Entity::Socket socket = entity.FireSocket();
    m_sourcePos = socket.position;
    m_rotation = socket.rotation;
  } else if (!m_fxConfig->FireBone.empty()) {
    m_rotation = m_fxConfig->Arc ? engine::FromEuler({-45, 0, 0}) : engine::kNoRotation;
    if (const SceneObject* bone = FindFireBone(entity, m_fxConfig->FireBone)) {
      m_sourcePos = bone->Position();
    } else {
      m_sourcePos = Owner().Position();
      engine::log::Warning("VFXTracer: fireBone= {} not found in vfxHandler for {}", m_fxConfig->FireBone,
                           entity.ObjectName());
    }
  }
}

// Chooses where the shot lands. From afar, it may land beside the target.
void VFXTracer::SetDestination(const Entity& entity) {
  m_destPos = m_directAtTarget ? m_target->GetActualPosition()
              : m_directAtPos  ? m_target->GetNextPos()
                               : m_target->GetTargetPosition(m_sourcePos);
  const float range = entity.Config()->AttackRange;
  const float distance = glm::distance(m_destPos, m_sourcePos) - entity.Config()->LogicRadius;
  // The possible miss grows with distance. With range 10, LogicRadius 1 and a target 6 units away
  // the fraction is 0.5, so a RandOffset of 0.4 shifts the height by at most 0.2 either way.
  // Closer than LogicRadius, the clamp leaves no miss at all.
  const float distanceFraction = range > 0 ? engine::Clamp01(distance / range) : 0;
  const auto randomOffset = [distanceFraction](float maxMiss) {
    return maxMiss * distanceFraction != 0
               ? engine::random::Range(-maxMiss * distanceFraction, maxMiss * distanceFraction)
               : 0;
  };
  const float y = randomOffset(m_fxConfig->RandOffset);
  const float x = randomOffset(m_fxConfig->XZRandOffset);
  const float z = randomOffset(m_fxConfig->XZRandOffset);
  // For DirectAtTarget shots this shift affects little more than the flight time, because
  // UpdatePosition replaces the destination with the target's position.
  m_destPos += Vector3(x, y, z);
}

void VFXTracer::CreateEffects(const Entity& entity) {
  const Quaternion mirroring = entity.IsMirrored() ? engine::FromEuler({0, 0, -180}) : engine::kNoRotation;
  // The muzzle flash is not made a child of the tracer, so it stays at the source while the three
  // effects below fly along.
  if (SceneObject* muzzle = MakeEffect(m_fxConfig->FireMuzzleVFX, m_sourcePos, m_rotation * mirroring))
    ActivateReticle(*muzzle);
  m_projObject = MakeEffect(m_fxConfig->FireProjVFX, m_sourcePos, m_rotation);
  m_trailObject = MakeEffect(m_fxConfig->FireTrailVFX, m_sourcePos, m_rotation);
  m_particlesObject = MakeEffect(m_fxConfig->FireParticlesVFX, m_sourcePos, m_rotation);
  for (const auto& effect : {m_projObject, m_trailObject, m_particlesObject}) {
    if (effect) effect->SetParent(&Owner());
  }
  if (m_projObject) VFXManager::SetVFXDuration(m_fxConfig->FireProjVFX, m_projObject.Get(), m_preHitTime);
  // Becomes the longest trail time or particle duration: 0.4 and 1.5 give 1.5. The trail's own
  // duration is set before the particles are counted, so it covers the trails alone.
  m_tailTime = 0;
  if (m_trailObject) {
    for (const auto* trail : WylCommon::GetComponent::All<engine::TrailRenderer>(*m_trailObject)) {
      m_tailTime = std::max(m_tailTime, trail->time);
    }
    VFXManager::SetVFXDuration(m_fxConfig->FireTrailVFX, m_trailObject.Get(), m_preHitTime + m_tailTime);
  }
  if (m_particlesObject) {
    for (const auto* particles : WylCommon::GetComponent::All<engine::ParticleSystem>(*m_particlesObject)) {
      m_tailTime = std::max(m_tailTime, particles->duration);
    }
  }
}

// ---- Flight

void VFXTracer::OnLateUpdate() {
  // Null before Init and after Reset, when there is no shot to move.
  if (!m_fxConfig) return;
  if (m_delayTime > 0) {
    // The frame that uses up the delay does not move the projectile yet; the flight starts with
    // the next one.
    m_delayTime -= engine::time::FrameTime();
    return;
  }
  if (m_preHitTime <= 0) return engine::log::Warning("VFXTracer.Update: PreHitTime  <= 0");
  m_elapsedTime += engine::time::FrameTime();
  if (m_elapsedTime <= m_preHitTime) return UpdatePosition();
  // Runs once, in the first frame past the flight time. The last flight step usually ended short
  // of the destination, so the tracer is put exactly there. Trail and particles stay attached
  // until the tail time is over.
  if (!m_hitDone) {
    m_hitDone = true;
    Owner().SetPosition(m_destPos);
    ReleaseEffect(m_projObject, m_fxConfig->FireProjVFX);
    if (m_target) CreateHitFX();
  } else if (m_elapsedTime > m_preHitTime + m_tailTime) {
    VFXManager::SetVFXExpired(kTemplate, &Owner());
  }
}

void VFXTracer::UpdatePosition() {
  float progress = m_elapsedTime / m_preHitTime;
  // Starts slowly and ends fast: after half the time, the projectile has covered an eighth of the
  // way.
  if (m_fxConfig->ExpLerp) progress = progress * progress * progress;
  // If the target is gone, the projectile heads for the last known position.
  if (m_directAtTarget && m_target) m_destPos = m_target->GetActualPosition();
  Vector3 position = engine::Lerp(m_sourcePos, m_destPos, progress);
  if (m_fxConfig->Arc) {
    const float heightMult = m_fxConfig->ArcHeightMult == 0 ? 1 : m_fxConfig->ArcHeightMult;
    // The arc is highest halfway and returns to zero at the destination. Over 10 units, a
    // multiplier of 0.5 lifts it by 5; a multiplier of 0 counts as 1.
    position.y += heightMult * std::sin(std::numbers::pi_v<float> * progress) * glm::distance(m_destPos, m_sourcePos);
  }
  // Needs the position of the previous frame, so it is computed before the move. Without movement
  // there is no direction to look in, and the old rotation stays.
  const Vector3 direction = position - Owner().Position();
  if (direction != Vector3(0)) Owner().SetRotation(engine::LookRotation(direction));
  Owner().SetPosition(position);
}

// ---- Impact

void VFXTracer::CreateHitFX() {
  const std::string& attributes = m_target->Config()->Attributes;
  if (attributes.empty()) return engine::log::Error("VFXTracer m_target.Config.Attributes == {}", attributes);
  const std::string name(m_fxConfig->GetHitFX(attributes));
  if (name.empty()) return;
  Quaternion rotation = engine::kNoRotation;
  // The target may have moved since the launch, so its position is read again. DirectAtPosition
  // shots keep the point chosen at launch.
  if (m_directAtTarget) {
    m_destPos = m_target->GetActualPosition();
  } else if (!m_directAtPos) {
    m_destPos = m_target->GetTargetPosition(m_sourcePos);
    rotation = engine::LookRotation(m_destPos - m_sourcePos);
  }
  if (SceneObject* impact = MakeEffect(name, m_destPos, rotation)) {
    if (m_fxConfig->HitFX_UseDamageRadius)
      impact->SetLocalScale(Vector3(m_attackConfig ? m_attackConfig->RadiusAoE : 1));
    ActivateReticle(*impact);
  }
  if (m_fxConfig->HitFX_CameraShake != 0) CombatCameraManager::Shake(m_fxConfig->HitFX_CameraShake);
}

void VFXTracer::ActivateReticle(SceneObject& effect) const {
  const float radiusAoE = m_attackConfig ? m_attackConfig->RadiusAoE : 1;
  if (auto* reticle = radiusAoE > 0 ? effect.GetInChildren<ReticleController>(engine::Inactive::Included) : nullptr) {
    // An impact that was scaled to the damage radius passes its scale on to its children. A
    // reticle of radius 1 then has the right size, where the full radius would be applied twice.
    const float radius = m_fxConfig->HitFX_UseDamageRadius ? 1 : radiusAoE;
    reticle->CreateReticles(radius, radius, &effect);
  }
  std::vector<ReticleColor*> reticleColors;
  effect.GetAllInChildren(reticleColors, engine::Inactive::Included);
  for (ReticleColor* color : reticleColors) color->SetReticleColor(config::CombatColors::ReticleColorFor(m_isLocal));
}

// Releases an effect to the pool, unless it ended before the shot: another shot may already be using it.
void VFXTracer::ReleaseEffect(engine::Ref<SceneObject>& effect, const std::string& name) {
  if (effect && effect->Parent() == &Owner()) {
    // Detaches the effect, so that it no longer moves with the tracer and the parent check above
    // does not match it again.
    effect->SetParent(Owner().Parent());
    VFXManager::SetVFXExpired(name, effect.Get());
  }
  effect = nullptr;
}

void VFXTracer::Reset() {
  // The config holds the names under which the effects are released, so it must be cleared after
  // them. A second call finds it null and releases nothing.
  if (m_fxConfig) {
    ReleaseEffect(m_projObject, m_fxConfig->FireProjVFX);
    ReleaseEffect(m_trailObject, m_fxConfig->FireTrailVFX);
    ReleaseEffect(m_particlesObject, m_fxConfig->FireParticlesVFX);
  }
  m_fxConfig = nullptr;
  m_target = nullptr;
  // Init does not set this flag or the elapsed time. Left over from the last shot, they would make
  // the next one skip its flight and impact.
  m_hitDone = false;
  m_elapsedTime = m_preHitTime = m_tailTime = 0;
}
