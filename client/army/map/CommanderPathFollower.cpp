/*
 * Each update moves a commander's model toward the position worked out from its army's march,
 * picks flying or idle by whether the army moves, and then turns the model to its heading. A
 * change of state sets the animator's parameters and decides whether the model fades out; setting
 * the current state again does nothing. Flying clears the poses that other states have set. Until
 * SetParams supplies an army, updates and state changes have no effect. A separate helper derives
 * a state from an army's data without touching a model.
 */
#include "client/army/map/CommanderPathFollower.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "client/army/map/CommanderColorComponent.h"
#include "client/fx/FadePrefabMaterialComponent.h"
#include "client/rules/data/RandomMC.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/rules/world/HexRules.h"
#include "client/rules/world/MovementUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/world/data/HexGrid.h"
#include "client/world/map/PathUtils.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"

using engine::Quaternion;
using engine::Vector3;
using WorldShared::MovementUtils;

namespace {
constexpr float kAnimTurnTime = 1.7f;
constexpr float kSameRotation = 0.999999f;  // dot product above which two rotations count as equal
}  // namespace

// Looks up the parts of the model, inactive ones included; animator, gait and payload may be
// missing. The gait and the payload are switched off here because the model starts as not flying,
// and SetFlying(false) would return before reaching them.
void CommanderPathFollower::OnCreate() {
  animator = Owner().GetInChildren<engine::Animator>(engine::Inactive::Included);
  SetCycleOffset(engine::random::Value());
  gait = Owner().GetInChildren<engine::Animation>(engine::Inactive::Included);
  if (gait) gait->SetEnabled(false);
  fade = &Owner().GetOrAdd<FadeMaterialComponent>();
  const auto* flag = Owner().GetInChildren<CommanderColorComponent>(engine::Inactive::Included);
  if (!flag || !flag->payload) return;
  payload = flag->payload;
  payload->SetActive(false);
}

// Places the model at once instead of waiting for the next update. An entity needs a context with
// it, since the update dereferences both.
void CommanderPathFollower::SetParams(std::shared_ptr<ClientContinentContext> context,
                                      std::shared_ptr<EntityData> entity) {
  continentContext = std::move(context);
  entityData = std::move(entity);
  UpdatePositionAndRotation();
}

void CommanderPathFollower::SetState(AnimationState newState) {
  if (newState != state) UpdateState(newState);
}

void CommanderPathFollower::UpdatePositionAndRotation() {
  if (!entityData) return;
  const bool isMoving = MovementUtils::IsVisuallyMoving(*continentContext, *entityData);
  const Vector3 position = PathUtils::CalcCurrentWorldPosition(*continentContext, *entityData);
  // A position of exactly zero marks a new model. It jumps to its place and heading, where the
  // branch below would let it glide in from the origin.
  if (Owner().Position() == Vector3(0)) {  // the model has just been created
    Owner().SetPosition(position);
    Owner().SetRotation(CalcCurrentRotation());
  } else {
    // Covers a fifth of the remaining distance per call, which smooths out jumps: from 10 units
    // away, 8 remain, then 6.4.
    Owner().SetPosition(engine::Lerp(Owner().Position(), position, 0.2f));
  }
  SetState(isMoving ? AnimationState::Flying : AnimationState::Idle);
  Turn();
}

// Gradually turns the model to its target rotation. If the target changes, the turn starts again.
void CommanderPathFollower::Turn() {
  const Quaternion target = CalcCurrentRotation();
  // A quaternion and its negative describe the same rotation, hence the absolute value.
  if (const float dot = std::abs(glm::dot(Owner().Rotation(), target)); dot < kSameRotation) {
    // The dot product grows while the model nears its target, so a drop means that the target has
    // moved away. The turn then starts afresh from the current rotation.
    if (rotationTime == 0 || dot < prevDot) {
      rotationTime = kAnimTurnTime;
      startRot = Owner().Rotation();
      endRot = target;
    }
    prevDot = dot;
  }
  if (rotationTime > 0) {
    rotationTime -= engine::time::FrameTime();
    // Eases in and out: with 1.275 of the 1.7 seconds left, a quarter of the time has passed but
    // only about 0.16 of the turn is done. The clamp makes the last step end exactly on the
    // target.
    const float turnedFraction = glm::smoothstep(0.f, 1.f, 1 - std::max(rotationTime, 0.f) / kAnimTurnTime);
    Owner().SetRotation(engine::Slerp(startRot, endRot, turnedFraction));
    // A standing army still rotates, but without the animation for turning.
    if (!MovementUtils::IsVisuallyMoving(*continentContext, *entityData)) return;
    // The dot product with the model's right-hand direction is positive if the next hex lies to
    // the right.
    DoTurn(glm::dot(HexGrid::HexToWorld(entityData->pos.next) - Owner().Position(), Owner().Right()));
  } else if (rotationTime < 0) {
    // The last step left the time below zero. This later call ends the turn animation and makes
    // the time 0 again, the mark for no turn in progress.
    rotationTime = 0;
    SetBool("TurnRight", /*value=*/false);
    SetBool("TurnLeft", /*value=*/false);
  }
}

void CommanderPathFollower::DoTurn(float direction) {
  SetBool("TurnRight", direction > 0);
  SetBool("TurnLeft", direction <= 0);
}

// The heading of a march runs from its starting point to the next hex, not from the model's
// current position, so the smoothing of the position cannot make it waver. Standing armies share
// one fixed heading, which FaceOpponent builds on.
Quaternion CommanderPathFollower::CalcCurrentRotation() const {
  if (entityData->type != WorldShared::EntityType::Army) return engine::kNoRotation;
  if (!MovementUtils::IsVisuallyMoving(*continentContext, *entityData)) return engine::FromEuler({0, 210, 0});
  const WorldShared::EntityPosData& pos = entityData->pos;
  const Vector3 from = HexGrid::HexToWorld(pos.prev) + HexGrid::ServerToWorld(pos.offsetX, pos.offsetY);
  return engine::LookRotation(HexGrid::HexToWorld(pos.next) - from);
}

void CommanderPathFollower::UpdateState(AnimationState newState) {
  if (!entityData) return;
  state = newState;
  Pose(newState);
  SetDissolving(WantsToDissolve(newState));
}

void CommanderPathFollower::Pose(AnimationState newState) {
  switch (newState) {
    case AnimationState::Idle: return SetFlying(false);
    case AnimationState::Flying: return SetFlying(true);
    case AnimationState::PVP: return SetPvPCombat(true);
    case AnimationState::PVECombat: return SetBool("PvPCombat", /*value=*/true);
    case AnimationState::AttackRally: return SetBool("AttackRally", /*value=*/true);
    // A harvesting rally needs both parameters, an idle one just the second.
    case AnimationState::HarvestRally: SetBool("HarvestRallyOne", /*value=*/true); [[fallthrough]];
    case AnimationState::HarvestRallyIdle: return SetBool("IdleOne", /*value=*/true);
    case AnimationState::SacredAttack: return SetBool("SacredAttackOne", /*value=*/true);
    case AnimationState::Harvest: return SetBool("Harvesting", /*value=*/true);
    default: return;
  }
}

// Whether to fade out the model: yes if the army has arrived to work, no if it has come to fight.
bool CommanderPathFollower::WantsToDissolve(AnimationState newState) const {
  using enum AnimationState;
  const bool isResting =
      newState == Idle || newState == HarvestRallyIdle || newState == HarvestRally || newState == Harvest;
  // An army without an intent stays visible as well.
  return isResting && entityData->moveIntent != WorldShared::EntityEnteredHexOutcome::None &&
         !WorldShared::HexRules::IsCombatOutcome(entityData->moveIntent);
}

void CommanderPathFollower::SetDissolving(bool isWanted) {
  constexpr float kFadeSeconds = 1;
  fade->SetEnabled(isWanted);
  if (isWanted) {
    fade->StartFade(kFadeSeconds, 0);
  } else {
    fade->Disable();
  }
}

void CommanderPathFollower::SetFlying(bool value) {
  // UpdateState returns early without an entity, so this can only be reached by calling SetFlying
  // directly.
  if (!entityData) throw std::logic_error(fmt::format("Null cmdr entity for uid= {}", LocalPlayerUtils::uid()));
  if (value == flying) return;
  flying = value;
  SetBool("AttackRally", /*value=*/false);
  SetBool("SacredAttackOne", /*value=*/false);
  Owner().SetActive(true);
  SetBool("Flying", value);
  if (gait) gait->SetEnabled(value);
  double quality = 0;
  // The call must succeed and the quality must be above 0 for the payload to show, and then only
  // in flight. Landing hides it.
  const bool hasLoot = WorldShared::EntityAttributeUtils::GetModifiedValue(
                           *continentContext, *entityData, WorldShared::EntityAttribute::LOOT_QUALITY, quality) &&
                       quality > 0;
  if (payload) payload->SetActive(value && hasLoot);
  if (!value) return;
  SetCycleOffset(engine::random::Value());
  for (const char* pose : {"HarvestRallyOne", "IdleOne", "Harvesting"}) SetBool(pose, /*value=*/false);
  SetPvPCombat(false);
  // The PVECombat pose sets this parameter without setting pvpCombat. SetPvPCombat(false) then
  // returns early and would leave it on.
  SetBool("PvPCombat", /*value=*/false);
}

void CommanderPathFollower::SetPvPCombat(bool value) {
  // FaceOpponent turns the model relative to its present rotation, so a repeated call would turn
  // it further.
  if (value == pvpCombat) return;
  pvpCombat = value;
  if (value) {
    SetBool("Harvesting", /*value=*/false);
    FaceOpponent();
  } else {
    SetCycleOffset(engine::random::Value());
  }
  SetBool("PvPCombat", value);
}

// Both armies of a fight use their hex as the random seed, so they stand face to face and strike in turn.
void CommanderPathFollower::FaceOpponent() {
  if (!animator) return;
  const HexPos hex = entityData->pos.next;
  // The multiplication is done unsigned because signed overflow is undefined. Both armies must get
  // the same hash, and must draw the offset before the angle, to end up with matching values.
  const auto hash = static_cast<std::int32_t>(static_cast<std::uint32_t>(hex.q) * 481517u);
  RandomMC random(RandomMC::GetSeed(hash) ^ hex.r);
  const float offset = random.Next();
  const float angle = random.Next() * 360;
  const auto owner = continentContext->continent().GetOwnerAt(hex);
  // The army that owns the hex defends. For an angle of 90 it turns by 90 and its opponent by -90,
  // so they face each other.
  const bool defends = owner && owner->eid == entityData->eid;
  engine::SceneObject& model = animator->Owner();
  model.SetRotation(model.Rotation() * engine::AngleAxis(defends ? angle : angle - 180, {0, 1, 0}));
  // An offset of 0.7 gives the defender 0.2, and 0.3 gives 0.8. Either way the two are half a
  // cycle apart.
  const float shift = offset > 0.5f ? -0.5f : 0.5f;  // half a cycle
  SetCycleOffset(defends ? offset + shift : offset);
}

// Does nothing without an animator, and writes a parameter only if its value changes.
void CommanderPathFollower::SetBool(const char* parameter, bool value) {
  if (animator && animator->Bool(parameter) != value) animator->SetBool(parameter, value);
}

void CommanderPathFollower::SetCycleOffset(float offset) {
  if (animator) animator->SetFloat("CycleOffset", offset);
}

// Movement is tested first, so a group on the march is a traveling rally wherever it is. Once
// halted, an army without a group is in PVP, and a group's pose depends on whether a sacred site
// owns the hex. No owner counts as an ordinary rally attack.
CommanderPathFollower::AnimationState CommanderAnimUtils::GetAnimationState(const ClientContinentContext& context,
                                                                            const WorldShared::EntityData* entity) {
  if (!entity) {
    engine::log::Error("GetAnimationState entity == null");
    return AnimationState::Flying;
  }
  if (MovementUtils::IsMoving(*entity)) {
    return entity->groupData ? AnimationState::TravelingRally : AnimationState::Flying;
  }
  if (!entity->groupData) return AnimationState::PVP;
  const auto owner = context.continent().GetOwnerAt(entity->pos.next);
  return owner && owner->type == WorldShared::EntityType::SacredSite ? AnimationState::SacredAttack
                                                                     : AnimationState::AttackRally;
}

REGISTER_CLASS(CommanderColorComponent, WMColorComponent);
REGISTER_CLASS(CommanderPathFollower, engine::Component);
