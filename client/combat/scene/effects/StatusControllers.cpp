/*
 * Turns the health and flags that the simulation reports into visible and audible changes. Each
 * controller compares the new EntityInfo with what it showed last, and acts on the difference.
 * HealthController picks settings by life or death and by the remaining fraction of health.
 * StatusController and SimpleStatusController find the changed flags and apply the configured
 * actions for each of them; both also create tracers when firing begins. A forced update treats
 * every flag as changed, which brings the objects into a known state before the first real change.
 */
#include "client/combat/scene/effects/StatusControllers.h"

#include "client/combat/scene/effects/VFXTracer.h"
#include "client/combat/scene/entity/Entity.h"
#include "client/combat/scene/EventManager.h"
#include "client/combat/scene/looks/CombatColors.h"
#include "client/combat/scene/looks/ReticleController.h"
#include "client/fx/AudioManager.h"
#include "client/fx/VFXManager.h"
#include "client/rules/data/EntityRows.h"
#include "engine/core/Find.h"

using engine::SceneObject;
using WylGameplay::AudioManager;
using WylGameplay::EventManager;

REGISTER_CLASS(HealthController, ConfigurableEntityComponent);
REGISTER_CLASS(StatusController, ConfigurableEntityComponent);
REGISTER_CLASS(SimpleStatusController, engine::Component);

void SetPlaying(const std::vector<engine::Ref<engine::ParticleSystem>>& systems, bool on) {
  for (const auto& particles : systems) {
    // The lists come from scene data, so entries without an object are skipped.
    if (!particles) continue;
    if (on) {
      particles->Play();
    } else {
      particles->Stop();
    }
  }
}

static void SetAllActive(const HealthController::Objects& objects, bool on) {
  for (const auto& object : objects) {
    if (object) object->SetActive(on);
  }
}

// ---- Health

void HealthController::Initialize(const EntityConfig& entityConfig, const WylCombatSim::EntityInfo&) {
  const auto* entity = Owner().GetInParents<Entity>();
  // The entity's own maximum wins over the config's, which serves when no entity is found.
  m_maxHealth = entity ? entity->MaxHealth() : entityConfig.MaxHealth;
}

void HealthController::UpdateFromEntityInfo(const WylCombatSim::EntityInfo& entityInfo) {
  // The stored health starts at -1, so a first update with health 0 still gets through and applies
  // SettingsDead.
  if (entityInfo.health == m_health) return;
  m_health = entityInfo.health;
  // Death returns early, so the settings by fraction are left as they were.
  if (m_health <= 0) return ApplySettings(SettingsDead);
  ApplySettings(SettingsAlive);
  // Without a known maximum there is no fraction to compute, and the division below would be by
  // zero.
  if (m_maxHealth <= 0) return;
  const float fraction = m_health / m_maxHealth;
  // The first match wins. With minimums 0.6, 0.3 and 0, a health of 45 out of 100 gives 0.45,
  // which skips 0.6 and selects 0.3.
  const auto* setting = engine::FindIf(StateSettings, [&](const auto& each) { return fraction >= each.FractionMin; });
  // Particles are switched only on entering another range, so small losses within one range do not
  // restart them.
  if (!setting || setting == m_lastHealthStateSetting) return;
  m_lastHealthStateSetting = setting;
  SetPlaying(setting->ParticleSystemsToEnable, /*on=*/true);
  SetPlaying(setting->ParticleSystemsToDisable, /*on=*/false);
}

void HealthController::ApplySettings(const HealthStateSettings& settings) {
  SetAllActive(settings.ObjectsToEnable, /*on=*/true);
  SetAllActive(settings.ObjectsToDisable, /*on=*/false);
  // The copies are placed in the scene without a parent, and a new set is created at each call.
  for (const auto& prefab : settings.ObjectsToCreate) {
    if (prefab) prefab->Instantiate(Owner().Position(), Owner().Rotation());
  }
  for (const DelayedObjects& delayed : settings.Delayed) {
    // Each entry gets its own routine, so the delays run side by side: entries of 1 and 3 seconds
    // fire 1 and 3 seconds after this call.
    StartRoutine([delayed]() -> engine::Routine {
      co_await engine::Seconds(delayed.delaySeconds);
      SetPlaying(delayed.ParticleSystemsToEnable, /*on=*/true);
      SetPlaying(delayed.ParticleSystemsToDisable, /*on=*/false);
    });
  }
}

void HealthController::DisplayDeployPreview() {
  // Both lists of an entry are stopped, because the preview should show neither side of a health
  // change. The lambda is generic since the entries are of two different types.
  const auto stop = [](const auto& lists) {
    for (const auto& each : lists) {
      SetPlaying(each.ParticleSystemsToEnable, /*on=*/false);
      SetPlaying(each.ParticleSystemsToDisable, /*on=*/false);
    }
  };
  stop(StateSettings);
  stop(SettingsAlive.Delayed);
  stop(SettingsDead.Delayed);
}

// ---- Flags

void StatusController::UpdateFlags(int flags, bool forced) {
  // XOR leaves the bits that differ: 0b101 after 0b100 gives 0b001. A forced update sets every bit
  // instead.
  const int changedFlags = forced ? ~0 : flags ^ m_lastFlags;
  if (changedFlags == 0) return;
  // Stored before the actions run, so the next call compares with these flags.
  m_lastFlags = flags;
  for (int flag = 0; flag < SimBridge::kEF_NUM; ++flag) {
    if (!SimBridge::HasFlag(changedFlags, static_cast<Flag>(flag))) continue;
    const bool isOn = SimBridge::HasFlag(flags, static_cast<Flag>(flag));
    UpdateObjectVisibility(flag, isOn);
    UpdateStatusParticleSystem(flag, isOn);
  }
  // Handled apart from the loop, since firing also needs a repeating routine and a tracer.
  if (SimBridge::HasFlag(changedFlags, SimBridge::kEF_Firing))
    SetFiring(SimBridge::HasFlag(flags, SimBridge::kEF_Firing));
}

void StatusController::UpdateObjectVisibility(int flag, bool enabled) {
  for (const ObjectVisibilityInfo& info : ObjectFlagVisibilityArray) {
    // The comparison acts as an exclusive or: with invertVisibility set, a flag that is off gives
    // false != true, so the objects are shown.
    if (info.EntityFlag == flag) SetAllActive(info.Transforms, enabled != info.invertVisibility);
  }
}

void StatusController::UpdateStatusParticleSystem(int flag, bool enabled) {
  for (const StatusChangeFeedback& action : StatusChangeActions) {
    if (action.EntityFlag != flag) continue;
    SetPlaying(action.ParticleSystems, enabled);
    SetAllActive(action.Prefabs, enabled);
    for (const auto& object : action.Prefabs) {
      // The color depends on the entity's side, which the shared setup of the action does not
      // know.
      if (object) ColorBySide(*object);
    }
  }
}

void StatusController::ColorBySide(SceneObject& object) const {
  const Entity* entity = Owner().GetInParents<Entity>();
  if (!entity || !entity->Config()) return;
  const engine::Color& color = config::CombatColors::ReticleColorFor(entity->IsLocalPlayer());
  // Inactive children count too, because the reticle may be hidden at this moment.
  if (auto* reticle = object.GetInChildren<ReticleController>(engine::Inactive::Included)) {
    // An attack with an area is drawn by its radius, and otherwise the attack range is used. Both
    // are doubled to get the size across: a reach of 4 makes a reticle of 8 by 8.
    const float reach = entity->Attack() ? entity->Attack()->RadiusAoE : entity->Config()->AttackRange;
    reticle->CreateReticles(2 * reach, 2 * reach, nullptr);
    reticle->SetColor(color);
  } else if (auto* tint = object.Get<ReticleColor>()) {
    tint->SetReticleColor(color);
  }
}

void StatusController::SetFiring(bool isFiring) {
  // Stopped first in both cases, so that two loops never run at once and none goes on after firing
  // ends.
  StopRoutine(m_attackStateCoroutine);
  if (!isFiring) return SetPlaying(AttackStateParticles.ParticleSystems, /*on=*/false);
  if (!AttackStateParticles.ParticleSystems.empty()) {
    m_attackStateCoroutine = StartRoutine([this]() -> engine::Routine {
      while (true) {
        // The wait comes first, so the particles play for the first time one interval after firing
        // starts. The loop has no exit of its own and runs until its routine is stopped.
        co_await engine::Seconds(AttackStateParticles.Interval);
        SetPlaying(AttackStateParticles.ParticleSystems, /*on=*/true);
      }
    });
  }
  // The tracer and the prefab appear once per start of firing, even if there are no particles to
  // repeat.
  if (auto* entity = Owner().GetInParents<Entity>()) VFXTracer::CreateTracerMult(*entity, Owner().Position());
  if (AttackStateParticles.Prefab) {
    VFXManager::CreateFX(AttackStateParticles.Prefab.Get(), Owner().Position(), engine::kNoRotation, engine::Vector3(1),
                         {}, /*max=*/1000);
  }
}

void StatusController::SetChannelDamagingEnabled(bool value) {
  SetAllActive(ChannellingObjects, value);
  SetPlaying(ChannellingParticleSystems, value);
  for (const auto& light : ChannellingLights) {
    if (light) light->SetEnabled(value);
  }
  // The previous sound ends before a new one starts; otherwise a repeated call with true would
  // leave the first one playing with its id lost.
  AudioManager::End(m_audioId);
  if (!value || ChannellingAudioEvent.empty()) return;
  const auto* entity = Owner().GetInParents<Entity>();
  AudioManager::DebugQueue("[StatusController]", ChannellingAudioEvent, "Entity",
                           entity ? std::string_view(entity->ObjectName()) : "-", Owner().Position());
  m_audioId = AudioManager::Play(ChannellingAudioEvent);
}

// Ends a channeling sound that is still playing when the component goes away.
void StatusController::OnDestroy() { AudioManager::End(m_audioId); }

// Shows a unit without a shield as if it had dropped its shield.
void StatusController::DisplayDeployPreview() {
  const Entity* entity = Owner().GetInParents<Entity>();
  if (entity && entity->Config() && entity->Config()->ShieldHealth == 0) {
    UpdateObjectVisibility(SimBridge::kEF_DroppedShield, /*enabled=*/true);
  }
}

// ---- SimpleStatusController

void SimpleStatusController::OnCreate() {
  // Puts every action into its off state: EnableObject is hidden and DisableObject is shown until
  // a flag turns on.
  UpdateFlags(0, /*forced=*/true);
  if (auto* events = EventManager::GetInstance()) {
    events->Register(EventManager::COMBAT_UNIT_DEATH, {this, &SimpleStatusController::onUnitDeath});
  }
}

void SimpleStatusController::OnDestroy() {
  if (auto* events = EventManager::GetInstance()) {
    // Must name the same object and method as the registration in OnCreate.
    events->Unregister(EventManager::COMBAT_UNIT_DEATH, {this, &SimpleStatusController::onUnitDeath});
  }
}

void SimpleStatusController::onUnitDeath(const WylCombatSim::EntityId& id) {
  // The event reports the death of any unit, so the id is compared below. A null entity also
  // stands for the option being off.
  const auto* entity = DisableObjectsOnDeath ? Owner().Get<Entity>() : nullptr;
  if (!entity || id != entity->Id()) return;
  for (const StatusChangeFeedback& action : m_statusChangeActions) {
    if (action.EnableObject) action.EnableObject->SetActive(false);
  }
}

void SimpleStatusController::UpdateFlags(int flags, bool forced) {
  const int changedFlags = forced ? ~0 : flags ^ m_lastFlags;
  if (changedFlags == 0) return;
  m_lastFlags = flags;
  for (const StatusChangeFeedback& action : m_statusChangeActions) {
    if (SimBridge::HasFlag(changedFlags, action.EntityFlag))
      ApplyFeedback(action, SimBridge::HasFlag(flags, action.EntityFlag));
  }
  auto* entity = Owner().Get<Entity>();
  // The mask keeps bits that changed and are now on, so the end of firing creates no tracer, and
  // neither does the forced update with flags 0.
  if (entity && entity->GetFXConfig() && SimBridge::HasFlag(changedFlags & flags, SimBridge::kEF_Firing))
    VFXTracer::CreateTracerMult(*entity, Owner().Position());
}

void SimpleStatusController::ApplyFeedback(const StatusChangeFeedback& action, bool on) {
  // The effect is created when the flag turns on; turning it off does not remove the effect.
  if (on && action.CreateVFX) {
    SceneObject* effect = VFXManager::CreateFX(action.CreateVFX.Get(), Owner().Position(), engine::kNoRotation,
                                               engine::Vector3(1), {}, /*max=*/1000);
    std::vector<ReticleColor*> tints;
    if (effect) effect->GetAllInChildren(tints, engine::Inactive::Included);
    const Entity* entity = Owner().Get<Entity>();
    // Without an entity, the color is the one for units that are not the local player's.
    const engine::Color& color = config::CombatColors::ReticleColorFor(entity && entity->IsLocalPlayer());
    for (ReticleColor* tint : tints) tint->SetReticleColor(color);
  }
  if (action.EnableObject) action.EnableObject->SetActive(on);
  if (action.DisableObject) action.DisableObject->SetActive(!on);
  if (action.EnableBehaviour) action.EnableBehaviour->SetEnabled(on);
  if (action.DisableBehaviour) action.DisableBehaviour->SetEnabled(!on);
  // Played after the objects and components are switched, and not stopped when the flag goes off.
  if (on && action.PlayAnimation) action.PlayAnimation->Play();
}
