/*
 * Works out from stored hexes and timestamps how far a march has come, and rewrites that state
 * when an entity is sent elsewhere. A march lives in `entity.pos`: the hexes `prev` and `next`,
 * their times `prevTS` and `nextTS` in milliseconds, and an offset that shifts the start away from
 * `prev`. An entity counts as moving while the two hexes differ, whatever the clock says. GetSpeed
 * yields the unit that MoveTo expects, and MoveTo gets the arrival time from GetTravelTimeSeconds.
 * The lookups of attack costs and the checks for moving a base leave `pos` alone.
 */
#include "client/rules/world/MovementUtils.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <stdexcept>

#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/ContinentFacade.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/HexUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/rules/world/WSLogger.h"
#include "engine/core/CallStack.h"
#include "engine/core/Saturate.h"

namespace WorldShared {
namespace {

// The division is done in float, so fractions survive: 9995 ms become 9.995 s.
float ToSeconds(std::int64_t milliseconds) { return static_cast<float>(milliseconds) / 1000; }
std::int64_t ToMilliseconds(float seconds) { return engine::Saturate<std::int64_t>(seconds * 1000); }

// The duration of a march without its departure and arrival animations.
float ShownDuration(float duration) {
  // Clamped because a march shorter than both animations would get a negative duration; one of 15
  // ms gives 0.
  return std::max(0.0f, duration - (MovementUtils::preMoveAnimDuration + MovementUtils::postMoveAnimDuration));
}

// A distance of 0 takes no time, even at a speed of 0.
float TimeFor(float distance, float speed) { return distance > 0 ? distance / speed : 0; }

}  // namespace

float MovementUtils::GetSecondsElapsed(const ContinentContext& context, const EntityData& entity) {
  // Not capped at the duration: the value keeps growing after `nextTS` for as long as `prev` and
  // `next` differ.
  return IsMoving(entity) ? ToSeconds(context.clock().GetTime() - entity.pos.prevTS) : 0;
}

float MovementUtils::GetSecondsRemaining(const ContinentContext& context, const EntityData& entity) {
  return IsMoving(entity) ? std::max(0.0f, ToSeconds(entity.pos.nextTS - context.clock().GetTime())) : 0;
}

float MovementUtils::GetVisualMovementDuration(const ContinentContext&, const EntityData& entity) {
  return ShownDuration(ToSeconds(entity.pos.nextTS - entity.pos.prevTS));
}

bool MovementUtils::IsVisuallyMoving(const ContinentContext& context, const EntityData& entity) {
  // An entity that stands still has 0 s elapsed, which becomes -0.01 here and fails the first
  // comparison below, so IsMoving needs no check of its own.
  const float elapsed = GetSecondsElapsed(context, entity) - preMoveAnimDuration;
  return elapsed >= 0 && elapsed <= GetVisualMovementDuration(context, entity);
}

float MovementUtils::GetProgress(const ContinentContext& context, const EntityData& entity, std::int64_t timeOffsetMS) {
  constexpr float kLeaving = 0.001f;
  constexpr float kArriving = 0.999f;
  const std::int64_t time = context.clock().GetTime() + timeOffsetMS;
  // Past these two checks `prevTS` <= `time` < `nextTS` holds, so the duration below is positive,
  // and equal timestamps never get that far.
  if (time >= entity.pos.nextTS) return 1;
  if (time < entity.pos.prevTS) return 0;
  const float elapsed = ToSeconds(time - entity.pos.prevTS);
  const float duration = ToSeconds(entity.pos.nextTS - entity.pos.prevTS);
  // While an animation runs, progress is held just inside the range; 0 is left for the time before
  // departure and 1 for arrival.
  if (elapsed < preMoveAnimDuration) return kLeaving;
  if (duration - elapsed < postMoveAnimDuration) return kArriving;
  // After 5 s of a 10 s march this is 4.99 / 9.98 = 0.5.
  const float shownProgress = (elapsed - preMoveAnimDuration) / ShownDuration(duration);
  // In this order, because `shownProgress` is NaN for the shortest marches.
  return std::max(kLeaving, std::min(kArriving, shownProgress));
}

// An army that has a group itself stays put, as does an entity in combat. A member of a rally may
// move while the rally is waiting; once it is ready, only if the rally entity is not an army. In
// other states members are held.
bool MovementUtils::CanMove(const ContinentContext& context, EntityData& entity) {
  const bool isRally = entity.type == EntityType::Army && RallyUtils::HasGroup(entity);
  if (isRally || context.IsInCombat(entity)) return false;
  const EntityData* rally = RallyUtils::GetRallyEntity(context, entity);
  if (!rally || rally->groupData->state == GroupState::Waiting) return true;
  return rally->groupData->state == GroupState::Ready && rally->type != EntityType::Army;
}

float MovementUtils::GetSpeed(const ContinentContext& context, EntityData& entity) {
  if (entity.type != EntityType::Army) return 0;
  const WorldRulesFacade& rules = WorldRulesFacade::Instance();
  const std::string_view stat = CommanderStatID::MoveSpeed;
  double hexesPerMinute = rules.GetCommanderStat(entity.configId, entity.level, stat);
  std::vector<std::string> tags;
  // Without a row for the commander the tags stay empty, and the modifiers are looked up with
  // none.
  if (const CommanderConfig* commander = rules.GetCommanderConfig(entity.configId)) {
    tags = {entity.configId, std::string(commander->classId)};
  }
  // Writes the modified speed back into `hexesPerMinute`, still per minute; 60 becomes 1 hex per
  // second below.
  EntityAttributeUtils::GetModifiedValue(context, entity, fmt::format("stat.{}", stat), hexesPerMinute, tags);
  return static_cast<float>(hexesPerMinute) * kMinutesPerSecond;
}

float MovementUtils::GetTravelTimeSeconds(float speed, float distance) {
  constexpr float kMaxPlausibleSpeed = 20;
  // Too high a speed is only reported; the time is still computed from it.
  if (speed > kMaxPlausibleSpeed) {
    const std::string line =
        engine::Format("Error: GetTravelTimeSeconds speed {0} is wrong format, ought to be hexesPerSecond\n+{1}", speed,
                       engine::CallStack());
    std::fputs(line.c_str(), stdout);
  }
  const GlobalValues::TravelTimeInfo& info = BalanceDataFacade::Instance().global_values().TravelTimeInfo;
  // The distance is split into three stretches. With 10 fast hexes, 10 of falloff and a multiplier
  // of 0.5, a march of 30 hexes at speed 1 takes 10 / 1 + 10 / 0.5 + 10 / 0.5 = 50 s.
  const float fastDistance = std::min(distance, info.FastTravelDistance);
  const float falloffDistance =
      std::min(std::max(0.0f, distance - info.FastTravelDistance), info.EfficiencyFalloffDistance);
  const float slowDistance = std::max(0.0f, distance - info.FastTravelDistance - info.EfficiencyFalloffDistance);
  const float slowSpeed = info.SlowTimeMultiplier * speed;
  // As on the server, the whole stretch on which an army slows down is covered at the speed reached at its end.
  const float falloffSpeed = speed + (slowSpeed - speed) * (falloffDistance / info.EfficiencyFalloffDistance);
  // TimeFor skips the speed of an empty stretch. That matters if EfficiencyFalloffDistance is 0,
  // because `falloffSpeed` is then NaN.
  return TimeFor(slowDistance, slowSpeed) + (TimeFor(fastDistance, speed) + TimeFor(falloffDistance, falloffSpeed));
}

void MovementUtils::MoveTo(const ContinentContext& context, EntityData& entity, HexPos dest, float moveSpeed) {
  const std::int64_t now = context.clock().GetTime();
  // A copy, because `pos` refers to the live state: the old timestamps are needed after the
  // changes begin, and a refused march is restored from it.
  const EntityPosData oldPos = entity.pos;
  EntityPosData& pos = entity.pos;
  if (IsMoving(entity) && dest == oldPos.prev) {  // turning back takes as long as the march has taken so far
    std::swap(pos.prev, pos.next);
    // Mirrors both timestamps around `now` and ignores `moveSpeed`. For a march from 0 to 10000
    // turned back at 4000 they become -2000 and 8000, so elapsed time goes from 4 s to 6 s of 10.
    pos.prevTS = 2 * now - oldPos.nextTS;
    pos.nextTS = 2 * now - oldPos.prevTS;
    return;
  }
  std::int64_t departureElapsed = 0;
  if (IsMoving(entity)) {
    departureElapsed =
        std::min(ToMilliseconds(preMoveAnimDuration), now - oldPos.prevTS);  // the departure animation is not repeated
    // Must run before `next` and the timestamps change, since it reads the old march. `prev` stays
    // the original hex; the offset alone marks the new start.
    CalculateStartOffset(context, entity);
  } else {
    // Drops the offset that an earlier redirected march may have left behind.
    pos.offsetX = pos.offsetY = 0;
    pos.prev = pos.next;
  }
  pos.next = dest;
  const float distance = HexUtils::GetStraightLineDistance(pos.prev, pos.next, {pos.offsetX, pos.offsetY});
  const float seconds = GetTravelTimeSeconds(moveSpeed, distance);
  // Speed 0 over a real distance gives infinity, a negative speed a negative time, and NaN stays
  // NaN. Restoring `pos` also undoes the new offset.
  if (!std::isfinite(seconds) || seconds < 0) {
    pos = oldPos;
    WSLogger::GetLogger<MovementUtils>().Error("eid={0} cannot march to {1} at a speed of {2}", entity.eid,
                                               dest.ToString(), moveSpeed);
    return;
  }
  pos.prevTS = now - departureElapsed;
  // Counted from `now`, not from the backdated `prevTS`, so the travel time is kept in full.
  pos.nextTS = now + ToMilliseconds(seconds);
}

void MovementUtils::CalculateStartOffset(const ContinentContext& context, EntityData& entity) {
  EntityPosData& pos = entity.pos;
  // The path starts at the current offset, so repeated redirections add up. Halfway from {1, 0} to
  // {11, 0} the offset grows by five hex widths.
  const Vec2 path = HexUtils::HexToVec2(pos.next) - (HexUtils::HexToVec2(pos.prev) + Vec2{pos.offsetX, pos.offsetY});
  const Vec2 coveredPath = Vec2::Normalize(path) * (path.Magnitude() * GetProgress(context, entity));
  pos.offsetX += coveredPath.x;
  pos.offsetY += coveredPath.y;
}

std::string MovementUtils::GetMoveCost(const ContinentContext& context, HexPos dest, std::int64_t uid,
                                       std::int64_t aid) {
  const Army::Info& army = BalanceDataFacade::Instance().Section(&BalanceData::army);
  const auto object = context.continent().GetObjectAt(dest);
  // Checked before the owner: a target that shares its hex with a base determines the cost.
  if (object && object->type == ObjectType::Attackable) return army.NPCAttackCost;
  const auto owner = context.continent().GetOwnerAt(dest);
  if (!owner) return {};
  if (CombatUtils::IsNPCBase(*owner)) return army.NPCRallyAttackCost;
  // A site without an alliance is free to enter; anything else that is owned costs something only
  // if it belongs to an enemy.
  const bool isHeld = !EntityUtils::IsSite(*owner) || owner->aid != 0;
  return isHeld && CombatUtils::AreEnemies(*owner, uid, aid) ? army.PVPAttackCost : std::string();
}

std::optional<RedeemerObject> MovementUtils::GetMoveRedeemer(std::string_view cost) {
  std::vector<RedeemerObject> costs = RedeemerObject::FromRedeemerString(cost);
  // Refuses several costs, because the return value has room for one and the rest would be dropped
  // silently.
  if (costs.size() > 1) throw std::runtime_error(fmt::format("more than one cost not supported cost={}", cost));
  return costs.empty() ? std::nullopt : std::optional(std::move(costs.front()));
}

std::optional<RedeemerObject> MovementUtils::GetMoveRedeemer(const ContinentContext& context, HexPos dest,
                                                             std::int64_t uid, std::int64_t aid) {
  return GetMoveRedeemer(GetMoveCost(context, dest, uid, aid));
}

std::optional<RedeemerObject> MovementUtils::GetMoveRedeemer(const ContinentContext& context, const EntityData& entity,
                                                             HexPos dest) {
  return GetMoveRedeemer(context, dest, entity.uid, entity.aid);
}

bool MovementUtils::AreAllArmiesAtHome(const ContinentContext& context, const EntityData& baseEntity) {
  const auto isAway = [&](const EntityData& entity) {
    // Compares `prev`, so an army that has just set out still counts as home, and one on its way
    // back counts as away until `prev` changes.
    return entity.type == EntityType::Army && entity.pos.prev != baseEntity.pos.next;
  };
  return !context.continent().GetEntitiesByUID(baseEntity.uid).Find(isAway);
}

bool MovementUtils::HasOwnRallyWaiting(const ContinentContext& context, const EntityData& baseEntity) {
  const auto leads = [&](EntityData& entity) {
    // Compares addresses: only a rally that the player's own entity hosts counts, not one that it
    // has joined.
    return RallyUtils::IsGathering(entity) && RallyUtils::GetRallyEntity(context, entity) == &entity;
  };
  return context.continent().GetEntitiesByUID(baseEntity.uid).Find(leads) != nullptr;
}

MovementUtils::ValidateTeleportResult MovementUtils::CanTeleport(const ContinentContext& context,
                                                                 EntityData& baseEntity, std::int32_t destinationType) {
  // The order decides which reason is reported if several apply: a rally comes before combat, and
  // combat before absent armies.
  if (HasOwnRallyWaiting(context, baseEntity)) return ValidateTeleportResult::RallyWaiting;
  if (context.IsInCombat(baseEntity)) return ValidateTeleportResult::Combat;
  // The -1 of an unknown item is treated like 1 and 2 and requires the armies at home.
  const bool mayLeaveArmies = destinationType == 0;
  return mayLeaveArmies || AreAllArmiesAtHome(context, baseEntity) ? ValidateTeleportResult::Success
                                                                   : ValidateTeleportResult::ArmyAway;
}

std::int32_t MovementUtils::GetDestinationType(std::string_view itemId) {
  if (itemId == "base_move") return 0;
  if (itemId == "base_move_to_home") return 1;
  if (itemId == "base_move_to_random") return 2;
  Log::Write("Unknown item id for destination type: {0}", itemId);
  return -1;
}

}  // namespace WorldShared
