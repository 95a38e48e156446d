// Who may start, join and launch rallies.
#include <algorithm>
#include <cstdlib>

#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/ActiveRallyData.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/ContinentFacade.h"
#include "client/rules/world/ContinentUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/HexRules.h"
#include "client/rules/world/RallyUtils.h"
#include "client/rules/world/WorldUtils.h"

namespace WorldShared {
namespace {

// A player without a home base counts as too low, since there is no commons level to compare.
// Otherwise the level must reach MinLvToAtk: with a minimum of 4, level 3 is too low and level 4
// is enough.
bool IsTooLowToAttack(const ContinentContext& context, std::int64_t uid) {
  const auto home = EntityUtils::GetHomeBase(context, uid);
  return !home ||
         EntityUtils::GetCommonsLevel(context, *home) < BalanceDataFacade::Instance().global_values().MinLvToAtk;
}

// Whether the object can be harvested and is not exhausted.
bool IsHarvestLeft(const ObjectData* object) {
  // Exactly -1 marks a supply without end. A quantity of 0 or another negative number counts as
  // exhausted.
  constexpr std::int32_t kEndless = -1;
  return object && object->type == ObjectType::Harvestable && (object->quantity > 0 || object->quantity == kEndless);
}

// Callers run IsHarvestLeft first, so the object here is known to exist and to be a harvestable
// with a row to look up by its configId.
bool AllowsRallies(const ObjectData& harvestable) {
  return WorldRulesFacade::Instance().worldRules->WorldHarvestables.At(harvestable.configId).activity !=
         WorldHarvestableActivity::SoloOnly;
}

}  // namespace

// The checks run in a fixed order and the first one that fails is reported, so reordering them
// changes which reason the player sees. Later checks also lean on earlier ones, as noted below.
RallyJoinOutcome RallyUtils::CanJoinGroup(const ContinentContext& context, EntityData& groupEntity,
                                          std::int64_t joinerUID, std::int64_t joinerAID,
                                          std::string_view commanderId) {
  // Tested before the comparison, because a joiner without an alliance would otherwise match a
  // group whose aid is 0 too.
  if (joinerAID == 0) return RallyJoinOutcome::Failed_NoAlliance;
  if (joinerAID != groupEntity.aid) return RallyJoinOutcome::Failed_WrongAlliance;
  const bool isSite = EntityUtils::IsSite(groupEntity);
  // A group at a site counts as an attack whatever its target is. Other groups count only if their
  // target is a player, so a rally to a harvestable stays open to players below the attack level.
  const bool isAttack = isSite || DoesRallyTargetPlayer(context, groupEntity);
  if (isAttack && IsTooLowToAttack(context, joinerUID)) return RallyJoinOutcome::Failed_JoinerTooLow;
  if (isSite && groupEntity.ssState == SacredSiteState::Claimed) return RallyJoinOutcome::Failed_ClaimedSS;
  if (isSite && groupEntity.ssState == SacredSiteState::Inactive) return RallyJoinOutcome::Failed_InactiveSS;
  // Must come before IsRallyFull, which takes the value of groupData and throws if there is none.
  // DoesRallyTargetPlayer above copes with a missing group itself.
  if (!HasGroup(groupEntity)) return RallyJoinOutcome::Failed_NoGroup;
  if (IsRallyFull(context, groupEntity)) return RallyJoinOutcome::Failed_GroupFull;
  if (context.IsInCombat(groupEntity)) return RallyJoinOutcome::Failed_GroupInCombat;
  // The gathering state matters for groups led by an army, which can march off. A group at a site
  // or base stays joinable in another state, such as Fighting, once the entity is out of combat.
  if (groupEntity.type == EntityType::Army && !IsGathering(groupEntity)) return RallyJoinOutcome::Failed_GroupLeft;
  if (IsUserInvolved(groupEntity, joinerUID)) return RallyJoinOutcome::Failed_UserInvolved;
  // An empty commander id skips this check, so a caller can ask whether the player may join before
  // a commander is known.
  if (!commanderId.empty() && !CanCommanderPerformGroupAction(context, groupEntity, commanderId)) {
    return RallyJoinOutcome::Failed_InvalidCommander;
  }
  return RallyJoinOutcome::Success;
}

// The joiner's configId serves as its commander id, so an entity with an empty configId is not
// checked for a fitting commander.
RallyJoinOutcome RallyUtils::CanJoinGroup(const ContinentContext& context, EntityData& groupEntity,
                                          const EntityData& joiner) {
  return CanJoinGroup(context, groupEntity, joiner.uid, joiner.aid, joiner.configId);
}

// Requires a group, since value() throws without one. std::ssize gives a signed count for the
// comparison. One participant fills a group with a maximum of 1 but not one with a maximum of 2.
bool RallyUtils::IsRallyFull(const ContinentContext&, const EntityData& groupEntity) {
  const GroupData& group = groupEntity.groupData.value();
  return std::ssize(group.participants) >= group.maxParticipants;
}

// Looks the target up by id. A group without a target id, or whose target is no longer on the
// continent, does not target a player.
bool RallyUtils::DoesRallyTargetPlayer(const ContinentContext& context, const EntityData& groupEntity) {
  if (!HasGroup(groupEntity) || groupEntity.groupData->targetId.empty()) return false;
  const auto target = context.continent().TryGetEntity(groupEntity.groupData->targetId);
  return target && CombatUtils::IsPlayer(*target);
}

// Groups led by something other than an army need the Attack action. For an army the action
// follows from the hex it is heading for and from its faction, so a rally to a forest can ask for
// a harvesting action instead. An army must have a group here.
std::string RallyUtils::GetGroupAction(const ContinentContext& context, const EntityData& groupEntity) {
  if (groupEntity.type != EntityType::Army) return std::string(CommanderClassConfig::CMDR_ACTION_Attack);
  return HexRules::GetAction(context, groupEntity.groupData.value().targetPos, groupEntity.faction);
}

bool RallyUtils::CanCommanderPerformGroupAction(const ContinentContext& context, const EntityData& groupEntity,
                                                std::string_view commanderId) {
  return HexRules::CanCommanderPerformAction(commanderId, GetGroupAction(context, groupEntity));
}

// An id without a commander row is not a caravan.
bool RallyUtils::IsCaravan(std::string_view commanderId) {
  const CommanderConfig* commander = WorldRulesFacade::Instance().GetCommanderConfig(commanderId);
  return commander && commander->classId == kDonatorClassID;
}

// The position is validated before its biome is looked up. Harvesting is tried first; if it is not
// possible, the result of the attack check is returned, so a solo-only harvestable on a hex
// without an owner yields Failure.
RallyUtils::CanRally RallyUtils::CanStartRallyAt(const ContinentContext& context, HexPos pos, std::int64_t uid,
                                                 std::int64_t aid) {
  if (!ContinentUtils::IsValidPos(context, pos)) return CanRally::InvalidPos;
  if (!WorldUtils::IsPlayableBiomeAt(context, pos)) return CanRally::InvalidBiome;
  return CanStartRallyHarvest(context, pos) ? CanRally::Success : CanStartRallyAttack(context, pos, uid, aid);
}

bool RallyUtils::CanStartRallyHarvest(const ContinentContext& context, HexPos pos) {
  const auto object = context.continent().GetObjectAt(pos);
  // IsHarvestLeft rejects a null object, so it has to stand before the dereference in
  // AllowsRallies.
  return !context.continent().GetOwnerAt(pos) && IsHarvestLeft(object.get()) && AllowsRallies(*object);
}

// The home base may be missing and is then passed on as null. The alliance id plays no part in the
// result.
RallyUtils::CanRally RallyUtils::CanStartRallyAttack(const ContinentContext& context, HexPos pos, std::int64_t uid,
                                                     std::int64_t /*aid*/) {
  const auto owner = context.continent().GetOwnerAt(pos);
  if (!owner) return CanRally::Failure;
  const auto home = EntityUtils::GetHomeBase(context, uid);
  const CombatUtils::CanAttack canAttack = CombatUtils::CanInitiateAttack(context, home.get(), *owner);
  // A target that is already in combat can still be rallied against; other refusals of
  // CanInitiateAttack end the check here.
  if (canAttack != CombatUtils::CanAttack::Success && canAttack != CombatUtils::CanAttack::InCombat) {
    return CanRally::CanAttackFailure;
  }
  switch (owner->type) {
    case EntityType::Base: return CanRally::Success;
    // An enemy army is a valid target only while it has a group. A lone army gets its own result,
    // NotARally, while a site without a group gives a plain Failure.
    case EntityType::Army: return HasGroup(*owner) ? CanRally::Success : CanRally::NotARally;
    case EntityType::SacredSite:
    case EntityType::ControlPoint: return HasGroup(*owner) ? CanRally::Success : CanRally::Failure;
    default: return CanRally::Failure;
  }
}

// A looser question than CanStartRallyAt: it looks at the hex and at who is hostile, not at
// whether this player could attack right now. An enemy base that cannot be attacked at the moment
// is therefore still rallyable.
bool RallyUtils::IsRallyableLocation(const ContinentContext& context, HexPos pos, std::int64_t uid, std::int64_t aid) {
  const auto object = context.continent().GetObjectAt(pos);
  // A harvestable with something left decides the result alone, whoever owns the hex. An exhausted
  // one falls through to the owner.
  if (IsHarvestLeft(object.get())) return AllowsRallies(*object);
  const auto owner = context.continent().GetOwnerAt(pos);
  if (!owner || owner->type == EntityType::Army || (EntityUtils::IsSite(*owner) && !HasGroup(*owner))) return false;
  if (owner->type == EntityType::SacredSite && owner->ssState != SacredSiteState::Contested) return false;
  return CombatUtils::AreEnemies(*owner, uid, aid);
}

bool RallyUtils::CanLaunchNow(const ContinentContext& context, const EntityData* groupEntity) {
  // The group is dereferenced on the next line, which relies on IsGathering being false for an
  // entity without one.
  if (!groupEntity || !IsGathering(*groupEntity)) return false;
  const auto target = context.continent().GetOwnerAt(groupEntity->groupData->targetPos);
  return CanLaunchGroupAtTarget(context, *groupEntity, target.get());
}

// Unlike the overload above, this does not ask whether the group is still gathering, so a
// traveling rally can pass. The leader entity must not be null; the target may be.
bool RallyUtils::CanLaunchNow(const ContinentContext& context, const ActiveRallyData& activeRally) {
  return CanLaunchGroupAtTarget(context, *activeRally.leaderEntity, activeRally.targetEntity.get());
}

// A missing target counts as not being a player, which covers rallies to hexes without an owner.
// The leader alone is not enough: at least two participants are needed.
bool RallyUtils::CanLaunchGroupAtTarget(const ContinentContext&, const EntityData& groupEntity,
                                        const EntityData* targetEntity) {
  if (targetEntity && CombatUtils::IsPlayer(*targetEntity)) return false;
  return HasGroup(groupEntity) && groupEntity.groupData->participants.size() > 1;
}

// Takes the unlock row whose commander level is nearest and raises its commons level to the
// general unlock level if it is lower. With rows 10 -> 5 and 20 -> 9 and an unlock level of 6,
// commander level 16 is nearer to 20 and gives 9, while level 10 gives 5, raised to 6.
std::int32_t RallyUtils::GetMinCommonsLevelForNPCRally(std::int32_t rallyCommanderLevel) {
  const std::int32_t unlockLevel = WorldRulesFacade::Instance().GetUnlockLevelForNPCRally();
  const auto& unlocks = BalanceDataFacade::Instance().global_values().NPCRallyUnlocks;
  // On a tie min_element keeps the first row, so the order of the rows matters: level 15 lies 5
  // away from both 10 and 20 and takes the row for 10.
  const auto nearestUnlock = std::ranges::min_element(unlocks, {}, [&](const GlobalValues::NPCRallyUnlock& unlock) {
    // Widened to 64 bits so that the difference of two 32-bit levels cannot overflow.
    return std::abs(std::int64_t{unlock.CommanderLevel} - rallyCommanderLevel);
  });
  // Without any rows the unlock level alone decides, or 0 if that is negative.
  return std::max(nearestUnlock == unlocks.end() ? 0 : nearestUnlock->MinCommonsLevel, unlockLevel);
}

// The returned views refer to string literals, so they stay valid after the call.
std::string_view RallyUtils::GetParticipantStatusText(ParticipantState state) {
  switch (state) {
    case ParticipantState::Waiting: return "ID_RALLY_STATUS_WAITING";
    case ParticipantState::Ready: return "ID_RALLY_STATUS_READY";
    case ParticipantState::Fighting: return "ID_RALLY_STATUS_FIGHTING";
    case ParticipantState::Defeated: return "ID_RALLY_STATUS_DEFEATED";
    case ParticipantState::Exhausted: return "ID_RALLY_STATUS_EXHAUSTED";
    default: return "RALLY_STATUS_UNKNOWN";
  }
}

// Defeated and exhausted participants share an icon. An unknown state yields an empty view, so
// callers must be ready for no icon, whereas the status text has a fallback.
std::string_view RallyUtils::GetParticipantStatusIcon(ParticipantState state) {
  switch (state) {
    case ParticipantState::Waiting: return "icn_hourglass_01";
    case ParticipantState::Ready: return "ui_checkmark_01";
    case ParticipantState::Fighting: return "icn_combat_01";
    case ParticipantState::Defeated:
    case ParticipantState::Exhausted: return "icn_close_01";
    default: return {};
  }
}

}  // namespace WorldShared
