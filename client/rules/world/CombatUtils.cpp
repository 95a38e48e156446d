/*
 * Decides who may attack whom, which entities are fighting, and what an attack does to the
 * attacker's shield. The functions keep no state: they read entities from the ContinentContext and
 * limits from the balance data. Whether a shield breaks and how long its cooldown lasts are
 * separate questions, both asked before an order is given. The cooldown functions find the
 * defender, check it with WillCauseShieldCooldown, and turn the ratio of powers into seconds.
 */
#include "client/rules/world/CombatUtils.h"

#include <algorithm>
#include <limits>

#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/CombatInstanceData.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/data/NearestRatio.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/ArmyPowerUtils.h"
#include "client/rules/world/ContinentFacade.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/HexRules.h"
#include "client/rules/world/MovementUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "engine/core/Enum.h"

namespace WorldShared {
namespace {

// Whether the entity stands on a harvestable of a low tier, where it cannot be attacked.
bool IsOnSafeHarvest(const ContinentContext& context, const EntityData& entity) {
  const auto object = context.continent().GetObjectAt(entity.pos.next);
  if (!object || object->type != ObjectType::Harvestable) return false;
  const auto* harvestable = WorldRulesFacade::Instance().GetWorldHarvestableConfig(object->configId);
  // The limit is exclusive: with safeUntilTier 3, tiers 1 and 2 protect and tier 3 does not.
  // Without a config nothing is protected.
  return harvestable && object->tier < harvestable->safeUntilTier;
}

// A player without a home base has no shield to lose.
bool IsHomeShielded(const ContinentContext& context, std::int64_t uid) {
  const auto home = EntityUtils::GetHomeBase(context, uid);
  return home && CombatUtils::HasShield(context, *home);
}

// A site counts whoever holds it, even if that is no player.
bool IsSiteOrPlayer(const EntityData& entity) {
  return EntityUtils::IsSite(entity) || CombatInstanceData::IsPlayer(entity.uid);
}

std::int32_t CooldownAgainst(const ContinentContext& context, std::int32_t myPower, EntityFaction myFaction,
                             EntityData& defender) {
  const std::int32_t power = ArmyPowerUtils::GetArmyPower(context, defender, myFaction);
  // A negative value from the table becomes 0, so callers can treat the result as a duration.
  return std::max(CombatUtils::GetShieldCooldown(CombatUtils::GetArmyPowerRatio(myPower, power)), 0);
}

// Whether an army away from its base is fighting another player, or is about to.
bool AttacksPlayers(const ContinentContext& context, const EntityData& homeBase, EntityData& army) {
  const ContinentFacade& continent = context.continent();
  const auto isEnemy = [&](const EntityData& other) {
    return CombatUtils::AreEnemies(army, other) && !CombatUtils::IsNPC(other);
  };
  if (context.IsInCombat(army)) {
    const auto object = continent.GetObjectAt(army.pos.next);
    // A fight on the hex of an attackable object is against the computer, which settles the answer
    // before any rally is considered.
    if (object && object->type == ObjectType::Attackable) return false;
    const auto owner = continent.GetOwnerAt(army.pos.next);
    if (owner && isEnemy(*owner)) return true;
  }
  if (CombatUtils::IsPvPRally(context, homeBase, army)) return true;
  // From here on only marching armies can be about to attack.
  if (!MovementUtils::IsMoving(army)) return false;
  // An army without a rally leader is judged by who is at its next hex. One that follows a leader
  // is judged by the target of the leader's rally instead.
  if (army.rallyLeaderEid.empty()) return continent.AnyEntitiesAt(army.pos.next, isEnemy);
  const auto leader = continent.TryGetEntity(army.rallyLeaderEid);
  return leader && CombatUtils::IsPvPRally(context, homeBase, *leader);
}

}  // namespace

bool CombatUtils::AreEnemies(const EntityData& entity1, const EntityData& entity2) {
  // The order of the two does not matter, as the rule gives the same answer both ways.
  return AreEnemies(entity2, entity1.uid, entity1.aid);
}

bool CombatUtils::AreEnemies(const EntityData& entity, std::int64_t localUID, std::int64_t localAID) {
  // An alliance of 0 means none, so two different players who both have 0 are enemies, while equal
  // alliances other than 0 make friends.
  return entity.uid != localUID && (localAID == 0 || entity.aid != localAID);
}

bool CombatUtils::CanBattle(const EntityData* target) {
  // An entity without a group can be fought. One with a group can be fought only if it is not the
  // computer's and is not harvesting.
  return target && (!RallyUtils::HasGroup(*target) || (!IsNPC(*target) && !target->harvestData));
}

bool CombatUtils::IsPvPRally(const ContinentContext& context, const EntityData& myEntity, EntityData& target) {
  const EntityData* rally = RallyUtils::GetRallyEntity(context, target);
  if (!rally) return false;
  // What counts is who owns the hex the rally is aimed at, not where the rally stands. A target
  // hex without an owner is no PvP.
  const auto owner = context.continent().GetOwnerAt(rally->groupData->targetPos);
  return owner && AreEnemies(myEntity, *owner) && !IsNPC(*owner);
}

// Returns the first obstacle found, so the order of the checks decides which reason is reported.
// InCombat comes last: it means that nothing else stands in the way.
CombatUtils::CanAttack CombatUtils::CanInitiateAttack(const ContinentContext& context, EntityData* attackerBase,
                                                      EntityData& target) {
  const GlobalValues::Info& values = BalanceDataFacade::Instance().global_values();
  if (EntityUtils::IsSite(target) && !RallyUtils::HasGroup(target)) return CanAttack::NoGroup;
  if (target.type == EntityType::SacredSite && target.ssState != SacredSiteState::Contested) {
    return CanAttack::NotContestable;
  }
  if (target.type == EntityType::AllianceHome) return CanAttack::Home;
  if (IsPlayer(target)) {
    // A missing base counts as too low a level. The minimum itself is enough: with MinLvToAtk 5,
    // level 5 may attack.
    if (!attackerBase || EntityUtils::GetCommonsLevel(context, *attackerBase) < values.MinLvToAtk) {
      return CanAttack::AttackerTooLow;
    }
    if (IsOnSafeHarvest(context, target)) return CanAttack::Safe;
  }
  if (HasShield(context, target)) return CanAttack::Shield;
  if (target.isSafe) return CanAttack::Safe;
  // Applies to bases alone, so an army is not protected by the low level of its owner's base.
  if (IsPlayerBase(target) && EntityUtils::GetCommonsLevel(context, target) < values.MinLvToBeAtkd) {
    return CanAttack::DefenderTooLow;
  }
  return context.IsInCombat(target) ? CanAttack::InCombat : CanAttack::Success;
}

CombatUtils::CanAttack CombatUtils::CanInitiateAttack(const ContinentContext& context, const ObjectData& targetObject,
                                                      std::int64_t attackerAid) {
  // Objects differ from entities here: one that belongs to the attacker's own alliance, or to
  // none, may be attacked, and one of another alliance may not.
  if (targetObject.aid != 0 && targetObject.aid != attackerAid) return CanAttack::NotEnemy;
  return GetCombatId(context, targetObject).empty() ? CanAttack::Success : CanAttack::InCombat;
}

// An object has no battle of its own, so the battle of whoever owns its hex is used. An empty
// string means none.
std::string CombatUtils::GetCombatId(const ContinentContext& context, const ObjectData& targetObject) {
  const auto owner = context.continent().GetOwnerAt(targetObject.pos);
  return owner && context.IsInCombat(*owner) ? owner->combatId : std::string();
}

bool CombatUtils::IsInCombat(const ContinentContext& context, const EntityData& entity) {
  // For a standing entity the state of its group takes precedence over its own combatId: a member
  // that still has an id is not in combat unless the group is Fighting. Marching entities are
  // judged by the id alone.
  if (!MovementUtils::IsMoving(entity)) {
    if (entity.groupData) return entity.groupData->state == GroupState::Fighting;
    const EntityData* group = RallyUtils::FindGroupWithParticipant(context, entity.pos.next, entity.eid);
    if (group) return group->groupData->state == GroupState::Fighting;
  }
  return !entity.combatId.empty();
}

std::shared_ptr<EntityData> CombatUtils::FindOpponent(const ContinentContext& context, const EntityData& combatant) {
  if (combatant.combatId.empty() || MovementUtils::IsMoving(combatant)) return nullptr;
  for (const auto& entity : context.continent().GetEntitiesAt(combatant.pos.next)) {
    // Opponents share a combatId and a hex. The first other entity that matches is returned,
    // without a look at its side.
    if (entity->combatId == combatant.combatId && entity->eid != combatant.eid) return entity;
  }
  return nullptr;
}

bool CombatUtils::AnyArmyWillBeOrIsInAnyKindOfAttackPvPCombat(const ContinentContext& context,
                                                              const EntityData& homeBase) {
  const SacredSites::Info& sites = BalanceDataFacade::Instance().Section(&BalanceData::sacred_sites);
  const std::string& caravan = sites.CaravanCommanders.At(engine::EnumName(homeBase.faction));
  const auto attacks = [&](EntityData& entity) {
    // Leaves out the base itself, armies on its hex and the caravan of the faction, none of which
    // count as attacking.
    return entity.eid != homeBase.eid && entity.pos.next != homeBase.pos.next && entity.configId != caravan &&
           AttacksPlayers(context, homeBase, entity);
  };
  return context.continent().GetEntitiesByUID(homeBase.uid).Find(attacks) != nullptr;
}

bool CombatUtils::HasShield(const ContinentContext& context, EntityData& entity) {
  return EntityAttributeUtils::ContainsType(context, entity, METHOD_ATTACK_SHIELD) ||
         EntityAttributeUtils::ContainsType(entity, METHOD_MAINTENANCE_SHIELD);
}

bool CombatUtils::WillRallyStartBreakShield(const ContinentContext& context, std::int64_t uid, std::int64_t aid,
                                            HexPos dest) {
  // Without a shield there is nothing to break, so the target does not matter.
  if (!IsHomeShielded(context, uid)) return false;
  const auto owner = context.continent().GetOwnerAt(dest);
  if (!owner) return false;
  // Any site breaks the shield, even one held by the player's own alliance. Otherwise the owner
  // must be an enemy player.
  return EntityUtils::IsSite(*owner) || (CombatInstanceData::IsPlayer(owner->uid) && AreEnemies(*owner, uid, aid));
}

bool CombatUtils::WillMoveOrderBreakShield(const ContinentContext& context, std::int64_t uid, std::int64_t aid,
                                           HexPos dest, EntityEnteredHexOutcome moveIntent, std::string_view eid) {
  if (!IsHomeShielded(context, uid)) return false;
  switch (moveIntent) {
    case EntityEnteredHexOutcome::StartPVPCombat:
    case EntityEnteredHexOutcome::StartGroupCombat: {
      const auto defender = HexRules::GetFirstDefendingEntity(context, uid, aid, dest);
      return defender && IsSiteOrPlayer(*defender);
    }
    // Reinforcing a control point breaks the shield whoever is there.
    case EntityEnteredHexOutcome::ReinforceControlPoint: return true;
    case EntityEnteredHexOutcome::JoinGroup: {
      // With an eid that particular rally is looked up, otherwise a pending one of the alliance at
      // dest. The shield then depends on the rally's target, since dest is only where the armies
      // gather.
      const EntityData* rally = eid.empty() ? RallyUtils::GetPendingRallyAt(context, dest, aid)
                                            : RallyUtils::GetPendingRallyAt(context, dest, aid, eid);
      const auto owner = rally ? context.continent().GetOwnerAt(rally->groupData->targetPos) : nullptr;
      return owner && IsSiteOrPlayer(*owner);
    }
    default: return false;
  }
}

// Accepts null, so callers can pass the result of a failed lookup directly. The defender must be
// an enemy player's entity with a configId and some health left.
bool CombatUtils::WillCauseShieldCooldown(const ContinentContext& context, std::int64_t attackerUid,
                                          std::int64_t attackerAid, EntityData* defender) {
  return defender && CombatInstanceData::IsPlayer(defender->uid) && AreEnemies(*defender, attackerUid, attackerAid) &&
         !defender->configId.empty() && EntityUtils::GetHealth(context, *defender) > 0;
}

std::int32_t CombatUtils::GetRallyStartShieldCooldown(const ContinentContext& context, std::int32_t myPower,
                                                      std::int64_t myUid, std::int64_t myAid, EntityFaction myFaction,
                                                      HexPos dest) {
  const auto defender = context.continent().GetOwnerAt(dest);
  if (!WillCauseShieldCooldown(context, myUid, myAid, defender.get())) return 0;
  // A rally on a site can break the shield, but it causes no cooldown.
  if (defender->type != EntityType::Base && defender->type != EntityType::Army) return 0;
  return CooldownAgainst(context, myPower, myFaction, *defender);
}

std::int32_t CombatUtils::GetMoveOrderShieldCooldown(const ContinentContext& context, std::int32_t myPower,
                                                     std::int64_t uid, std::int64_t aid, EntityFaction myFaction,
                                                     HexPos dest, EntityEnteredHexOutcome moveIntent) {
  // Stays null for intents other than the two below, and the result is then 0.
  std::shared_ptr<EntityData> defender;
  if (moveIntent == EntityEnteredHexOutcome::StartPVPCombat) {
    defender = HexRules::GetFirstDefendingEntity(context, uid, aid, dest);
  } else if (moveIntent == EntityEnteredHexOutcome::JoinGroup) {
    const EntityData* rally = RallyUtils::GetPendingRallyAt(context, dest, aid);
    // Uses the defender the rally was started against, by id, not the current owner of its target
    // hex.
    if (rally) defender = context.continent().TryGetEntity(rally->groupData->targetId);
  }
  if (!WillCauseShieldCooldown(context, uid, aid, defender.get())) return 0;
  return CooldownAgainst(context, myPower, myFaction, *defender);
}

std::int32_t CombatUtils::GetShieldCooldown(float powerRatio) {
  const auto& cooldowns = BalanceDataFacade::Instance().global_values().CeaseFireCombatPowerPanaltyCooldownSeconds;
  const auto* cooldown = NearestRatio(cooldowns, &GlobalValues::ChaseFireCooldown::ArmyPowerRatio, powerRatio);
  // If no row is found for the ratio, there is no cooldown.
  return cooldown ? cooldown->CooldownSeconds : 0;
}

float CombatUtils::GetArmyPowerRatio(std::int32_t myPower, std::int32_t enemyPower) {
  // Avoids a division by zero: a defender without power counts as weaker than any ratio in the
  // table. Otherwise 300 against 200 gives 1.5.
  if (enemyPower < 1) return std::numeric_limits<float>::max();
  return static_cast<float>(myPower) / static_cast<float>(enemyPower);
}

}  // namespace WorldShared
