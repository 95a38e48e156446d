/*
 * Works out what a rally is doing and which button its entry offers. GetActiveRallyState tests the
 * possible states in a fixed order and returns the first that fits, together with the attacker if
 * there is one. GetActiveActionButtonState takes that state, puts reinforcing a base first and
 * speeding up second, and leaves the rest to ButtonByGroup. Nothing is stored between calls, and
 * `leaderEntity` must be set, since it is read without a check.
 */
#include "client/army/rallies/ActiveRallyUtils.h"

#include "client/fx/FloatingTextManager.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/AllianceUtils.h"

using WorldShared::CombatUtils;
using WorldShared::EntityData;
using WorldShared::GroupState;
using WorldShared::MovementUtils;
using WorldShared::RallyUtils;
using ActionButtonState = ActiveRallyUtils::ActionButtonState;
using ActiveRallyState = ActiveRallyUtils::ActiveRallyState;

bool ActiveRallyUtils::IsBaseDefense(const Rally& rally) { return rally.IsBaseDefenseRally(); }
bool ActiveRallyUtils::IsSSNode(const Rally& rally) { return WorldShared::EntityUtils::IsSite(*rally.leaderEntity); }

bool ActiveRallyUtils::CanReinforce(const Rally& rally) {
  if (!IsBaseDefense(rally) && !IsSSNode(rally)) return false;
  const auto& group = rally.leaderEntity->groupData;
  // A base or site without a group can be reinforced. With a group, the player must not have an
  // army in it yet and a place must be free: 4 of 5 participants leaves room, 5 of 5 does not.
  return !group || (!rally.localEntity && std::ssize(group->participants) < group->maxParticipants);
}

// ---- Enemies

ActiveRallyUtils::Entity ActiveRallyUtils::GetIncomingAttacker(const Context& context, const Rally& rally,
                                                               const EntityData* entity) {
  if (entity && !entity->ssItem.empty()) return nullptr;  // caravans cannot be attacked
  Entity firstEnemy;
  int fewestSeconds = 0;
  for (const Entity& other : rally.enrouteEntities) {
    if (!CombatUtils::AreEnemies(*other, LocalPlayerUtils::uid(), AllianceUtils::LocalAID())) continue;
    const int seconds = static_cast<int>(MovementUtils::GetSecondsRemaining(context, *other));
    // Only a shorter time replaces the current pick: with 40, 25 and 25 seconds, the second enemy
    // is returned. `firstEnemy` is tested first because the initial 0 in `fewestSeconds` is not a
    // real time.
    if (firstEnemy && seconds >= fewestSeconds) continue;
    firstEnemy = other;
    fewestSeconds = seconds;
  }
  return firstEnemy;
}

ActiveRallyUtils::Entity ActiveRallyUtils::GetPendingAttacker(const Context& context, const Rally& rally) {
  const EntityData& leader = *rally.leaderEntity;
  for (const WorldShared::IncomingRallyData& incoming : leader.incomingRallies) {
    const Entity enemy = context.continent().TryGetEntity(incoming.eid);
    // An entry in the list is not enough: its entity may not be found, may no longer be gathering,
    // or may have another target.
    if (enemy && RallyUtils::IsGathering(*enemy) && enemy->groupData->targetId == leader.eid) return enemy;
  }
  return nullptr;
}

// ---- State

bool ActiveRallyUtils::IsAtOutpost(const Context& context, const EntityData& leader) {
  const auto owner = context.continent().GetOwnerAt(leader.pos.next);
  // The leader can own the hex itself, which must not count as being at an outpost.
  return owner && owner->eid != leader.eid && CombatUtils::IsNPCBase(*owner);
}

ActiveRallyState ActiveRallyUtils::GetActiveRallyState(const Context& context, const Rally& rally, Entity& attacker) {
  EntityData& leader = *rally.leaderEntity;
  // When the method returns, `attacker` is non-null exactly for IncomingAttack and PendingAttack.
  attacker = nullptr;
  if (IsBaseDefense(rally)) {
    attacker = GetIncomingAttacker(context, rally, rally.targetEntity.get());
    if (attacker) return ActiveRallyState::IncomingAttack;
    if (context.IsInCombat(leader)) return ActiveRallyState::Combat;
  }
  // Comes before the tests for attackers below, so a rally on the march reports Moving even if an
  // enemy approaches. Only base defenses have been tested for attackers by now.
  if (MovementUtils::IsMoving(leader)) return ActiveRallyState::Moving;
  if (IsAtOutpost(context, leader)) return ActiveRallyState::Outpost;
  attacker = GetIncomingAttacker(context, rally, &leader);
  if (attacker) return ActiveRallyState::IncomingAttack;
  attacker = GetPendingAttacker(context, rally);
  if (attacker) return ActiveRallyState::PendingAttack;
  if (CombatUtils::IsInCombat(context, leader)) return ActiveRallyState::Combat;
  const bool isReady = RallyUtils::HasGroup(leader) && leader.groupData->state == GroupState::Ready;
  if (isReady && RallyUtils::GetGroupsAt(context, leader.pos.next).size() > 1) return ActiveRallyState::Queued;
  // By now movement, outposts, attackers, combat and queueing are ruled out. The target object
  // alone decides; whether the harvest is running is not checked.
  if (rally.targetObject) return ActiveRallyState::Harvesting;
  return IsSSNode(rally) ? ActiveRallyState::Defending : ActiveRallyState::None;
}

// ---- Action button

static ActionButtonState ButtonByGroup(const EntityData& leader, const ActiveRallyUtils::Entity& localEntity) {
  if (!RallyUtils::HasGroup(leader)) return ActionButtonState::Members;
  if (leader.groupData->state == GroupState::Fighting) return ActionButtonState::Watch;
  if (leader.groupData->state != GroupState::Waiting) return ActionButtonState::Members;
  if (!localEntity) return ActionButtonState::Join;
  return localEntity->eid == leader.eid ? ActionButtonState::Launch : ActionButtonState::Leave;
}

ActionButtonState ActiveRallyUtils::GetActiveActionButtonState(const Rally& rally, const Entity& localEntity,
                                                               ActiveRallyState rallyState) {
  const EntityData& leader = *rally.leaderEntity;
  const bool isBase = IsBaseDefense(rally);
  if (isBase && rallyState != ActiveRallyState::Combat && CanReinforce(rally)) return ActionButtonState::Reinforce;
  // In a base defense the leader is the base, so the march of the player's own army has to count
  // as well.
  const bool isMoving =
      MovementUtils::IsMoving(leader) || (isBase && localEntity && MovementUtils::IsMoving(*localEntity));
  return localEntity && isMoving ? ActionButtonState::SpeedUp : ButtonByGroup(leader, localEntity);
}

ActionButtonState ActiveRallyUtils::GetActionButtonState(const Rally& rally, const Entity& localEntity) {
  if (localEntity && MovementUtils::IsMoving(*localEntity)) return ActionButtonState::SpeedUp;
  const EntityData& leader = *rally.leaderEntity;
  if (!rally.IsDefenseRally()) return ButtonByGroup(leader, localEntity);
  if (RallyUtils::HasGroup(leader) && leader.groupData->state == GroupState::Fighting) return ActionButtonState::Watch;
  if (!rally.localEntity) return ActionButtonState::Reinforce;
  return rally.localEntity->eid == leader.eid ? ActionButtonState::Members : ActionButtonState::Leave;
}

void ActiveRallyUtils::ExplainRefusedLaunch(const Rally& rally) {
  if (rally.targetEntity && CombatUtils::IsPlayer(*rally.targetEntity)) {
    return FloatingTextManager::SpawnTextUI("ID_ALLIANCE_RALLY_LAUNCH_FAILED_PVP");
  }
  const auto& group = rally.leaderEntity->groupData;
  // A missing group is treated like one with too few participants. With two or more, no text is
  // shown.
  if (group && group->participants.size() > 1) return;
  FloatingTextManager::SpawnTextUI("ID_ALLIANCE_RALLY_LAUNCH_FAILED_NOT_ENOUGH_PARTICIPANTS");
}
