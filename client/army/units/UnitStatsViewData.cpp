/*
 * Collects the stats of one unit at one level from the rows of the rules. The constructor finds
 * the unit type, uses it to decide whether the unit is a spawner, and then fills in either the
 * spawner or the fighter stats; fields of the other path keep their defaults. Damage and damage
 * type come from recursive searches through whatever the unit carries, spawns or creates, with a
 * path of visited entities to end cycles. Those searches treat a missing row as no damage, while
 * some direct reads throw.
 */
#include "client/army/units/UnitStatsViewData.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <stdexcept>

#include "client/combat/scene/EntityConfigManager.h"
#include "client/combat/scene/EntityLinks.h"
#include "client/core/text/Localizer.h"
#include "client/rules/CombatConfigManager.h"
#include "client/rules/data/CombatRows.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/RulesFacade.h"
#include "engine/core/Find.h"
#include "engine/core/Random.h"
#include "engine/core/Saturate.h"
#include "engine/core/Text.h"

using Hux::Localizer;
using DamageType = CombatViewUtils::DamageType;

UnitStatsViewData::UnitStatsViewData(std::string_view unitId, std::int32_t level) : configId(unitId), level(level) {
  const EntityConfig& entity = EntityConfigManager::Instance().GetEntityConfigByName(unitId);
  unitType = DetermineUnitType(entity);
  unitTypeString = GetUnitTypeString(unitType, entity);
  // The health is saturated to the integer range before scaling, so a huge value in the rules
  // becomes the largest integer instead of an undefined conversion.
  health = static_cast<float>(
      CombatViewUtils::GetHealthForLevel(engine::Saturate<std::int32_t>(double{entity.MaxHealth}), level));
  capacity = entity.Capacity;
  // The order of these conditions matters, because GetIsSpawner also fills `childViewData`. It
  // runs only for buildings with neither attribute, so for other units the list stays empty.
  isSpawner = unitType == UnitType::BUILDING &&
              (entity.HasAttribute("Spawner") || entity.HasAttribute("Cover") || GetIsSpawner(entity));
  if (isSpawner) {
    ReadSpawner(entity);
  } else {
    ReadFighter(entity);
  }
}

// ---- Type, children and spawns

UnitTrait UnitStatsViewData::DetermineUnitType(const EntityConfig& entity) {
  const auto hasAny = [&entity](auto... attributes) { return (entity.HasAttribute(attributes) || ...); };
  // The first match wins: an entity with both "SpecialPower" and "Building" is a power.
  if (hasAny("SpecialPower")) return UnitType::POWER;
  if (hasAny("Building", "AirBuilding", "MainBuilding")) return UnitType::BUILDING;
  return hasAny("Unit") ? UnitType::TROOP : UnitType::NONE;
}

std::string UnitStatsViewData::GetUnitTypeString(UnitType type, const EntityConfig& entity) {
  if (type == UnitType::POWER) return Localizer::GetString("ID_ATTR_SpecialPower");
  if (type == UnitType::BUILDING) return Localizer::GetString("ID_ATTR_Building");
  // Troops and entities of no known type both get here. "Ground" wins over "Air", and without
  // either the general name for a unit is used.
  if (entity.HasAttribute("Ground")) return Localizer::GetString("ID_ATTR_GroundUnit");
  return Localizer::GetString(entity.HasAttribute("Air") ? "ID_ATTR_AirUnit" : "ID_ATTR_Unit");
}

// Groups equal children in order of first appearance: the names a, b, a give a with count 2, then
// b with count 1. The entries point to rows of the rules, so they must not outlive them.
std::vector<UnitStatsViewData::ChildViewData> UnitStatsViewData::GetChildrenViewData(const EntityConfig& entity) {
  std::vector<ChildViewData> children;
  for (const std::string& name : entity.ChildrenArray()) {
    const EntityConfig* child = RulesFacade::Instance().rules->EntityConfigs.Find(name);
    if (!child) continue;
    // Children count as the same kind if they are the same row, so comparing the pointers is
    // enough.
    if (ChildViewData* existingChild = engine::Find(children, child, &ChildViewData::entityConfig)) {
      ++existingChild->count;
    } else {
      children.push_back({child, 1});
    }
  }
  return children;
}

bool UnitStatsViewData::GetIsSpawner(const EntityConfig& entity) {
  // Stored before the check, so the children are available even if none of them is a spawner.
  childViewData = GetChildrenViewData(entity);
  return std::ranges::any_of(childViewData, [](const ChildViewData& child) {
    const AttackConfig* attack = EntityLinks::Attack(*child.entityConfig);
    return attack && attack->Type == "Spawner";
  });
}

UnitStatsViewData::SpawnInfo UnitStatsViewData::GetSpawnInfo(const EntityConfig& entity) {
  SpawnInfo info;
  // Returning true ends the search, so the first entity that names a spawn supplies both the
  // config and the rate.
  const auto readSpawn = [&info](const EntityConfig& each) {
    if (each.SpawnConfig.empty()) return false;
    info = {EntityLinks::Spawn(each), each.FireRate};
    // A name without a row is an error in the rules, unlike an empty name, so a null config in the
    // result always means that nothing is spawned.
    if (!info.config) throw std::out_of_range("no SpawnConfig called=" + each.SpawnConfig);
    return true;
  };
  EntityLinks::Search(entity, readSpawn, EntityLinks::Scope::Children);
  return info;
}

// ---- Stats

void UnitStatsViewData::ReadSpawner(const EntityConfig& entity) {
  // Read before the early returns, so a building without a spawn still shows its lifetime.
  lifetime = entity.Lifespan;
  const auto [spawn, rate] = GetSpawnInfo(entity);
  if (!spawn) return;
  // `level` is an index from 0, and the 1 turns it into the number shown: index 6 with no relative
  // levels is shown as 7.
  spawnLevel = level + spawn->GetRelativeLevels(0) + 1;
  // For spawners this is the fire rate of the entity that spawns. ReadFighter uses the delay of
  // the spawn itself instead.
  spawnSpeed = rate;
  const EntityConfig* unit = EntityLinks::Spawned(*spawn);
  if (!unit) return;
  spawnUnit = unit->FlavorName();
  primaryDamageType = GetDamageType(*unit);
  // Other damage types leave `spawnDamage` at 0. The damage is scaled by the level of the
  // building, not by `spawnLevel`.
  if (primaryDamageType == DamageType::AoE) {
    spawnDamage = CombatViewUtils::GetDamageForLevel(GetDamage(*unit), level);
  }
}

void UnitStatsViewData::ReadFighter(const EntityConfig& entity) {
  const CombatStateConfig& battle = WorldRulesFacade::Instance().worldRules->CombatStateConfig.At("default");
  shieldHealth = static_cast<float>(
      CombatViewUtils::GetValueForLevel(entity.ShieldHealth, level, battle.UnitShieldHealthPerLevel));
  // Has to come before `towerDamage` and ReadAttack, which both multiply this scaled value.
  damage = CombatViewUtils::GetDamageForLevel(GetDamage(entity), level);
  clipSize = CombatViewUtils::GetClipSize(entity);
  primaryDamageType = GetDamageType(entity);
  // The modifier is 0 when no entry matches the unit, and then the tower damage is 0 too.
  towerDamage = damage * GetTowerDamageModifier(entity);
  spawnDamage = CombatViewUtils::GetDamageForLevel(GetSpawnDamage(entity), level);
  deathDamage = GetSpawnOnDeathDamage(entity);
  dps = CombatViewUtils::GetDPS(entity, level);
  titleOverride = CombatViewUtils::GetTitleOverride(entity);
  const auto [stun, knockback] = CombatViewUtils::GetPEDuration(entity);
  stunDuration = stun;
  knockbackDuration = knockback;
  hitSpeed = CombatViewUtils::GetFireRate(entity);
  const auto [rangeType, range, minRange] = CombatViewUtils::GetRange(entity);
  attackRangeType = rangeType;
  attackRange = range;
  attackMinRange = minRange;
  targets = GetTargetAttributesLocalized(CombatViewUtils::GetTargetAttributes(entity));
  moveSpeed = entity.Speed;
  moveSpeedType = GetSpeedType(entity.Speed);
  squadSize = entity.SquadSize;
  lifetime = CombatViewUtils::GetLifetime(entity);
  deployDelay = entity.DeployDelay;
  if (const SpawnConfig* spawn = GetSpawnInfo(entity).config) {
    spawnLevel = level + spawn->GetRelativeLevels(0) + 1;
    spawnSpeed = spawn->DelaySeconds;
  }
  // `radius` and `chargeDamage` are set in here, and the second weapon is read separately because
  // it has its own damage, type and range.
  ReadAttack(entity);
  ReadSecondaryWeapon(entity);
}

void UnitStatsViewData::ReadAttack(const EntityConfig& entity) {
  // A unit without an attack of its own can still have a radius, but its charge damage stays 0.
  if (entity.AttackConfig.empty()) {
    radius = CombatViewUtils::GetRadiusAoE(entity);
    return;
  }
  const AttackConfig* attack = EntityLinks::Attack(entity);
  if (!attack) throw std::out_of_range("no AttackConfig called=" + entity.AttackConfig);
  chargeDamage = damage * attack->ChargeDamageMult;
  radius = attack->RadiusAoE;
}

void UnitStatsViewData::ReadSecondaryWeapon(const EntityConfig& entity) {
  // The second weapon is the first child of a unit marked "Secondary". Without the mark, the
  // children are not taken for weapons.
  if (!entity.HasAttribute("Secondary") || entity.ChildrenArray().empty()) return;
  const EntityConfig* weapon = RulesFacade::Instance().rules->EntityConfigs.Find(entity.ChildrenArray().front());
  // The secondary fields then keep their defaults, with type and range None.
  if (!weapon) return;
  secondaryDamage = CombatViewUtils::GetDamageForLevel(GetDamage(*weapon), level);
  secondaryDamageType = GetDamageType(*weapon);
  const auto [rangeType, range, minRange] = CombatViewUtils::GetRange(*weapon);
  secondaryAttackRangeType = rangeType;
  secondaryAttackRange = range;
  secondaryAttackMinRange = minRange;
}

// ---- Damage

static DamageType DamageTypeOfEntity(const EntityConfig& entity, const EntityPath* previous);

// Calls DamageTypeOfEntity and is called by it, hence the declaration above. What the attack
// creates is asked first, and the attack's own radius counts only if that yields nothing. An
// attack that exists therefore never gives None.
static DamageType DamageTypeOfAttack(std::string_view attackId, const EntityPath* previous) {
  const AttackConfig* attack = RulesFacade::Instance().rules->AttackConfigs.Find(attackId);
  if (!attack) return DamageType::None;
  const EntityConfig* created = EntityLinks::Created(*attack);
  const DamageType type = created ? DamageTypeOfEntity(*created, previous) : DamageType::None;
  if (type != DamageType::None) return type;
  return attack->RadiusAoE > 0 ? DamageType::AoE : DamageType::Direct;
}

static DamageType DamageTypeOfEntity(const EntityConfig& entity, const EntityPath* previous) {
  // Each call links its own entity to the path of its caller. The links live on the stack, which
  // works because a caller outlasts the calls it makes.
  const EntityPath path(entity, previous);
  // None makes a cycle look like a dead end, so the search goes on with the remaining children.
  if (path.IsCycle()) return DamageType::None;
  DamageType type = DamageTypeOfAttack(entity.AttackConfig, &path);
  if (type != DamageType::None) return type;
  // The lambda leaves its finding in `type` and returns true to stop at the first child that has
  // one.
  const bool isFoundInChild = EntityLinks::SearchChildren(entity, [&](const EntityConfig& child) {
    type = DamageTypeOfEntity(child, &path);
    return type != DamageType::None;
  });
  if (isFoundInChild) return type;
  // The first link that exists settles the result, even with None: if something is spawned,
  // neither the remains nor the death damage are looked at.
  if (const EntityConfig* spawned = EntityLinks::Spawned(entity)) return DamageTypeOfEntity(*spawned, &path);
  if (const EntityConfig* remains = EntityLinks::SpawnedOnDeath(entity)) return DamageTypeOfEntity(*remains, &path);
  // `DeathDamage` holds the id of an attack here, not a number. An id without a row gives None.
  return DamageTypeOfAttack(entity.DeathDamage, &path);
}

DamageType UnitStatsViewData::GetDamageType(const EntityConfig& entity) { return DamageTypeOfEntity(entity, nullptr); }
DamageType UnitStatsViewData::CheckAttackConfig(std::string_view attackId) {
  return DamageTypeOfAttack(attackId, nullptr);
}

// Looks for the first damage above 0, starting with the entity itself. Remains are tried before
// spawned units here, the reverse of DamageTypeOfEntity, so the two searches can end at different
// entities.
static float DamageOf(const EntityConfig& entity, const EntityPath* previous) {
  const EntityPath path(entity, previous);
  if (path.IsCycle()) return 0;
  // A value of 0 or below does not end the search, so an entity that only carries weapons gets the
  // damage of a child.
  if (entity.Damage > 0) return entity.Damage;
  float damage = 0;
  const bool isFoundInChild = EntityLinks::SearchChildren(entity, [&](const EntityConfig& child) {
    damage = DamageOf(child, &path);
    return damage != 0;
  });
  if (isFoundInChild) return damage;
  if (const EntityConfig* remains = EntityLinks::SpawnedOnDeath(entity)) return DamageOf(*remains, &path);
  if (const EntityConfig* spawned = EntityLinks::Spawned(entity)) return DamageOf(*spawned, &path);
  const AttackConfig* attack = EntityLinks::Attack(entity);
  if (!attack) return 0;
  // The persistent effect counts only if the attack creates no entity, even when that entity has
  // no damage.
  if (const EntityConfig* created = EntityLinks::Created(*attack)) return DamageOf(*created, &path);
  const auto* effect = RulesFacade::Instance().rules->PersistentEffectConfigs.Find(attack->PersistentEffectConfig);
  return effect ? effect->Damage : 0;
}

// This is the value from the rules, before any scaling. The callers here pass it on to
// GetDamageForLevel.
float UnitStatsViewData::GetDamage(const EntityConfig& entity) { return DamageOf(entity, nullptr); }

float UnitStatsViewData::GetTowerDamageModifier(const EntityConfig& entity) {
  const auto* battles = config::CombatConfigManager::Instance();
  if (!battles || !battles->Data) return 0;
  const auto& modifiers = battles->Data->DamageModifierMap;
  // The first entry whose attacker is among the entity's attributes wins, so the order of the
  // entries matters when several match.
  const auto* modifier =
      engine::FindIf(modifiers, [&](const auto& each) { return entity.HasAttribute(each.Attacker); });
  return modifier ? modifier->Modifier : 0;
}

float UnitStatsViewData::GetSpawnDamage(const EntityConfig& entity) {
  const Rules& rules = *RulesFacade::Instance().rules;
  const SpawnConfig* spawn = rules.SpawnConfigs.Find(entity.SpawnOnBirth);
  if (!spawn) return 0;
  // A view into the row from which ids are cut off at the front, so the row itself does not
  // change.
  std::string_view idsLeft = spawn->EntitySequence;
  // Stops at the spawn count or at the end of the ids, whichever comes first: with "a,b,c" and a
  // count of 2, c is not examined.
  for (int spawnsLeft = spawn->GetSpawnCount(0); spawnsLeft > 0 && !idsLeft.empty(); --spawnsLeft) {
    // An id without a row gives 0 damage but still uses up one spawn.
    const EntityConfig* spawned = rules.EntityConfigs.Find(engine::TakeUntil(',', idsLeft));
    const float damage = spawned ? GetDamage(*spawned) : 0;
    if (damage > 0) return damage;
  }
  return 0;
}

float UnitStatsViewData::GetSpawnOnDeathDamage(const EntityConfig& entity) {
  const EntityConfig* remains = EntityLinks::SpawnedOnDeath(entity);
  // Takes only the damage on the row of the remains, without the deeper search of GetDamage, and
  // turns negative values into 0.
  return remains ? std::max(remains->Damage, 0.f) : 0;
}

// ---- Texts

std::string UnitStatsViewData::GetTargetAttributesLocalized(const std::vector<std::string>* attributes) {
  std::vector<std::string> names;
  // Null and an empty list both give an empty text. Otherwise "Ground" and "Air" are looked up as
  // ID_ATTR_Ground and ID_ATTR_Air and joined with a comma.
  if (!attributes) return {};
  for (const std::string& attribute : *attributes) names.push_back(Localizer::GetString("ID_ATTR_" + attribute));
  return fmt::format("{}", fmt::join(names, ", "));
}

std::string UnitStatsViewData::GetSpeedType(float speed) {
  // Units that do not move get no speed text at all, rather than "very slow".
  if (speed <= 0) return {};
  // Each threshold belongs to the faster band: 2.65 is already slow, 4 is average and 6.25 is very
  // fast. The checks must run from low to high.
  const char* band = speed < SPEED_SLOW_THRESHOLD        ? "VERY_SLOW"
                     : speed < SPEED_AVERAGE_THRESHOLD   ? "SLOW"
                     : speed < SPEED_FAST_THRESHOLD      ? "AVERAGE"
                     : speed < SPEED_VERY_FAST_THRESHOLD ? "FAST"
                                                         : "VERY_FAST";
  return Localizer::GetString(std::string("ID_UPGRADEUNIT_ATTR_SPEED_") + band);
}

// ---- Samples

void UnitStatsViewData::InitFakeData() {
  using engine::random::Range;
  const auto randomWhole = [](int from, int below) { return static_cast<float>(Range(from, below)); };
  configId = "tl_unit_thornspear";
  unitType = UnitType::TROOP;
  unitTypeString = Localizer::GetString("ID_ATTR_Unit");
  level = Range(1, 21);
  health = randomWhole(20, 200);
  shieldHealth = randomWhole(20, 200);
  // The numbers are drawn independently, so they do not fit together as real stats would: `dps`,
  // for instance, does not follow from `damage` and `hitSpeed`. Fields not set in this method,
  // such as those of the second weapon, keep their earlier values.
  for (float* number : {&damage, &towerDamage, &spawnDamage, &deathDamage, &chargeDamage, &dps, &stunDuration,
                        &knockbackDuration, &hitSpeed}) {
    *number = randomWhole(10, 200);
  }
  attackRange = randomWhole(10, 40);
  attackRangeType = Range(0, 2) ? RangeType::Ranged : RangeType::Melee;
  targets = Range(0, 2) ? "Ground" : "Air";
  radius = Range(0.5f, 2.f);
  moveSpeed = Range(0.5f, 6.f);
  squadSize = Range(1, 4);
  spawnLevel = Range(1, 4);
  spawnSpeed = Range(0.5f, 2.f);
  lifetime = Range(0.5f, 2.f);
  capacity = Range(1, 6);
  deployDelay = Range(1.f, 6.f);
}
