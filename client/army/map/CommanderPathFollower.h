#pragma once

#include <memory>

#include "client/rules/world/EntityData.h"
#include "client/world/data/ClientContinentContext.h"
#include "engine/anim/Animation.h"
#include "engine/anim/Animator.h"
#include "engine/scene/SceneObject.h"

class FadeMaterialComponent;

// Moves a commander's model along the march of its army, faces it forward, and lets it fly, fight or wait.
class CommanderPathFollower : public engine::Component {
 public:
  using EntityData = WorldShared::EntityData;
  enum class AnimationState {
    Idle,
    Flying,
    PVP,
    PVECombat,
    AttackRally,
    HarvestRallyIdle,
    HarvestRally,
    SacredAttack,
    Harvest,
    TurnLeft,
    TurnRight,
    TravelingRally
  };

  void SetParams(std::shared_ptr<ClientContinentContext> context, std::shared_ptr<EntityData> entity);
  AnimationState State() const { return state; }
  void SetState(AnimationState newState);
  void SetFlying(bool value);  // throws before SetParams
  // Orders armies by their owners: negative if `a` comes first, 0 if they have the same owner.
  static int EntitySort(const EntityData& a, const EntityData& b) {
    return a.uid == b.uid ? 0 : a.uid < b.uid ? -1 : 1;
  }

 protected:
  void OnCreate() override;
  void OnUpdate() override { UpdatePositionAndRotation(); }

 private:
  void UpdatePositionAndRotation();
  void Turn();
  engine::Quaternion CalcCurrentRotation() const;
  void UpdateState(AnimationState newState);
  void Pose(AnimationState newState);
  bool WantsToDissolve(AnimationState newState) const;
  void SetDissolving(bool isWanted);
  void SetPvPCombat(bool value);
  void FaceOpponent();
  void DoTurn(float direction);
  void SetBool(const char* parameter, bool value);
  void SetCycleOffset(float offset);

  engine::Ref<engine::Animator> animator;
  engine::Ref<engine::Animation> gait;  // only enabled while flying
  engine::Ref<FadeMaterialComponent> fade;
  engine::Ref<engine::SceneObject> payload;
  std::shared_ptr<ClientContinentContext> continentContext;
  std::shared_ptr<EntityData> entityData;  // null until SetParams
  AnimationState state = AnimationState::Idle;
  bool flying = false, pvpCombat = false;
  float rotationTime = 0;  // seconds left of the current turn
  engine::Quaternion startRot = engine::kNoRotation, endRot = engine::kNoRotation;
  float prevDot = 0;
};

struct CommanderAnimUtils {
  using AnimationState = CommanderPathFollower::AnimationState;
  // Logs an error if there is no entity.
  static AnimationState GetAnimationState(const ClientContinentContext& context, const WorldShared::EntityData* entity);
};
