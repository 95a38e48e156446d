/*
 * Answers questions about groups of armies: who takes part, which groups stand on or march to a
 * hex, and whether a group's state is consistent. Each call reads the continent afresh through the
 * context and caches nothing, so answers reflect the moment of the call. Most lookups filter the
 * continent's entities with FirstOf or AllOf, and search participants with FindIn, which treats a
 * missing group as one without participants. Only the two setters at the end change data, though
 * several lookups return pointers through which a caller can.
 */
#include "client/rules/world/RallyUtils.h"

#include <algorithm>

#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/ContinentFacade.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/rules/world/WSLogger.h"
#include "engine/core/Find.h"

namespace WorldShared {
namespace {

// Returns the first entity that matches, or null.
EntityData* FirstOf(auto&& entities, auto&& predicate) {
  // The range may be a temporary list of shared pointers, so the raw pointer returned below
  // outlives it only because the continent also owns the entity.
  for (const std::shared_ptr<EntityData>& entity : entities) {
    if (predicate(*entity)) return entity.get();
  }
  return nullptr;
}

// Keeps the order of the input. The result shares ownership, so these entities stay alive even if
// the continent drops them.
RallyUtils::Entities AllOf(auto&& entities, auto&& predicate) {
  RallyUtils::Entities found;
  for (const std::shared_ptr<EntityData>& entity : entities) {
    if (predicate(*entity)) found.push_back(entity);
  }
  return found;
}

// The member pointer selects the field to compare, so one search serves both `eid` and `uid`. A
// null group gives null, which spares callers a separate check.
template <class Key>
const ParticipantData* FindIn(const GroupData* group, Key ParticipantData::*key, const auto& value) {
  if (!group) return nullptr;
  return engine::Find(group->participants, value, key);
}

// The pointer leads into the entity's own optional, so it must not be kept after `groupData` is
// reset.
const GroupData* GroupOf(const EntityData& entity) { return entity.groupData ? &*entity.groupData : nullptr; }

// The move intent of armies that march to join the group.
EntityEnteredHexOutcome IntentToJoin(const EntityData& groupEntity) {
  switch (groupEntity.type) {
    case EntityType::Army: return EntityEnteredHexOutcome::JoinGroup;
    case EntityType::Base: return EntityEnteredHexOutcome::ReinforceBase;
    case EntityType::SacredSite:
    case EntityType::ControlPoint: return EntityEnteredHexOutcome::ReinforceControlPoint;
    // None means that nobody can march to join. Callers must test for it before comparing, or
    // armies whose own intent is None would match.
    default: return EntityEnteredHexOutcome::None;
  }
}

}  // namespace

RallyUtils::Entities RallyUtils::GetGroupsAt(const ContinentContext& context, HexPos pos) {
  return AllOf(context.continent().GetEntitiesAt(pos), HasGroup);
}

bool RallyUtils::AnyGroupsAt(const ContinentContext& context, HexPos pos) {
  return context.continent().AnyEntitiesAt(pos, HasGroup);
}

RallyUtils::Entities RallyUtils::GetIncomingRallies(const ContinentContext& context, HexPos pos) {
  return AllOf(context.continent().GetIncomingEntitiesAt(pos), HasGroup);
}

EntityData* RallyUtils::GetOwnerGroup(const ContinentContext& context, HexPos pos) {
  const auto owner = context.continent().GetOwnerAt(pos);
  return owner && HasGroup(*owner) ? owner.get() : nullptr;
}

// Finds a group by one of its members, not by the `eid` of the group entity itself.
EntityData* RallyUtils::FindGroupWithParticipant(const ContinentContext& context, HexPos pos,
                                                 std::string_view participantEID) {
  return FirstOf(context.continent().GetEntitiesAt(pos),
                 [&](const EntityData& entity) { return DoesGroupHaveParticipant(entity, participantEID); });
}

bool RallyUtils::DoesGroupHaveParticipant(const EntityData& entity, std::string_view participantEID) {
  return FindIn(GroupOf(entity), &ParticipantData::eid, participantEID);
}

ParticipantData* RallyUtils::FindParticipant(EntityData& groupEntity, std::string_view eid) {
  // The cast is legitimate because the caller passed a non-const entity; only the shared search
  // helper adds const. The result points into the group's participants, so do not hold it while
  // that list changes.
  return const_cast<ParticipantData*>(FindIn(GroupOf(groupEntity), &ParticipantData::eid, eid));
}

const ParticipantData* RallyUtils::FindParticipant(const EntityData& groupEntity, std::string_view eid) {
  return FindIn(GroupOf(groupEntity), &ParticipantData::eid, eid);
}

ParticipantData* RallyUtils::FindParticipant(EntityData& groupEntity, std::int64_t uid) {
  return const_cast<ParticipantData*>(FindIn(GroupOf(groupEntity), &ParticipantData::uid, uid));
}

bool RallyUtils::IsUserInvolved(const EntityData& groupEntity, std::int64_t uid) {
  return FindIn(GroupOf(groupEntity), &ParticipantData::uid, uid);
}

// Counts by the order of the ParticipantState values: Defeated and whatever follows it are done. A
// new state therefore has to go on the correct side of Defeated.
std::int32_t RallyUtils::CountDone(const EntityData& groupEntity) {
  if (!HasGroup(groupEntity)) return 0;
  return static_cast<std::int32_t>(std::ranges::count_if(groupEntity.groupData->participants, IsParicipantDone));
}

EntityData* RallyUtils::GetParticipatingEntity(const ContinentContext& context, std::int64_t uid,
                                               const GroupData* groupData) {
  // Searches by user, then uses the participant's `eid` to reach the entity. Null can thus mean no
  // group, no such participant, or an entity that the continent no longer has.
  const ParticipantData* participant = FindIn(groupData, &ParticipantData::uid, uid);
  return participant ? context.continent().TryGetEntity(participant->eid).get() : nullptr;
}

RallyUtils::Entities RallyUtils::GetRallyParticipantEntities(const ContinentContext& context,
                                                             const EntityData& groupEntity) {
  Entities entities;
  if (!groupEntity.groupData) {
    Log::Write("ERROR: Trying to aggregate rally participant entities on an EntityData with no groupData. eid= {0}",
               groupEntity.eid);
    return entities;
  }
  for (const ParticipantData& participant : groupEntity.groupData->participants) {
    if (auto entity = context.continent().TryGetEntity(participant.eid)) {
      entities.push_back(std::move(entity));
    } else {
      // A participant without an entity is logged and skipped, so the result can be shorter than
      // the participant list and the indexes of the two need not match.
      Log::Write("Error: Failed to find entity eid={0} for group eid={1}", participant.eid, groupEntity.eid);
    }
  }
  return entities;
}

RallyUtils::Entities RallyUtils::GetBaseRallyParticipants(const ContinentContext& context,
                                                          const std::shared_ptr<EntityData>& groupEntity) {
  // Dereferenced on the next line, so `groupEntity` must not be null.
  Entities entities{groupEntity};
  // Returns early because GetRallyParticipantEntities logs an error for an entity without a group,
  // and a base without defenders is a normal case here.
  if (!HasGroup(*groupEntity)) return entities;
  std::ranges::move(GetRallyParticipantEntities(context, *groupEntity), std::back_inserter(entities));
  return entities;
}

EntityData* RallyUtils::GetRallyEntity(const ContinentContext& context, EntityData& entity) {
  // Comes before the movement check so that a leader still gets its own rally while marching.
  // Other armies that are moving get null.
  if (entity.type == EntityType::Army && HasGroup(entity)) return &entity;
  if (MovementUtils::IsMoving(entity)) return nullptr;
  const auto hasEntity = [&](const EntityData& other) { return DoesGroupHaveParticipant(other, entity.eid); };
  const auto owner = context.continent().GetOwnerAt(entity.pos.next);
  // On the base of another player who is not an enemy, the army is either a defender or a guest in
  // a rally. If the base's own group lists it, it is a defender and the result is null. Otherwise
  // only groups of the base's owner are searched, wherever they are, so the rally is found even
  // after its leader has left this hex.
  if (owner && owner->type == EntityType::Base && owner->uid != entity.uid &&
      !CombatUtils::AreEnemies(*owner, entity)) {
    return hasEntity(*owner) ? nullptr : FirstOf(context.continent().GetEntitiesByUID(owner->uid), hasEntity);
  }
  return FirstOf(context.continent().GetEntitiesAt(entity.pos.next), hasEntity);
}

EntityData* RallyUtils::GetSharedHarvest(const ContinentContext& context, EntityData& army) {
  EntityData* rally = GetRallyEntity(context, army);
  // `groupData` can be read without a check: GetRallyEntity returns either the army itself, which
  // the `eid` comparison rules out, or an entity whose group lists the army.
  const bool isShared =
      rally && rally->eid != army.eid && rally->harvestData && rally->groupData->state == GroupState::Ready;
  return isShared ? rally : nullptr;
}

EntityData* RallyUtils::FindOpponentGroup(const ContinentContext& context, const EntityData& entity) {
  // The HasGroup test must come first, since the last condition reads `groupData`. The link is
  // followed one way only; IsValidRally is what also requires the opponent to point back.
  if (!HasGroup(entity) || MovementUtils::IsMoving(entity) || entity.groupData->opponentId.empty()) return nullptr;
  const auto opponent = context.continent().TryGetEntity(entity.groupData->opponentId);
  return opponent && HasGroup(*opponent) ? opponent.get() : nullptr;
}

bool RallyUtils::IsUserInvolvedOrEnrouteTo(const ContinentContext& context, const EntityData& groupEntity,
                                           std::int64_t uid) {
  if (IsUserInvolved(groupEntity, uid)) return true;
  // The user has no army in the group yet, so look for one on the march. For example, an army
  // heading for a base counts only with the intent ReinforceBase, while one heading for a rally
  // needs JoinGroup and this leader's `eid`, because several rallies can share a hex.
  const EntityEnteredHexOutcome intent = IntentToJoin(groupEntity);
  if (intent == EntityEnteredHexOutcome::None) return false;
  return FirstOf(context.continent().GetIncomingEntitiesAt(groupEntity.pos.next), [&](const EntityData& entity) {
    return entity.uid == uid && entity.moveIntent == intent &&
           (groupEntity.type != EntityType::Army || entity.rallyLeaderEid == groupEntity.eid);
  });
}

RallyUtils::Entities RallyUtils::GetAllianceActiveGroups(const ContinentContext& context, std::int64_t aid) {
  return AllOf(context.continent().GetAllEntities(),
               [&](const EntityData& entity) { return entity.aid == aid && HasGroup(entity); });
}

// Bases are left out, so helping to defend one does not count. The alliance is compared first,
// which saves searching the participants of other alliances' groups.
bool RallyUtils::IsUserInAnyNonBaseGroup(const ContinentContext& context, std::int64_t uid, std::int64_t aid) {
  return FirstOf(context.continent().GetAllEntities(), [&](const EntityData& entity) {
    return entity.aid == aid && entity.type != EntityType::Base && IsUserInvolved(entity, uid);
  });
}

RallyUtils::Entities RallyUtils::GetEnrouteEntities(const ContinentContext& context, const EntityData& groupEntity) {
  // Accepts only the JoinGroup intent, so armies marching to reinforce a base or control point are
  // not listed. An army that names no leader counts for any group on the hex; one that names
  // another leader does not.
  Entities entities = AllOf(context.continent().GetIncomingEntitiesAt(groupEntity.pos.next), [&](const auto& entity) {
    return entity.moveIntent == EntityEnteredHexOutcome::JoinGroup &&
           (entity.rallyLeaderEid.empty() || entity.rallyLeaderEid == groupEntity.eid) &&
           !DoesGroupHaveParticipant(groupEntity, entity.eid);
  });
  // The stable sort keeps the continent's order for armies with equal `nextTS`, so the list does
  // not reshuffle between calls.
  std::ranges::stable_sort(entities, {}, [](const auto& entity) { return entity->pos.nextTS; });
  return entities;
}

EntityData* RallyUtils::GetEnrouteToRally(const ContinentContext& context, HexPos pos, std::int64_t aid) {
  return FirstOf(context.continent().GetIncomingEntitiesAt(pos), [&](const EntityData& entity) {
    // Comparing `targetPos` leaves out a rally that is heading for this hex although its target is
    // elsewhere.
    return entity.aid == aid && HasGroup(entity) && entity.groupData->targetPos == pos;
  });
}

EntityData* RallyUtils::GetPendingRallyAt(const ContinentContext& context, HexPos pos, std::int64_t aid) {
  return FirstOf(context.continent().GetEntitiesAt(pos),
                 [&](const EntityData& entity) { return IsGathering(entity) && entity.aid == aid; });
}

EntityData* RallyUtils::GetPendingRallyAt(const ContinentContext& context, HexPos pos, std::int64_t aid,
                                          std::string_view eid) {
  return FirstOf(context.continent().GetEntitiesAt(pos), [&](const EntityData& entity) {
    return IsGathering(entity) && entity.aid == aid && entity.eid == eid;
  });
}

bool RallyUtils::HasPendingRally(const ContinentContext& context, std::int64_t uid) {
  return FirstOf(context.continent().GetEntitiesByUID(uid), [&](const EntityData& entity) {
    // Does not compare the rally's `uid` with the user's. It relies on rallies gathering at their
    // leader's base, and on the base's alliance to filter the rest.
    return entity.type == EntityType::Base && GetPendingRallyAt(context, entity.pos.next, entity.aid);
  });
}

EntityData* RallyUtils::GetPendingRallyWithTargetPos(const ContinentContext& context, HexPos targetPos,
                                                     std::int64_t aid) {
  for (const auto& base : context.continent().GetEntitiesByAID(aid)) {
    if (base->type != EntityType::Base) continue;
    // Yields one rally per base, the alliance's first gathering one, and only that one is compared
    // with the target.
    EntityData* rally = GetPendingRallyAt(context, base->pos.next, base->aid);
    if (rally && rally->groupData->targetPos == targetPos) return rally;
  }
  return nullptr;
}

std::int64_t RallyUtils::GetIncomingRallyTS(const EntityData& targetEntity, std::string_view rallyEID) {
  const IncomingRallyData* rally = engine::Find(targetEntity.incomingRallies, rallyEID, &IncomingRallyData::eid);
  return rally ? rally->incTS : 0;
}

bool RallyUtils::IsValidRally(const ContinentContext& context, const EntityData& entity) {
  if (!HasGroup(entity)) return false;
  const auto owner = context.continent().GetOwnerAt(entity.pos.next);
  // Splits the cases: an army that holds its hex must have a reason to be there, while other
  // groups are only checked against their home.
  const bool isOwner = owner && owner->eid == entity.eid;
  if (!isOwner || entity.type != EntityType::Army) {
    const bool isAtHome = owner && owner->type == EntityType::Base && owner->uid == entity.uid;
    // At a base of its own player a group must still be Waiting; anywhere else it passes. A rally
    // in state Ready that stands on its leader's base is therefore invalid, but the same rally on
    // the road is valid.
    return !isAtHome || entity.groupData->state == GroupState::Waiting;
  }
  if (HarvestUtils::IsHarvesting(context, entity)) return true;
  const auto opponent = context.continent().TryGetEntity(entity.groupData->opponentId);
  // The fight must be mutual. If A names B as its opponent but B's group names C, A is not valid.
  return opponent && HasGroup(*opponent) && opponent->groupData->opponentId == entity.eid;
}

void RallyUtils::SetParticipantState(const ContinentContext& context, ParticipantData& participant,
                                     ParticipantState state) {
  participant.state = state;
  // The time is renewed on every call, even if the state stays the same, so calling this again
  // restarts any duration measured from `stateTS`.
  participant.stateTS = context.clock().GetTime();
}

void RallyUtils::SetParticipantHealthBackData(EntityData& groupEntity, std::string_view eid,
                                              const std::vector<HealthBackBuildingData>& hbbd) {
  ParticipantData* participant = FindParticipant(groupEntity, eid);
  if (!participant) return;
  std::vector<HealthBackBuildingData>& savedBuildings = participant->buildingHealthData;
  // An empty list marks the first call, which stores everything. Storing an empty `hbbd` leaves
  // the list empty, so the next call still counts as the first.
  if (savedBuildings.empty()) {
    savedBuildings = hbbd;
    return;
  }
  for (const HealthBackBuildingData& building : hbbd) {
    HealthBackBuildingData* saved = engine::Find(savedBuildings, building.id, &HealthBackBuildingData::id);
    // Updates only `curHp` and keeps the other saved fields. With buildings 1 and 2 saved at 50
    // and 80, a later call with 2 at 30 and 3 at 10 leaves 1 at 50 and 2 at 30, and drops 3.
    if (saved) saved->curHp = building.curHp;
  }
}

}  // namespace WorldShared
