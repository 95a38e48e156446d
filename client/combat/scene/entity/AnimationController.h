#pragma once

#include <string>
#include <vector>

#include "client/combat/scene/entity/EntityListeners.h"
#include "client/core/simulation/FrameRecord.h"
#include "engine/anim/Animator.h"
#include "engine/render/ParticleSystem.h"

class Entity;

// What all that animates entities has in common.
class EntityAnimBaseController : public ConfigurableEntityComponent, public IEntityMotionListener {
 public:
  // At which its clips of moving and turning are right as they are.
  float AnimationMoveSpeed = 5, AnimationTurnSpeed = 90;

  void RegisterDistanceMoved(float /*scale*/, float /*currentDist*/) override {}
  void RegisterAngleTurned(float /*scale*/, float /*angleDelta*/) override {}

  static void describe(auto& type) {
    Fields<&EntityAnimBaseController::AnimationMoveSpeed, &EntityAnimBaseController::AnimationTurnSpeed>(type);
  }
};

// Animates a unit's model by what the simulation says of the unit. Each movement takes as long as the simulation takes
// for it, and all of them run at the pace at which its time goes on.
class AnimationController : public EntityAnimBaseController, public IEntityInfoListener, public IEntityDisplayListener {
 public:
  struct ChanceClip {
    engine::Held<engine::AnimationClip> clip;
    float chance = 0;  // of 1

    static void describe(auto& type) { Fields<&ChanceClip::clip, &ChanceClip::chance>(type); }
  };
  struct ClipVariants {
    engine::Held<engine::AnimationClip> original;
    std::vector<ChanceClip> variants;

    static void describe(auto& type) { Fields<&ClipVariants::original, &ClipVariants::variants>(type); }
  };

  float DeployOffsetMax = 0, CycleOffsetMax = 1;  // from which share of a clip on it may begin
  float SlowedMovementMultiplier = 0.5f;
  bool HasDeployAnim = true;
  std::vector<engine::Held<engine::AnimatorController>> Controllers;  // handed out in turn
  ClipVariants m_DeathVariant;

  void Initialize(const EntityConfig& entityConfig, const WylCombatSim::EntityInfo& entityInfo) override;
  void UpdateFromEntityInfo(const WylCombatSim::EntityInfo& entityInfo) override;
  void ResetCurrentAnimationState() override { UpdateFlags(0, true); }
  void SetLooping(bool bLooping) override;
  void DisplayDeployPreview() override;
  void EntityPause(bool pause) { m_externalPause = pause; }

  static void describe(auto& type) {
    Fields<&AnimationController::DeployOffsetMax, &AnimationController::CycleOffsetMax,
           &AnimationController::SlowedMovementMultiplier, &AnimationController::HasDeployAnim,
           &AnimationController::Controllers, &AnimationController::m_DeathVariant>(type);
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
  // Makes the first clip with that word in its name last so long.
  void ApplyAnimSpeedScale(std::string_view clipName, engine::AnimatorParameter parameter, float desiredDuration);
  float GameTime() const;  // of the frame on the screen

  engine::Ref<Entity> m_entity;
  engine::Ref<engine::Animator> m_animator;
  bool m_externalPause = false;
  int m_frameFlags = 0;  // of the latest record
  int m_lastFlags = -1;  // that are shown
  SimBridge::eEntityAttackStates m_frameAttackState = SimBridge::kEAS_None, m_lastAttackState = SimBridge::kEAS_None;
  float m_turnAmount = 0;  // -1: left, 1: right
  float m_speedModifier = 1;
  // Seconds since the pace was set: of the simulation, and of the game.
  float m_lastSimTime = 0, m_simDeltaTime = 0, m_updateDeltaTime = 0;
};

// Answers what the clips of a model tell on their way.
class AnimationEventController : public ConfigurableEntityComponent {
 public:
  struct AnimationEventInfo {
    std::string EventName;
    std::vector<engine::Ref<engine::ParticleSystem>> ParticleSystems;
    std::string AudioEvent;
    bool Manual = false;  // told by other components, and not by a clip

    static void describe(auto& type) {
      Fields<&AnimationEventInfo::EventName, &AnimationEventInfo::ParticleSystems,
             &AnimationEventInfo::AudioEvent, &AnimationEventInfo::Manual>(type);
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
