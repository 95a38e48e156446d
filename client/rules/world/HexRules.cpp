/*
 * Decides what happens when an entity enters a hex, and answers the questions that this decision
 * rests on. GetEnteredHexOutcome looks first at another owner of the hex, then at an object on it,
 * then at the alliance that controls the land. The helpers for sites and bases return an optional:
 * an empty one passes the case on to OutcomeOfAttack, which sends home whoever may not fight. The
 * functions read the context and the rule tables and keep no state of their own, so the same order
 * can be judged before the march and again on arrival.
 */
#include "client/rules/world/HexRules.h"

#include <algorithm>

#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/AllianceHomeUtils.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/ContinentFacade.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/rules/world/WorldUtils.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"

namespace WorldShared {
namespace {

using Outcome = EntityEnteredHexOutcome;
using CanAttack = CombatUtils::CanAttack;

// Returns nothing if the site is treated like any other owner of a hex.
std::optional<Outcome> OutcomeAtSite(const ContinentContext& context, const EntityData& entity, HexPos pos,
                                     EntityData& site) {
  // Comes before the other checks, so a claimed site turns away its own alliance and its caravans
  // too.
  if (site.ssState == SacredSiteState::Claimed) return Outcome::MoveToHome;
  // An expireTS of 0 means that no end is set. Without that test, 0 would lie before the current
  // time and the site would count as over.
  const bool isOver = site.expireTS != 0 && site.expireTS < context.clock().GetTime();
  if (site.type == EntityType::SacredSite && site.ssState == SacredSiteState::Contested && isOver) {
    return Outcome::MoveToHome;
  }
  // Caravans do not reach the checks for joining or fighting below. They deliver only if they
  // carry an item and a group of their own alliance holds the site.
  if (RallyUtils::IsCaravan(entity.configId)) {
    const bool isDelivery = RallyUtils::HasGroup(site) && !entity.ssItem.empty() && entity.aid == site.aid;
    return isDelivery ? Outcome::DonateToControlPoint : Outcome::MoveToHome;
  }
  // A site without a group can be reinforced by anyone, whoever is named as its owner, so enemies
  // are not ruled out here. A site with a group takes in only those who can join it.
  if (!RallyUtils::HasGroup(site) || RallyUtils::CanJoinGroup(context, site, entity) == RallyJoinOutcome::Success) {
    return Outcome::ReinforceControlPoint;
  }
  if (HexRules::IsAllianceInvolvedAt(context, entity, pos)) return Outcome::MoveToHome;
  // A group that the entity cannot join holds the site, so an attack is what remains.
  // OutcomeOfAttack still checks that the two are enemies.
  return {};
}

// The player's own base comes first, so an army gets home even while the base is in battle. An
// ally's base with a group is open if the group accepts the entity, one without a group if it is
// not in battle. A closed base gives an empty result, which OutcomeOfAttack turns into MoveToHome
// because the two are not enemies.
std::optional<Outcome> OutcomeAtBase(const ContinentContext& context, const EntityData& entity, EntityData& base) {
  if (entity.uid == base.uid) return Outcome::ArrivedAtBase;
  if (CombatUtils::AreEnemies(entity, base)) return {};
  const bool isOpen = RallyUtils::HasGroup(base)
                          ? RallyUtils::CanJoinGroup(context, base, entity) == RallyJoinOutcome::Success
                          : !context.IsInCombat(base);
  return isOpen ? std::optional(Outcome::ReinforceBase) : std::nullopt;
}

Outcome OutcomeOfAttack(const ContinentContext& context, const EntityData& entity, EntityData& owner,
                        HexRules::HexOutcomeLocation location) {
  if (!CombatUtils::AreEnemies(owner, entity)) return Outcome::MoveToHome;
  // Whether an attack is allowed depends on the attacker's home base, not on the army. A player
  // may have no base, and the pointer passed on is then null.
  const auto home = EntityUtils::GetHomeBase(context, entity.uid);
  const CanAttack canAttack = CombatUtils::CanInitiateAttack(context, home.get(), owner);
  // The target's current battle may be over when the army arrives, and never protects a site.
  const bool mayWait = location == HexRules::HexOutcomeLocation::MoveStart || EntityUtils::IsSite(owner);
  // At MoveStart an owner in battle is accepted because the order is judged again on arrival. If a
  // base is still in battle at MoveComplete, the army goes home; a site can be attacked both
  // times.
  const bool isAllowed = canAttack == CanAttack::Success || (canAttack == CanAttack::InCombat && mayWait);
  if (!isAllowed || !HexRules::CanCommanderPerformAction(entity.configId, CommanderClassConfig::CMDR_ACTION_Attack)) {
    return Outcome::MoveToHome;
  }
  // The groups decide the kind of battle. Without a group on either side it is StartPVPCombat. A
  // group may attack a base that has no group, but not a lone army. An owner with a group gets
  // StartGroupCombat even from a single army.
  const bool isDefended = RallyUtils::HasGroup(owner);
  if (!isDefended && !RallyUtils::HasGroup(entity)) return Outcome::StartPVPCombat;
  if (!isDefended && owner.type != EntityType::Base) return Outcome::MoveToHome;
  return HexRules::HasOverlappingParticipants(owner, entity) ? Outcome::MoveToHome : Outcome::StartGroupCombat;
}

Outcome OutcomeAtObject(const ContinentContext& context, EntityData& entity, const ObjectData& object) {
  if (object.type == ObjectType::Attackable) {
    const bool canAttack = CombatUtils::CanInitiateAttack(context, object, entity.aid) == CanAttack::Success;
    return canAttack ? Outcome::StartPVECombat : Outcome::MoveToHome;
  }
  // CanHarvest also decides whether a lone army is enough for the object. After that, the entity's
  // group only selects between the two kinds of harvest.
  if (!HarvestUtils::CanHarvest(context, entity, object)) return Outcome::MoveToHome;
  return RallyUtils::HasGroup(entity) ? Outcome::StartGroupHarvest : Outcome::StartHarvest;
}

}  // namespace

EntityEnteredHexOutcome HexRules::GetEnteredHexOutcome(const ContinentContext& context, EntityData& entity,
                                                       HexPos enteredPos, HexOutcomeLocation location) {
  if (entity.type == EntityType::Base) return Outcome::None;
  // Some hexes stand for another one, such as the edge of a base for its center. They cannot be
  // entered themselves.
  if (WorldUtils::GetGameplayRelevantHex(context, enteredPos) != enteredPos) return Outcome::MoveToHome;
  const auto owner = context.continent().GetOwnerAt(enteredPos);
  // The entity may already own the hex, when it is judged on arrival or again later. It must not
  // be taken for its own opponent.
  if (owner && owner->eid != entity.eid) {
    std::optional<Outcome> outcome;
    if (EntityUtils::IsSite(*owner)) outcome = OutcomeAtSite(context, entity, enteredPos, *owner);
    if (owner->type == EntityType::Base) outcome = OutcomeAtBase(context, entity, *owner);
    return outcome ? *outcome : OutcomeOfAttack(context, entity, *owner, location);
  }
  // At this point the hex has no other owner, so the action depends on the object alone.
  // Reinforcing and donating returned earlier and do not ask for an ability of the commander;
  // OutcomeOfAttack checks for attacks itself.
  const std::string action = GetAction(context, enteredPos, entity.faction, &entity);
  if (!CanCommanderPerformAction(entity.configId, action)) return Outcome::MoveToHome;
  if (const auto object = context.continent().GetObjectAt(enteredPos)) return OutcomeAtObject(context, entity, *object);
  const std::int64_t alliance = AllianceHomeUtils::GetControllingAlliance(context, enteredPos);
  // A controlling alliance of 0 means free land. A player without an alliance also has 0 and is
  // sent home from land that an alliance controls.
  return alliance == 0 || alliance == entity.aid ? Outcome::None : Outcome::MoveToHome;
}

bool HexRules::IsOpenForBattle(const EntityData& site) {
  return site.ssState == SacredSiteState::Contested || site.ssState == SacredSiteState::Overtime;
}

bool HexRules::IsCombatOutcome(EntityEnteredHexOutcome outcome) {
  return outcome == Outcome::StartPVPCombat || outcome == Outcome::StartPVECombat ||
         outcome == Outcome::StartGroupCombat;
}

bool HexRules::IsAllianceInvolvedAt(const ContinentContext& context, const EntityData& arrivingEntity,
                                    HexPos targetPos) {
  // Players without an alliance share the value 0. Without this line, any group of such a player
  // would count as an ally of another.
  if (arrivingEntity.aid == 0) return false;
  return context.continent().AnyEntitiesAt(targetPos, [&](const EntityData& entity) {
    return RallyUtils::HasGroup(entity) && entity.aid == arrivingEntity.aid && entity.eid != arrivingEntity.eid;
  });
}

// Compares B's own player and B's participants with A's player and participants. This finds a
// shared player whichever side he leads or joins: if A's leader is a participant of B, the loop
// meets his uid and IsOrHasUID matches it with A.
bool HexRules::HasOverlappingParticipants(const EntityData& entityA, const EntityData& entityB) {
  if (IsOrHasUID(entityA, entityB.uid)) return true;
  if (!entityB.groupData) return false;
  return std::ranges::any_of(entityB.groupData->participants,
                             [&](const ParticipantData& participant) { return IsOrHasUID(entityA, participant.uid); });
}

bool HexRules::IsOrHasUID(const EntityData& entity, std::int64_t uid) {
  return entity.uid == uid || RallyUtils::IsUserInvolved(entity, uid);
}

void HexRules::GetMoveTargetId(const ContinentContext& context, const EntityData& entity, HexPos targetPos,
                               std::string& id, MoveTargetType& type) {
  // Set first, so the results are defined on every path, including the early return for a missing
  // rally.
  id = "encamp";
  type = MoveTargetType::Encamp;
  // An army that joins a rally takes over the target of the rally's leader, and not what lies on
  // the meeting hex. If the rally is no longer pending, the march is a plain encampment, even if
  // an object is there.
  if (entity.moveIntent == Outcome::JoinGroup) {
    const EntityData* rally = RallyUtils::GetPendingRallyAt(context, targetPos, entity.aid, entity.rallyLeaderEid);
    if (!rally) return;
    id = rally->moveTargetId;
    type = rally->moveTargetType;
  } else if (const auto object = context.continent().GetObjectAt(targetPos)) {
    const bool isTarget = object->type == ObjectType::Attackable;
    // Attackable objects are named by their own id, harvestable ones by their configuration, so
    // two trees of one kind give the same target id.
    id = isTarget ? object->oid : object->configId;
    type = isTarget ? MoveTargetType::NPC : MoveTargetType::Harvestable;
  } else if (const auto owner = context.continent().GetOwnerAt(targetPos)) {
    id = owner->eid;
    type = MoveTargetType::Entity;
  }
}

std::shared_ptr<EntityData> HexRules::GetFirstDefendingEntity(const ContinentContext& context,
                                                              const EntityData& attacker, HexPos targetHex) {
  return GetFirstDefendingEntity(context, attacker.uid, attacker.aid, targetHex);
}

std::shared_ptr<EntityData> HexRules::GetFirstDefendingEntity(const ContinentContext& context, std::int64_t attackerUID,
                                                              std::int64_t attackerAID, HexPos targetHex) {
  std::shared_ptr<EntityData> defender;
  for (const auto& entity : context.continent().GetEntitiesAt(targetHex)) {
    if (!CombatUtils::AreEnemies(*entity, attackerUID, attackerAID)) continue;
    // The first enemy found is kept until a base replaces it, so the loop must run to the end: the
    // base may come after armies in the list.
    if (!defender || entity->type == EntityType::Base) defender = entity;
  }
  return defender;
}

std::shared_ptr<EntityData> HexRules::GetBestDefendingArmy(const ContinentContext& context, const EntityData& attacker,
                                                           HexPos targetHex) {
  for (const auto& entity : context.continent().GetEntitiesAt(targetHex)) {
    // Armies in battle are passed over, so the result can be null although enemies stand on the
    // hex. Bases do not count here, unlike in GetFirstDefendingEntity.
    const bool isFree = entity->type == EntityType::Army && !context.IsInCombat(*entity);
    if (isFree && CombatUtils::AreEnemies(*entity, attacker)) return entity;
  }
  return nullptr;
}

std::string HexRules::GetAction(const ContinentContext& context, HexPos targetPos, EntityFaction faction,
                                const EntityData* toIgnore) {
  const std::string attack(CommanderClassConfig::CMDR_ACTION_Attack);
  const auto owner = context.continent().GetOwnerAt(targetPos);
  // Any other owner requires "Attack", even an ally, because this function knows only the faction
  // and not the alliance.
  if (owner && !(toIgnore && toIgnore->eid == owner->eid)) return attack;
  const auto object = context.continent().GetObjectAt(targetPos);
  if (!object) return std::string(CommanderClassConfig::CMDR_ACTION_Encamp);
  if (object->type != ObjectType::Harvestable) return attack;
  const auto* harvestable = WorldRulesFacade::Instance().GetWorldHarvestableConfig(object->configId);
  // The harvest type is looked up by the name of the faction's enum value, so the keys of
  // factionData must match those names. An object without a configuration falls back to "Attack".
  return harvestable ? harvestable->factionData.At(engine::EnumName(faction)).type : attack;
}

bool HexRules::CanCommanderPerformAction(std::string_view commanderId, std::string_view action) {
  const WorldRulesFacade& rules = WorldRulesFacade::Instance();
  const CommanderConfig* commander = rules.GetCommanderConfig(commanderId);
  // An unknown commander or class gives null and thus false: an entity whose configId is not a
  // commander can do none of these actions.
  const CommanderClassConfig* commanderClass = commander ? rules.GetCommanderClassConfig(commander->classId) : nullptr;
  return commanderClass && engine::Contains(commanderClass->validActions, action);
}

}  // namespace WorldShared
