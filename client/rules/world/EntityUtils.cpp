/*
 * Answers questions about a player's base and armies and changes their health, mostly through the
 * typed attributes that an entity carries. Player levels and the check whether an army is at home
 * both depend on the home base: without one, the first throws and the second says no. A
 * commander's health is stored only while it is below full, so a missing attribute counts as 1.
 * Damage to a base goes through AddBaseDamage, which RepairBase also uses for a partial repair.
 */
#include "client/rules/world/EntityUtils.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/ContinentFacade.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "engine/core/Saturate.h"

namespace WorldShared {
namespace {

// `caller` only serves the error message. The level is cut to a whole number and raised to at
// least 1: 7.9 gives 7, and a base without the attribute gives 1.
std::int32_t GetBaseLevel(const ContinentContext& context, EntityData& base, std::string_view attribute,
                          std::string_view caller) {
  if (base.type != EntityType::Base) {
    throw std::runtime_error(fmt::format("{} eid={} is not a Base", caller, base.eid));
  }
  double level = 0;
  EntityAttributeUtils::GetModifiedValue(context, base, attribute, level);
  return std::max(1, engine::Saturate<std::int32_t>(level));
}

// Drops the flag that says whether the attribute is known, so callers can't tell a missing value
// from 0. GetHealth needs that difference and therefore calls GetModifiedValue itself.
double ModifiedValue(const ContinentContext& context, EntityData& entity, std::string_view type) {
  double sum = 0;
  EntityAttributeUtils::GetModifiedValue(context, entity, type, sum);
  return sum;
}

// Replaces the stored value instead of adding to it, so callers pass the new total. The 0 stands
// where StartCooldown puts its end time.
void SetValue(EntityData& entity, std::string_view type, double value) {
  EntityAttributeUtils::UpdateAttribute(entity, {std::string(type), value, 0, StackType::Add, {}, {}});
}

// Adds an attribute that expires after `seconds`, unless the entity already has one of this type.
void StartCooldown(const ContinentContext& context, EntityData& entity, std::string_view type, int seconds) {
  // A running cooldown keeps its end time, so repeated hits don't prolong it.
  if (EntityAttributeUtils::ContainsType(context, entity, type)) return;
  // The clock counts milliseconds: 600 seconds end 600,000 later. Widening before the
  // multiplication avoids overflow in 32 bits, which would begin above 2,147,483 seconds.
  const std::int64_t end = context.clock().GetTime() + std::int64_t{seconds} * 1000;
  EntityAttributeUtils::AddAttribute(entity, {std::string(type), 0, end, StackType::Add, {}, {}});
}

}  // namespace

std::shared_ptr<EntityData> EntityUtils::GetHomeBase(const ContinentContext& context, std::int64_t uid) {
  const EntityList& entities = context.continent().GetEntitiesByUID(uid);
  return entities.Find([](const EntityData& entity) { return entity.type == EntityType::Base; });
}

std::int32_t EntityUtils::GetCommonsLevel(const ContinentContext& context, EntityData& baseEntity) {
  return GetBaseLevel(context, baseEntity, EntityAttribute::COMMONS_LEVEL, "GetCommonsLevel");
}

std::int32_t EntityUtils::GetCommonsLevel(const ContinentContext& context, std::int64_t uid) {
  const auto base = GetHomeBase(context, uid);
  if (!base) throw std::runtime_error(fmt::format("Failed to find home base for uid={}", uid));
  return GetCommonsLevel(context, *base);
}

// Players have no level of their own; it is the commons level of their home base.
std::int32_t EntityUtils::GetPlayerLevel(const ContinentContext& context, std::int64_t uid) {
  return GetCommonsLevel(context, uid);
}

std::int32_t EntityUtils::GetBaseGateLevel(const ContinentContext& context, EntityData& baseEntity) {
  return GetBaseLevel(context, baseEntity, EntityAttribute::BASE_GATE_LEVEL, "GetBaseGateLevel");
}

float EntityUtils::GetHealth(const ContinentContext& context, EntityData& entity) {
  double health = 0;
  const bool isKnown =
      EntityAttributeUtils::GetModifiedValue(context, entity, EntityAttribute::COMMANDER_HEALTH, health);
  return isKnown ? static_cast<float>(health) : 1;
}

// Without a home base the answer is false, which makes GetNumArmiesInUse count all of that
// player's armies as in use.
bool EntityUtils::IsEntityAtHome(const ContinentContext& context, const EntityData& entity) {
  const auto home = GetHomeBase(context, entity.uid);
  return home && MovementUtils::IsAtPos(entity, home->pos.next);
}

std::int32_t EntityUtils::GetNumArmyEntities(const ContinentContext& context, std::int64_t uid) {
  return static_cast<std::int32_t>(context.continent().GetEntityByType(uid, EntityType::Army).size());
}

std::int32_t EntityUtils::GetNumArmiesInUse(const ContinentContext& context, const EntityList& armyEntities) {
  std::int32_t inUse = 0;
  for (const auto& entity : armyEntities) {
    if (entity->type != EntityType::Army) continue;
    if (!IsEntityAtHome(context, *entity) || RallyUtils::IsGathering(*entity)) ++inUse;
  }
  return inUse;
}

std::shared_ptr<EntityData> EntityUtils::GetAvailableArmyEntity(const ContinentContext& context, std::int64_t uid,
                                                                std::int32_t maxMarches) {
  const EntityList armies = context.continent().GetEntityByType(uid, EntityType::Army);
  // The limit comes first: with `maxMarches` 1 and one army away, the result is null even if
  // another army is idle at home.
  if (GetNumArmiesInUse(context, armies) >= maxMarches) return nullptr;
  // Not being in use is not enough. An army whose rally is ready but still at home isn't counted
  // above, yet CanMove turns it down.
  return armies.Find(
      [&](EntityData& entity) { return IsEntityAtHome(context, entity) && MovementUtils::CanMove(context, entity); });
}

// Moving entities and those in a gathering rally never count as under attack. For the rest, an
// enemy at or heading for the hex counts only if its move intent is combat, so one that marches
// there for another reason is ignored.
bool EntityUtils::IsEntityUnderAttack(const ContinentContext& context, EntityData& entity) {
  if (MovementUtils::IsMoving(entity)) return false;
  const EntityData* rally = RallyUtils::GetRallyEntity(context, entity);
  if (rally && RallyUtils::IsGathering(*rally)) return false;
  return std::ranges::any_of(context.continent().GetEntitiesAtOrEnrouteTo(entity.pos.next), [&](const auto& other) {
    const bool attacks = other->moveIntent == EntityEnteredHexOutcome::StartPVPCombat ||
                         other->moveIntent == EntityEnteredHexOutcome::StartGroupCombat;
    return attacks && CombatUtils::AreEnemies(*other, entity);
  });
}

// Returns a reference into the global values, not a copy.
const std::vector<int>& EntityUtils::GetRallyDurationsForTarget(const EntityData& entity) {
  const GlobalValues::Info& values = BalanceDataFacade::Instance().global_values();
  return IsSite(entity) ? values.SSRallyDurations : values.RallyDurations;
}

void EntityUtils::UpdateCommander(EntityData& entity, std::string_view commanderId, std::int32_t level, float health,
                                  const Table<std::int32_t>& commanderTalents) {
  entity.level = level;
  entity.configId = commanderId;
  entity.commanderTalents = commanderTalents;
  // Full health is stored as no attribute at all, and reaching it also ends the recovery. Any
  // other health leaves the recovery time untouched. The exact comparison works because 1 has an
  // exact float value.
  if (health == 1) {
    FinishCommanderRecovery(entity);
  } else {
    SetValue(entity, EntityAttribute::COMMANDER_HEALTH, health);
  }
}

void EntityUtils::UpdateCommanderRecovery(EntityData& entity, std::int64_t recoveryEndTS) {
  // Attribute values are doubles, which hold whole numbers exactly up to 2^53.
  SetValue(entity, EntityAttribute::COMMANDER_RECOVERY_TS, static_cast<double>(recoveryEndTS));
}

void EntityUtils::FinishCommanderRecovery(EntityData& entity) {
  EntityAttributeUtils::RemoveByType(entity, EntityAttribute::COMMANDER_HEALTH);
  EntityAttributeUtils::RemoveByType(entity, EntityAttribute::COMMANDER_RECOVERY_TS);
}

std::int32_t EntityUtils::NumDeadBaseTurrets(const ContinentContext& context, EntityData& entity) {
  const auto healths =
      EntityAttributeUtils::GetValuesSourceLookup(context, entity, EntityAttribute::BASE_TURRET_HEALTH);
  // Each source has its own health, and only an exact 0 counts as dead: north at 0 and south at 3
  // give 1.
  return static_cast<std::int32_t>(std::ranges::count(healths, 0.0, &Table<double>::Entry::row));
}

std::int32_t EntityUtils::AddBaseDamage(const ContinentContext& context, EntityData& entity, std::int32_t damageDelta) {
  const GlobalValues::Info& values = BalanceDataFacade::Instance().global_values();
  StartCooldown(context, entity, EntityAttribute::BASE_DAMAGE_COOLDOWN, values.BaseHealthCooldownSeconds);
  const double max = ModifiedValue(context, entity, EntityAttribute::BASE_MAX_HEALTH);
  // Damage is capped at the maximum: 95 plus 10 with a maximum of 100 stores 100, and the method
  // returns 0.
  const double damage = std::min(ModifiedValue(context, entity, EntityAttribute::BASE_DAMAGE) + damageDelta, max);
  SetValue(entity, EntityAttribute::BASE_DAMAGE, damage);
  if (damage >= max) {
    StartCooldown(context, entity, EntityAttribute::BASE_CRITICAL_COOLDOWN, values.BaseHealthCriticalSeconds);
  }
  return engine::Saturate<std::int32_t>(max - damage);
}

void EntityUtils::RepairBase(const ContinentContext& context, EntityData& entity, std::int32_t health,
                             std::int32_t maxHealth) {
  if (health == maxHealth) {
    EntityAttributeUtils::RemoveByType(entity, EntityAttribute::BASE_DAMAGE);
    EntityAttributeUtils::RemoveByType(entity, EntityAttribute::BASE_DAMAGE_COOLDOWN);
  } else {
    // A damage of -1 takes one point off, so 100 becomes 99.
    AddBaseDamage(context, entity, -1);
  }
  // Must follow AddBaseDamage, which can start this cooldown again if the damage still reaches the
  // maximum.
  EntityAttributeUtils::RemoveByType(entity, EntityAttribute::BASE_CRITICAL_COOLDOWN);
  // Set last, so the partial repair above still works with the previous maximum.
  SetValue(entity, EntityAttribute::BASE_MAX_HEALTH, maxHealth);
}

}  // namespace WorldShared
