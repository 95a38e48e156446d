#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/combat/scene/entity/EntityListeners.h"
#include "client/core/simulation/FrameRecord.h"
#include "engine/anim/Animator.h"
#include "engine/render/ParticleSystem.h"

class Entity;

// Base of the components that animate entities.
class EntityAnimBaseController : public ConfigurableEntityComponent, public IEntityMotionListener {
 public:
  // Speeds of the unit at which its clips for moving and turning play unscaled.
  float AnimationMoveSpeed = 5, AnimationTurnSpeed = 90;

  void RegisterDistanceMoved(float /*scale*/, float /*currentDist*/) override {}
  void RegisterAngleTurned(float /*scale*/, float /*angleDelta*/) override {}

  static void describe(auto& type) {
    Fields<&EntityAnimBaseController::AnimationMoveSpeed, &EntityAnimBaseController::AnimationTurnSpeed>(type);
  }
};

// Animates a unit's model according to the simulation. Each action takes as long as it does in the simulation, and all
// animations run at the speed at which simulated time passes.
class AnimationController : public EntityAnimBaseController, public IEntityInfoListener, public IEntityDisplayListener {
 public:
  struct ChanceClip {
    engine::Held<engine::AnimationClip> clip;
    float chance = 0;  // from 0 to 1

    static void describe(auto& type) { Fields<&ChanceClip::clip, &ChanceClip::chance>(type); }
  };
  struct ClipVariants {
    engine::Held<engine::AnimationClip> original;
    std::vector<ChanceClip> variants;

    static void describe(auto& type) { Fields<&ClipVariants::original, &ClipVariants::variants>(type); }
  };

  float DeployOffsetMax = 0, CycleOffsetMax = 1;  // maximum random start within a clip, as a fraction of its length
  float SlowedMovementMultiplier = 0.5f;
  bool HasDeployAnim = true;
  std::vector<engine::Held<engine::AnimatorController>> Controllers;  // assigned to units in turn
  ClipVariants m_DeathVariant;
  int m_forcedFlagsOn = 0;  // flags that count as set in every record

  void Initialize(const EntityConfig& entityConfig, const WylCombatSim::EntityInfo& entityInfo) override;
  void UpdateFromEntityInfo(const WylCombatSim::EntityInfo& entityInfo) override;
  void ResetCurrentAnimationState() override { UpdateFlags(0, /*forced=*/true); }
  void SetLooping(bool bLooping) override;
  void DisplayDeployPreview() override;
  void EntityPause(bool pause) { m_externalPause = pause; }
  void ApplyMoveSpeedScale(float scale);  // sets the speed of the clip for moving; 1 while the unit stands

  static void describe(auto& type) {
    Fields<&AnimationController::DeployOffsetMax, &AnimationController::CycleOffsetMax,
           &AnimationController::SlowedMovementMultiplier, &AnimationController::HasDeployAnim,
           &AnimationController::Controllers, &AnimationController::m_DeathVariant,
           &AnimationController::m_forcedFlagsOn>(type);
    type.method("EntityPause", &AnimationController::EntityPause);
  }

 protected:
  void OnCreate() override;

 private:
  using Flag = SimBridge::eEntityFlags;

  void OnUpdate() override;
  void UpdateFlags(int newFlags, bool forced);
  void Die();
  void Deploy();
  void UpdateTurning();
  void UpdateAttackState();
  // Scales the first clip whose name contains `clipName` to `desiredDuration`.
  void ApplyAnimSpeedScale(std::string_view clipName, engine::AnimatorParameter parameter, float desiredDuration);
  float GameTime() const;  // simulated time of the displayed frame

  engine::Ref<Entity> m_entity;
  engine::Ref<engine::Animator> m_animator;
  bool m_externalPause = false;
  int m_frameFlags = 0;  // flags in the latest record
  int m_lastFlags = -1;  // flags last shown
  SimBridge::eEntityAttackStates m_frameAttackState = SimBridge::kEAS_None, m_lastAttackState = SimBridge::kEAS_None;
  float m_turnAmount = 0;  // -1: left, 1: right
  float m_speedModifier = 1;
  // m_simDeltaTime, m_updateDeltaTime: seconds since the playback speed was set, in the simulation and in the game.
  float m_lastSimTime = 0, m_simDeltaTime = 0, m_updateDeltaTime = 0;
};

// Handles the events in a model's animation clips.
class AnimationEventController : public ConfigurableEntityComponent {
 public:
  struct AnimationEventInfo {
    std::string EventName;
    std::vector<engine::Ref<engine::ParticleSystem>> ParticleSystems;
    std::string AudioEvent;
    bool Manual = false;  // triggered by other components, not by a clip

    static void describe(auto& type) {
      Fields<&AnimationEventInfo::EventName, &AnimationEventInfo::ParticleSystems, &AnimationEventInfo::AudioEvent,
             &AnimationEventInfo::Manual>(type);
    }
  };
  std::vector<AnimationEventInfo> EventInfos;

  void WeaponFire() { Fire(false); }
  void ManualWeaponFire() { Fire(true); }
  void DeployFX(const std::string& followBone);
  void SwapToDamageMesh();
  void FadeOut();

  static void describe(auto& type) {
    Fields<&AnimationEventController::EventInfos>(type);
    type.method("WeaponFire", &AnimationEventController::WeaponFire);
    type.method("ManualWeaponFire", &AnimationEventController::ManualWeaponFire);
    type.method("DeployFX", &AnimationEventController::DeployFX);
    type.method("SwapToDamageMesh", &AnimationEventController::SwapToDamageMesh);
    type.method("FadeOut", &AnimationEventController::FadeOut);
  }

 protected:
  void OnCreate() override;

 private:
  void Fire(bool manual);
};
