/*
 * Declares the components that show an entity's health and state, together with the settings that
 * designers fill in for them. The nested structs hold references to objects in the scene, and
 * their describe functions expose those fields by name. Updates arrive through
 * UpdateFromEntityInfo, and each component remembers the last health or flags to detect changes.
 * HealthController needs Initialize before its updates, since the fraction of health depends on
 * the maximum read there.
 */
#pragma once

#include <string>
#include <vector>

#include "client/combat/scene/entity/EntityListeners.h"
#include "client/core/simulation/FrameRecord.h"
#include "engine/anim/Animation.h"
#include "engine/render/ParticleSystem.h"
#include "engine/scene/SceneObject.h"

void SetPlaying(const std::vector<engine::Ref<engine::ParticleSystem>>& systems, bool on);  // plays or stops them

// Shows how much health its entity has left, for example by smoke.
class HealthController : public ConfigurableEntityComponent, public IEntityInfoListener, public IEntityDisplayListener {
 public:
  using Particles = std::vector<engine::Ref<engine::ParticleSystem>>;
  using Objects = std::vector<engine::Ref<engine::SceneObject>>;

  // Particle changes that follow a change of health after a delay.
  struct DelayedObjects {
    float delaySeconds = 0;
    Particles ParticleSystemsToEnable, ParticleSystemsToDisable;

    static void describe(auto& type) {
      Fields<&DelayedObjects::delaySeconds, &DelayedObjects::ParticleSystemsToEnable,
             &DelayedObjects::ParticleSystemsToDisable>(type);
    }
  };
  // What to do when the entity is alive or dead: objects are switched and created at once,
  // particles after their delays.
  struct HealthStateSettings {
    Objects ObjectsToEnable, ObjectsToDisable;
    Objects ObjectsToCreate;  // templates
    std::vector<DelayedObjects> Delayed;

    static void describe(auto& type) {
      Fields<&HealthStateSettings::ObjectsToEnable, &HealthStateSettings::ObjectsToDisable,
             &HealthStateSettings::ObjectsToCreate>(type);
      // The described name differs from the member's, so data must use "DelayedObjects".
      type.field("DelayedObjects", &HealthStateSettings::Delayed);
    }
  };
  // Particles for one range of health. A range reaches from FractionMin up to the minimum of the
  // entry before it.
  struct HealthFractionSettings {
    Particles ParticleSystemsToEnable, ParticleSystemsToDisable;
    float FractionMin = 0;  // fraction of the maximum health from which these settings apply

    static void describe(auto& type) {
      Fields<&HealthFractionSettings::ParticleSystemsToEnable, &HealthFractionSettings::ParticleSystemsToDisable,
             &HealthFractionSettings::FractionMin>(type);
    }
  };
  HealthStateSettings SettingsAlive;  // applied at each change of the entity's health while it is alive
  HealthStateSettings SettingsDead;
  // The order matters because the search takes the first entry whose minimum is reached; an entry
  // with 0 at the front would hide the rest.
  std::vector<HealthFractionSettings> StateSettings;  // by descending FractionMin

  void Initialize(const EntityConfig&, const WylCombatSim::EntityInfo&) override;
  void UpdateFromEntityInfo(const WylCombatSim::EntityInfo& entityInfo) override;
  void DisplayDeployPreview() override;

  static void describe(auto& type) {
    Fields<&HealthController::SettingsAlive, &HealthController::SettingsDead, &HealthController::StateSettings>(type);
  }

 private:
  void ApplySettings(const HealthStateSettings& settings);

  float m_maxHealth = 0;  // 0: unknown
  // Negative at first, so that it differs from a reported health of 0.
  float m_health = -1;    // as last shown
  // Points into StateSettings, so that vector must not be resized or reordered once updates have
  // begun.
  const HealthFractionSettings* m_lastHealthStateSetting = nullptr;
};

// Shows an entity's state, which is given by the flags of its EntityInfo, and fires its shots.
class StatusController : public ConfigurableEntityComponent, public IEntityInfoListener, public IEntityDisplayListener {
 public:
  using Objects = std::vector<engine::Ref<engine::SceneObject>>;
  using Particles = std::vector<engine::Ref<engine::ParticleSystem>>;
  using Flag = SimBridge::eEntityFlags;

  // Objects that are visible according to one flag. Several entries may name the same flag, and
  // each of them is applied.
  struct ObjectVisibilityInfo {
    Flag EntityFlag = SimBridge::kEF_Dead;
    Objects Transforms;
    bool invertVisibility = false;  // visible while the flag is off

    static void describe(auto& type) {
      Fields<&ObjectVisibilityInfo::EntityFlag, &ObjectVisibilityInfo::Transforms,
             &ObjectVisibilityInfo::invertVisibility>(type);
    }
  };
  // Effects of firing: the particles repeat for as long as the flag is on, while the prefab is
  // created once when it turns on.
  struct AttackStateParticlesInfo {
    Particles ParticleSystems;
    float Interval = 0;  // seconds between repetitions
    engine::Ref<engine::SceneObject> Prefab;

    static void describe(auto& type) {
      Fields<&AttackStateParticlesInfo::ParticleSystems, &AttackStateParticlesInfo::Interval,
             &AttackStateParticlesInfo::Prefab>(type);
    }
  };
  // Particles and objects that are on exactly while the flag is on. The objects also take the
  // color of the entity's side.
  struct StatusChangeFeedback {
    Flag EntityFlag = SimBridge::kEF_Dead;
    Particles ParticleSystems;
    Objects Prefabs;

    static void describe(auto& type) {
      Fields<&StatusChangeFeedback::EntityFlag, &StatusChangeFeedback::ParticleSystems, &StatusChangeFeedback::Prefabs>(
          type);
    }
  };
  // ---- While the entity channels a power
  Objects ChannellingObjects;
  Particles ChannellingParticleSystems;
  // Held as plain components, because they are merely enabled and disabled.
  std::vector<engine::Ref<engine::Component>> ChannellingLights;
  // If empty, channeling makes no sound.
  std::string ChannellingAudioEvent;

  std::vector<ObjectVisibilityInfo> ObjectFlagVisibilityArray;
  AttackStateParticlesInfo AttackStateParticles;
  std::vector<StatusChangeFeedback> StatusChangeActions;

  void Initialize(const EntityConfig&, const WylCombatSim::EntityInfo&) override {}
  // Not forced, so an update with unchanged flags returns at once.
  void UpdateFromEntityInfo(const WylCombatSim::EntityInfo& entityInfo) override {
    UpdateFlags(entityInfo.flags, /*forced=*/false);
  }
  void DisplayDeployPreview() override;
  void SetChannelDamagingEnabled(bool value);

  static void describe(auto& type) {
    Fields<&StatusController::ChannellingObjects, &StatusController::ChannellingParticleSystems,
           &StatusController::ChannellingLights, &StatusController::ChannellingAudioEvent,
           &StatusController::ObjectFlagVisibilityArray, &StatusController::AttackStateParticles,
           &StatusController::StatusChangeActions>(type);
    // The name leads to the overload-free string handler, not to the public method of the same
    // name that takes a bool.
    type.method("SetChannelDamagingEnabled", &StatusController::OnChannelEvent);
  }

 protected:
  // Flags may arrive before the start, so the last known ones are applied again. Forcing also
  // switches off what belongs to flags that were never on.
  void OnStart() override { UpdateFlags(m_lastFlags, /*forced=*/true); }
  void OnDestroy() override;

 private:
  void UpdateFlags(int flags, bool forced);
  void UpdateObjectVisibility(int flag, bool enabled);
  void UpdateStatusParticleSystem(int flag, bool enabled);
  void ColorBySide(engine::SceneObject& object) const;
  void SetFiring(bool isFiring);
  // The comparison is exact: "true" turns channeling on, and other text such as "True" or "1"
  // turns it off.
  void OnChannelEvent(const std::string& on) { SetChannelDamagingEnabled(on == "true"); }  // called by animation events

  int m_lastFlags = 0;
  int m_audioId = 0;  // id of the channeling sound
  // Handle of the loop that repeats the firing particles, kept so that SetFiring can stop it.
  engine::RoutineHandle m_attackStateCoroutine;
};

// A simpler StatusController: the entity's flags switch effects, objects and components.
class SimpleStatusController : public engine::Component, public IEntityInfoListener {
 public:
  // One flag and its reactions. Each reference is optional, and an unset one is skipped.
  struct StatusChangeFeedback {
    SimBridge::eEntityFlags EntityFlag = SimBridge::kEF_Dead;
    engine::Ref<engine::SceneObject> CreateVFX;
    engine::Ref<engine::Animation> PlayAnimation;
    // Opposites: while the flag is on, the first is active and the second is not, and the reverse
    // while it is off.
    engine::Ref<engine::SceneObject> EnableObject, DisableObject;
    engine::Ref<engine::Component> EnableBehaviour, DisableBehaviour;

    static void describe(auto& type) {
      Fields<&StatusChangeFeedback::EntityFlag, &StatusChangeFeedback::CreateVFX, &StatusChangeFeedback::PlayAnimation,
             &StatusChangeFeedback::EnableObject, &StatusChangeFeedback::DisableObject,
             &StatusChangeFeedback::EnableBehaviour, &StatusChangeFeedback::DisableBehaviour>(type);
    }
  };
  std::vector<StatusChangeFeedback> m_statusChangeActions;
  // If set, the death event of this entity hides each EnableObject, whatever the flags say at that
  // moment.
  bool DisableObjectsOnDeath = false;

  void Initialize(const EntityConfig&, const WylCombatSim::EntityInfo&) override {}
  void UpdateFromEntityInfo(const WylCombatSim::EntityInfo& entityInfo) override {
    // Passes on the flags alone; health plays no part in this component.
    UpdateFlags(entityInfo.flags, /*forced=*/false);
  }

  static void describe(auto& type) {
    Fields<&SimpleStatusController::m_statusChangeActions, &SimpleStatusController::DisableObjectsOnDeath>(type);
  }

 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  void UpdateFlags(int flags, bool forced);
  void ApplyFeedback(const StatusChangeFeedback& action, bool on);
  void onUnitDeath(const WylCombatSim::EntityId& id);

  // Starts at 0, matching the forced update in OnCreate, so the first flags received are compared
  // with the off state.
  int m_lastFlags = 0;
};
