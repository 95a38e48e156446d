#pragma once

#include "client/combat/scene/entity/AnimationController.h"

// Animates models that have one clip per action instead of an animator controller. It sits on the entity's own object,
// next to an animator.
class EntityAnimLegacyController : public EntityAnimBaseController,
                                   public IEntityInfoListener,
                                   public IEntityDisplayListener {
 public:
  enum AnimStates {
    kAS_Idle,
    kAS_Move,
    kAS_Charge,
    kAS_TurnLeft,
    kAS_TurnRight,
    kAS_Deploy,
    kAS_Channel,  // its clip is never played
    kAS_Glide,
    kAS_Attack,
    kAS_Slowed,  // uses the clip for attacks on air units
    kAS_Aim,
    kAS_Cheer,
    kAS_Dead,
    kAS_NUM
  };
  using Clip = engine::Held<engine::AnimationClip>;

  Clip AnimClipIdle, AnimClipMove, AnimClipCharge, AnimClipCheer, AnimClipDeploy, AnimClipTurnLeft, AnimClipTurnRight,
      AnimClipGlide, AnimClipAttack, AnimClipAttackAir, AnimClipAim, AnimClipChannel, AnimClipDead;

  AnimStates CurrentState() const { return m_currentState; }
  bool HasStateAnim(AnimStates state) const { return (m_availableStatesFlag >> state & 1) != 0; }
  bool CheckStateDone(AnimStates state) const;  // whether its clip has played to the end

  // Gradually adjusts the speed of clips to the unit's speed.
  void UpdateMoveSpeedScale(float currentUnitScale, float currentSpeed);
  void UpdateTurnSpeedScale(float currentUnitScale, float angleDeltaAbs);

  void Initialize(const EntityConfig&, const WylCombatSim::EntityInfo&) override {}
  void UpdateFromEntityInfo(const WylCombatSim::EntityInfo& entityInfo) override;
  void ResetCurrentAnimationState() override;
  void PostResetIdle() override;
  void SetLooping(bool bLooping) override;
  void DisplayDeployPreview() override;

  static void describe(auto& type) {
    using Self = EntityAnimLegacyController;
    Fields<&Self::AnimClipIdle, &Self::AnimClipMove, &Self::AnimClipCharge, &Self::AnimClipCheer, &Self::AnimClipDeploy,
           &Self::AnimClipTurnLeft, &Self::AnimClipTurnRight, &Self::AnimClipGlide, &Self::AnimClipAttack,
           &Self::AnimClipAttackAir, &Self::AnimClipAim, &Self::AnimClipChannel, &Self::AnimClipDead>(type);
  }

 protected:
  void OnCreate() override;

 private:
  void OnUpdate() override;
  engine::AnimatorController* MakeController();
  void AddClipConditional(engine::AnimatorController& controller, AnimStates state, const Clip& clip);
  AnimStates CalcNewState(const WylCombatSim::EntityInfo& info) const;

  engine::Ref<engine::Animator> m_animation;
  AnimStates m_currentState = kAS_Idle;
  int m_availableStatesFlag = 0, m_statesPlayedAlreadyMask = 0;  // a bit for each state
  float m_currentMoveAnimScale = 1, m_currentTurnAnimScale = 1;
};
