/*
 * Translates the records of the simulation into animator parameters, and answers events in the
 * clips with particles, tracers, sounds and effects. A record only stores its flags and attack
 * state and sets the playback speed; the next update that isn't paused or stunned passes the
 * stored values to the animator, where they differ from what was last shown. The lengths of single
 * actions are fitted separately, by scaling a clip to the duration from the rules. The event
 * controller shares no state with this and runs when its methods are called.
 */
#include "client/combat/scene/entity/AnimationController.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "client/combat/scene/effects/VFXTracer.h"
#include "client/combat/scene/entity/Entity.h"
#include "client/combat/sim/SimContextKnob.h"
#include "client/fx/AudioManager.h"
#include "client/fx/FadePrefabMaterialComponent.h"
#include "client/fx/VFXManager.h"
#include "client/rules/data/EntityRows.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"

using engine::AnimatorParameter;
using engine::time::FrameTime;
using SimBridge::HasFlag;

REGISTER_CLASS(EntityAnimBaseController, ConfigurableEntityComponent);
REGISTER_CLASS(AnimationController, EntityAnimBaseController);
REGISTER_CLASS(AnimationEventController, ConfigurableEntityComponent);

static const AnimatorParameter kAttacking = "Attacking", kCharging = "Charging", kCheer = "Cheer", kDeath = "Death",
                               kDeploy = "Deploy", kTurnLeft = "TurnLeft", kTurnRight = "TurnRight", kMove = "Move",
                               kTurnBlend = "TurnBlend", kMoveSpeedScale = "MoveSpeedScale",
                               kAttackSpeedScale = "AttackSpeedScale", kChargeSpeedScale = "ChargeAttackSpeedScale",
                               kDeploySpeedScale = "DeploySpeedScale", kDeathSpeedScale = "DeathSpeedScale",
                               kMoveCycleOffset = "MoveCycleOffset", kAttackState = "AttackState",
                               kSpawnType = "SpawnType", kDebugLoop = "DebugLoop";

// ---- Set-up

void AnimationController::OnCreate() {
  m_entity = Owner().GetInParents<Entity>();
  m_animator = Owner().Get<engine::Animator>();
  // Starts with one frame's time instead of zero, so that a record that comes before the first
  // update can already set the playback speed.
  m_updateDeltaTime = FrameTime();
  if (!m_animator) return;
  m_animator->speed = 0;  // until the simulation sends the first record
  m_animator->SetFloat(kMoveSpeedScale, 1);
  // The count is shared by all instances and never starts again. With three controllers,
  // successive units get index 0, 1, 2 and then 0. A null entry still uses up its turn, and the
  // unit keeps the controller that its animator has.
  static std::size_t controllersGiven = 0;
  if (!Controllers.empty()) {
    const std::size_t index = controllersGiven++ % Controllers.size();
    if (Controllers[index]) {
      m_animator->SetController(Controllers[index]);
    } else {
      engine::log::Error("null AnimatorOverrideController at index={} of AnimationController for={}", index,
                         ObjectName());
    }
  }
  // Forced, so that the parameters are written although no record has come yet. Flags in
  // m_forcedFlagsOn are on from here.
  UpdateFlags(0, /*forced=*/true);
}

// Without an entity or its knob the time is 0, so Initialize has to take a new starting time once
// the knob is known.
float AnimationController::GameTime() const {
  return m_entity && m_entity->SimKnob() ? m_entity->SimKnob()->frameInfoGameplay.gameTime : 0;
}

void AnimationController::Initialize(const EntityConfig&, const WylCombatSim::EntityInfo& entityInfo) {
  m_entity = Owner().GetInParents<Entity>();
  m_frameFlags = entityInfo.flags;
  UpdateFlags(m_frameFlags, /*forced=*/true);
  m_simDeltaTime = 0;
  // Without this, the first record would count the whole battle so far as elapsed: a unit created
  // at 90 seconds would get a step of 90 seconds.
  m_lastSimTime = GameTime();
}

void AnimationController::SetLooping(bool bLooping) {
  if (m_animator) m_animator->SetBool(kDebugLoop, bLooping);
}

void AnimationController::DisplayDeployPreview() {
  if (m_animator) m_animator->speed = 0;
}

// ---- Playback speed

void AnimationController::UpdateFromEntityInfo(const WylCombatSim::EntityInfo& entityInfo) {
  // The flags and the attack state are only stored here. OnUpdate hands them to the animator.
  m_frameFlags = entityInfo.flags;
  m_frameAttackState = entityInfo.attackState;
  const float now = GameTime();
  m_simDeltaTime += now - m_lastSimTime;
  m_lastSimTime = now;
  // If the simulation advanced 0.05 seconds while the updates counted 0.1 seconds, the speed is
  // 0.5, and a modifier of 0.5 makes it 0.25. If no update was counted since the last record, the
  // old speed stays.
  if (m_updateDeltaTime > 0 && m_animator) m_animator->speed = m_simDeltaTime / m_updateDeltaTime * m_speedModifier;
  // Both sums are cleared together, because the ratio is right only if they cover the same
  // interval.
  m_simDeltaTime = m_updateDeltaTime = 0;
}

void AnimationController::OnUpdate() {
  if (!m_animator) return;
  // Death overrides a stun, so that a stunned unit can still play its death, but it doesn't
  // override an external pause. The early return also skips the flags and the frame time. After
  // the pause the speed stays 0 until a record sets it again.
  if (m_externalPause || (HasFlag(m_frameFlags, SimBridge::kEF_Stun) && !HasFlag(m_frameFlags, SimBridge::kEF_Dead))) {
    m_animator->speed = 0;
    return;
  }
  UpdateFlags(m_frameFlags, /*forced=*/false);
  UpdateTurning();
  if (m_frameAttackState != m_lastAttackState) UpdateAttackState();
  m_updateDeltaTime += FrameTime();
}

void AnimationController::ApplyMoveSpeedScale(float scale) {
  // Looks at the flags already shown, not at those of the latest record, so the scale fits the
  // parameters that the animator has now.
  if (m_animator) m_animator->SetFloat(kMoveSpeedScale, HasFlag(m_lastFlags, SimBridge::kEF_Moving) ? scale : 1);
}

// Sets the parameter to the clip's length divided by the desired duration: a clip of 1.2 seconds
// that should take 0.6 gets 2. A duration of 0 or less gives 0. If no clip matches, the parameter
// keeps its value. The callers must have checked m_animator.
void AnimationController::ApplyAnimSpeedScale(std::string_view clipName, AnimatorParameter parameter,
                                              float desiredDuration) {
  if (!m_animator->HasOverrides() || !m_entity || !m_entity->Config()) return;
  for (const engine::AnimationClip* clip : m_animator->Clips()) {
    // Only the clip's name is made lowercase, so clipName must be passed in lowercase.
    if (!engine::ContainsText(engine::ToLower(clip->Name()), clipName)) continue;
    return m_animator->SetFloat(parameter, desiredDuration > 0 ? clip->Length() / desiredDuration : 0);
  }
}

// ---- Actions of the unit

void AnimationController::UpdateFlags(int newFlags, bool forced) {
  // A repeated record ends here, which keeps the random choices below from being made again in
  // each frame.
  if (!m_animator || !m_animator->Controller() || (newFlags == m_lastFlags && !forced)) return;
  const int flags = newFlags | m_forcedFlagsOn;
  // A forced pass treats every bit as changed. Otherwise the differing bits count: without forced
  // flags, going from 5 to 6 gives 3, so bits 0 and 1 have changed.
  const int changedFlags = forced ? -1 : flags ^ m_lastFlags;
  const auto hasFlag = [flags](Flag flag) { return HasFlag(flags, flag); };
  // Returns whether the flag changed, not whether it is set. Code that depends on the result
  // therefore also runs when a flag goes off, unless it checks hasFlag too.
  const auto updateParameter = [&](Flag flag, AnimatorParameter parameter) {
    const bool isChanged = HasFlag(changedFlags, flag);
    if (isChanged) m_animator->SetBool(parameter, hasFlag(flag));
    return isChanged;
  };
  updateParameter(SimBridge::kEF_Attacking, kAttacking);
  updateParameter(SimBridge::kEF_Cheering, kCheer);
  float duration = 0;
  if (updateParameter(SimBridge::kEF_Charging, kCharging)) {
    if (!m_entity) {
      engine::log::Info("UpdateFlagsInternal precharge entity == null {}", ObjectName());
    } else if (m_entity->GetAttackStateDuration(duration, SimBridge::kEAS_ChargeAttack)) {
      ApplyAnimSpeedScale("precharge", kChargeSpeedScale, duration);
    }
  }
  // Needs both the change and the set flag, so that a variant is drawn when death begins and not
  // again with later records.
  if (updateParameter(SimBridge::kEF_Dead, kDeath) && hasFlag(SimBridge::kEF_Dead)) Die();
  // Without a deploy animation the flag is ignored, and the parameter is never written.
  if (HasDeployAnim && HasFlag(changedFlags, SimBridge::kEF_Deploying)) {
    if (hasFlag(SimBridge::kEF_Deploying)) Deploy();
    m_animator->SetBool(kDeploy, hasFlag(SimBridge::kEF_Deploying));
  }
  updateParameter(SimBridge::kEF_TurningLeft, kTurnLeft);
  updateParameter(SimBridge::kEF_TurningRight, kTurnRight);
  if (updateParameter(SimBridge::kEF_Moving, kMove)) {
    // A new random offset on each change keeps units that set off together from walking in step.
    m_animator->SetFloat(kMoveCycleOffset, engine::random::Range(0.0f, CycleOffsetMax));
  }
  // Slow and poison together slow the clips just once. While the unit attacks, the modifier is 1,
  // because attack clips have to match the durations of the simulation. A new modifier takes
  // effect with the next record that sets the speed.
  const bool isSlow = hasFlag(SimBridge::kEF_Slowed) || hasFlag(SimBridge::kEF_Poisoned);
  m_speedModifier = isSlow && !hasFlag(SimBridge::kEF_Attacking) ? SlowedMovementMultiplier : 1;
  m_lastFlags = newFlags;
}

void AnimationController::Die() {
  // Draws a variant by adding up the chances. With chances 0.5, 0.3 and 0.2, a value of 0.6 passes
  // the sum 0.5 and stops at 0.8, so the second is chosen. If the chances add up to less than the
  // value, the first variant is used.
  if (m_DeathVariant.original && !m_DeathVariant.variants.empty()) {
    const ChanceClip* chosenVariant = &m_DeathVariant.variants.front();
    const float randomValue = engine::random::Value();
    float sum = 0;
    for (const ChanceClip& variant : m_DeathVariant.variants) {
      sum += variant.chance;
      if (randomValue >= sum) continue;
      chosenVariant = &variant;
      break;
    }
    if (chosenVariant->clip) m_animator->Override(m_DeathVariant.original->Name(), chosenVariant->clip.Get());
  }
  if (m_entity && m_entity->Config()) ApplyAnimSpeedScale("death", kDeathSpeedScale, m_entity->Config()->DeathDuration);
}

void AnimationController::Deploy() {
  if (!m_entity) return engine::log::Info("UpdateFlagsInternal spawn/deploy entity == null {}", ObjectName());
  if (!m_entity->Config()) return;
  // A spawner id of 0 means that no other entity produced the unit. The choice between spawning
  // and deploying must agree in the parameter, the state and the clip name.
  const bool isSpawned = m_entity->SpawnerId() != 0;
  m_animator->SetFloat(kSpawnType, isSpawned ? 1 : 0);
  m_animator->Play(isSpawned ? "Spawn" : "Deploy", engine::random::Range(0.0f, DeployOffsetMax));
  ApplyAnimSpeedScale(isSpawned ? "spawn" : "deploy", kDeploySpeedScale, m_entity->Config()->DeployDelay);
}

void AnimationController::UpdateTurning() {
  // At 10 per second, the turn amount goes from 0 to a full turn pose in 0.1 seconds, and from one
  // side to the other in 0.2.
  const float step = 10 * FrameTime();
  if (HasFlag(m_frameFlags, SimBridge::kEF_TurningLeft)) {
    m_turnAmount -= step;
  } else if (HasFlag(m_frameFlags, SimBridge::kEF_TurningRight)) {
    m_turnAmount += step;
  } else {
    m_turnAmount = engine::MoveTowards(m_turnAmount, 0, step);
  }
  m_turnAmount = std::clamp(m_turnAmount, -1.0f, 1.0f);
  // Eases the blend in and out between 0 and 0.5: an amount of 0.5 gives 0.25, and 1 gives 0.5.
  // The cosine is the same for both directions, so the next line restores the sign.
  const float blend = 0.25f * (1 - std::cos(std::numbers::pi_v<float> * m_turnAmount));
  m_animator->SetFloat(kTurnBlend, m_turnAmount > 0 ? blend : -blend);
}

// Gives the text to look for in clip names, in lowercase as ApplyAnimSpeedScale needs it. Both
// burst phases share one clip, and states not listed here use the attack clip.
static std::string_view ClipOf(SimBridge::eEntityAttackStates state) {
  switch (state) {
    case SimBridge::kEAS_PreFire: return "prefire";
    case SimBridge::kEAS_PreBurst:
    case SimBridge::kEAS_PostBurst: return "burst";
    case SimBridge::kEAS_PostFire: return "postfire";
    default: return "attack";
  }
}

void AnimationController::UpdateAttackState() {
  // The animator receives the numeric value of the state, so renumbering the enum would change
  // what it shows.
  m_animator->SetFloat(kAttackState, static_cast<float>(m_frameAttackState));
  float duration = 0;
  if (m_entity) m_entity->GetAttackStateDuration(duration, m_frameAttackState);
  ApplyAnimSpeedScale(ClipOf(m_frameAttackState), kAttackSpeedScale, duration);
  // Remembering the state makes OnUpdate call this once per change.
  m_lastAttackState = m_frameAttackState;
}

// ---- Animation events

void AnimationEventController::OnCreate() {
  // Keeps the particles from playing before Fire starts them.
  for (const AnimationEventInfo& info : EventInfos) {
    for (const auto& particles : info.ParticleSystems) {
      if (particles) particles->Stop();
    }
  }
}

// Shows a shot, with the effects and sound listed for "WeaponFire". If there are several such entries, the last counts.
void AnimationEventController::Fire(bool manual) {
  const auto found = std::find_if(EventInfos.rbegin(), EventInfos.rend(),
                                  [](const AnimationEventInfo& info) { return info.EventName == "WeaponFire"; });
  // An entry answers either clip events or manual calls, so a unit that gets both shows one shot.
  // Without a matching entry, no tracer is created either.
  if (found == EventInfos.rend() || found->Manual != manual) return;
  for (const auto& particles : found->ParticleSystems) {
    if (particles) particles->Play();
  }
  auto* entity = Owner().GetInParents<Entity>();
  // Only the tracer needs an entity. Particles and sound also work for a model that stands alone.
  if (entity) VFXTracer::CreateTracerMult(*entity, Owner().Position());
  if (found->AudioEvent.empty()) return;
  WylGameplay::AudioManager::DebugQueue("[AnimationEventController]", found->AudioEvent, "Entity",
                                        entity ? std::string_view(entity->ObjectName()) : "-", Owner().Position());
  WylGameplay::AudioManager::Play(found->AudioEvent);
}

void AnimationEventController::DeployFX(const std::string& followBone) {
  const Entity* entity = Owner().GetInParents<Entity>();
  const EntityFXConfig* effects = entity ? entity->GetFXConfig() : nullptr;
  if (!effects || effects->DeployVFX.empty()) {
    return engine::log::Warning("DeployFX called without EntityFX entry for ={}",
                                entity && entity->Config() ? entity->Config()->id : ObjectName());
  }
  const engine::Vector3 position = Owner().Position();
  // The effect lies flat at a fixed height of 0.5, whatever the height of the model.
  engine::SceneObject* effect =
      VFXManager::CreateFX(effects->DeployVFX, {position.x, 0.5f, position.z}, engine::FromEuler({90, 0, 0}),
                           engine::Vector3(1), {}, /*max=*/1000);
  // Effects were found, so the entity isn't null here. If no bone matches, the effect stays where
  // it was created.
  engine::SceneObject* bone = effect ? entity->FindBone(followBone) : nullptr;
  if (bone) effect->GetOrAdd<VFXFollow>().SetNode(bone);
}

void AnimationEventController::SwapToDamageMesh() {
  engine::SceneObject* intactMesh = Owner().Find("normal_mesh");
  engine::SceneObject* damagedMesh = Owner().Find("damage_mesh");
  // Needs both meshes, because hiding the intact one without a replacement would leave a gap in
  // the model.
  if (!intactMesh || !damagedMesh) return;
  intactMesh->SetActive(false);
  damagedMesh->SetActive(true);
}

void AnimationEventController::FadeOut() { Owner().Add<FadeMaterialComponent>(); }
