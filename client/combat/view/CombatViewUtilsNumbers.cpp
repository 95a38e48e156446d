// The part of CombatViewUtils that computes the stats of entities.

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <stdexcept>

#include "client/army/units/UnitStatsViewData.h"
#include "client/combat/scene/EntityLinks.h"
#include "client/combat/view/CombatViewUtils.h"
#include "client/core/text/Culture.h"
#include "client/core/text/Localizer.h"
#include "client/rules/CombatConfigManager.h"
#include "client/rules/data/CombatRows.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/LevelGrowth.h"
#include "client/rules/data/RulesFacade.h"
#include "engine/core/Text.h"

using Hux::Localizer;
using DamageType = CombatViewUtils::DamageType;

// ---- Numbers that grow with the level

static const CombatStateConfig& DefaultBattle() {
  return WorldRulesFacade::Instance().worldRules->CombatStateConfig.At("default");
}

// The span is a view into the config's own list, so it must not outlive that data. It is empty
// while the manager or its data is absent.
static std::span<const int> LevelMapping() {
  const auto* config = config::CombatConfigManager::Instance();
  return config && config->Data ? std::span<const int>(config->Data->LevelMapping) : std::span<const int>();
}

float CombatViewUtils::GetRawValueForLevel(float baseValue, std::int32_t level, float factor) {
  return LevelGrowth::RawValue(baseValue, level, factor, LevelMapping());
}

// Applies the rounding of health to whatever value is passed, so 156.25 becomes 157.
// GetRawValueForLevel keeps the fraction.
std::int32_t CombatViewUtils::GetValueForLevel(float baseValue, std::int32_t level, float factor) {
  return LevelGrowth::Health(baseValue, level, factor, LevelMapping());
}

// With a growth of 0.25, a base of 100 at level 2 gives 100 * 1.25 * 1.25 = 156.25, returned as
// 157. The base passes through a float, which holds every whole number exactly only up to
// 16,777,216.
std::int32_t CombatViewUtils::GetHealthForLevel(std::int32_t baseValue, std::int32_t level) {
  return GetValueForLevel(static_cast<float>(baseValue), level, DefaultBattle().UnitHealthPerLevel);
}

float CombatViewUtils::GetDamageForLevel(float baseValue, std::int32_t level) {
  return LevelGrowth::Damage(baseValue, level, DefaultBattle().UnitDamagePerLevel, LevelMapping());
}

// The damage may come from a linked entity, but fire rate and clip size are read from this entity
// alone. Damage 10 with a rate of 1.5 and a clip of 3 gives 10 / 4.5, about 2.22.
float CombatViewUtils::GetDPS(const EntityConfig& entity, std::int32_t level) {
  const float damage = GetDamage(entity);
  // A missing clip counts as one shot, since a factor of 0 would wipe out the fire rate.
  const float seconds = entity.FireRate * static_cast<float>(std::max(entity.ClipSize, 1));
  return damage == 0 || seconds == 0 ? 0 : GetDamageForLevel(damage, level) / seconds;
}

std::string CombatViewUtils::FormatDamage(float damage, std::int32_t clipSize) {
  const std::string damageText = Localizer::GetCultureInfo().FormatNumber(damage, "0.##");
  if (clipSize < 1) return damageText;
  return Localizer::Substitute("ID_UPGRADEUNIT_DAMAGE")
      .Param("clip", std::to_string(clipSize))
      .Param("damage", damageText)
      .Build();
}

std::string CombatViewUtils::FormatDamage(const UnitStatsViewData& unit, float damage) {
  return FormatDamage(damage, unit.clipSize);
}

// ---- Damage

// For an entity that deals no damage itself, returns the entity that deals it instead, or null.
static const EntityConfig* DamageSourceOf(const EntityConfig& entity) {
  // What an entity leaves at its death takes precedence over what its attack creates.
  // FindDamageType relies on the same order.
  if (const EntityConfig* remains = EntityLinks::SpawnedOnDeath(entity)) return remains;
  const AttackConfig* attack = EntityLinks::Attack(entity);
  return attack ? EntityLinks::Created(*attack) : nullptr;
}

// Looks at the entity's own damage, then at the entity that deals it instead, then at the
// children. Each call puts a path on the stack that links back to its caller's, so an entity met
// again on the same branch ends that branch with 0 instead of recursing forever.
static float FindDamage(const EntityConfig& entity, const EntityPath* previous) {
  const EntityPath path(entity, previous);
  if (path.IsCycle()) return 0;
  if (entity.Damage != 0) return entity.Damage;
  // This result is final even if it is 0. Children are tried only if there is no such source.
  if (const EntityConfig* next = DamageSourceOf(entity)) return FindDamage(*next, &path);
  float damage = 0;
  EntityLinks::SearchChildren(entity, [&](const EntityConfig& child) {
    damage = FindDamage(child, &path);
    return damage != 0;
  });
  return damage;
}

float CombatViewUtils::GetDamage(const EntityConfig& entity) { return FindDamage(entity, nullptr); }

// If an entity spawns another one when it dies, returns the damage type of the spawned entity.
static DamageType FindDamageType(const EntityConfig& entity, const EntityPath* previous) {
  const EntityPath path(entity, previous);
  if (path.IsCycle()) return DamageType::None;
  // DeathDamage and the entity's own attack count only if nothing is spawned at death. An egg that
  // leaves a gun behind gets the type of the gun, even if its DeathDamage names an attack with an
  // area.
  if (!EntityLinks::SpawnedOnDeath(entity)) {
    if (!entity.DeathDamage.empty()) return CombatViewUtils::GetDamageType(entity.DeathDamage);
    const AttackConfig* attack = EntityLinks::Attack(entity);
    if (!attack) return DamageType::None;
    if (attack->CreateEntityConfig.empty()) return DamageType::Direct;
  }
  // Reached if something is spawned at death or if the attack names an entity to create, the two
  // cases that DamageSourceOf covers.
  return FindDamageType(*DamageSourceOf(entity), &path);
}

DamageType CombatViewUtils::GetDamageType(const EntityConfig& entity) { return FindDamageType(entity, nullptr); }

DamageType CombatViewUtils::GetDamageType(std::string_view attackId) {
  const AttackConfig* attack = RulesFacade::Instance().rules->AttackConfigs.Find(attackId);
  if (!attack) throw std::out_of_range("no AttackConfig with id=" + std::string(attackId));
  return attack->RadiusAoE == 0 ? DamageType::Direct : DamageType::AoE;
}

// ---- Values of an entity; if missing, the values of one that comes with it

// Returns the seconds per shot of an entity that has a clip and the attribute DirectDamage; 0 for other entities.
static float BurstSeconds(const EntityConfig& entity) {
  if (entity.ClipSize <= 0 || !entity.HasAttribute("DirectDamage")) return 0;
  const AttackConfig* attack = EntityLinks::Attack(entity);
  return attack ? attack->PreBurst + attack->PostBurst : 0;
}

std::int32_t CombatViewUtils::GetClipSize(const EntityConfig& entity) {
  std::int32_t size = 0;
  // Each visited entity overwrites the size, so it is 0 if none has a clip. The max turns a
  // negative clip into 0.
  EntityLinks::Search(entity, [&size](const EntityConfig& each) {
    size = std::max(each.ClipSize, 0);
    return size > 0;
  });
  return size;
}

float CombatViewUtils::GetFireRate(const EntityConfig& entity) {
  constexpr float kNever = 100;
  float seconds = 0;
  EntityLinks::Search(entity, [&seconds](const EntityConfig& each) {
    // A rate of 100 or more counts as no rate. The entity's burst is tried next, before the search
    // moves on: a nest with a rate of 100 shows the 1.5 of the gun that it spawns.
    seconds = each.FireRate > 0 && each.FireRate < kNever ? each.FireRate : BurstSeconds(each);
    return seconds != 0;
  });
  return seconds;
}

float CombatViewUtils::GetLifetime(const EntityConfig& entity) {
  float seconds = 0;
  const auto readOwnLifetime = [&seconds](const EntityConfig& each) {
    // Without a lifespan, the time to empty the clip counts: 4 shots of 0.5 seconds each make 2
    // seconds.
    seconds = each.Lifespan != 0 ? each.Lifespan : BurstSeconds(each) * static_cast<float>(each.ClipSize);
    return seconds != 0;
  };
  const auto readLifetime = [&readOwnLifetime](const EntityConfig& each) {
    const bool isMark = each.HasAttribute("SpecialPower") && !each.SpawnConfig.empty();  // another power strikes there
    // A mark is passed over so that the search reaches what it spawns: a pot with a lifespan of 1
    // yields to its smoke with 6. The last argument of the search below lacks this check, so it
    // can still read a mark's own lifespan.
    return !isMark && readOwnLifetime(each);
  };
  EntityLinks::Search(entity, readLifetime, EntityLinks::Scope::Spawned, readOwnLifetime);
  return seconds;
}

CombatViewUtils::Range CombatViewUtils::GetRange(const EntityConfig& entity) {
  constexpr float kMaxMeleeRange = 4;
  // These values stay if no searched entity reaches farther than 4. A tank with range 4 is melee
  // by itself, but its gun with range 8 replaces all three values, including the minimum range.
  Range range{RangeType::Melee, entity.AttackRange, entity.MinAttackRange};
  const auto readRange = [&range](const EntityConfig& each) {
    const bool isRanged = each.AttackRange > kMaxMeleeRange;
    if (isRanged) range = {RangeType::Ranged, each.AttackRange, each.MinAttackRange};
    return isRanged;
  };
  EntityLinks::Search(entity, readRange, EntityLinks::Scope::Children);
  return range;
}

// The radius of a special power without an area is the range in which it can be used.
static float RangeOfPower(const EntityConfig& entity) {
  return entity.HasAttribute("SpecialPower") ? entity.AttackRange : 0;
}

float CombatViewUtils::GetRadiusAoE(const EntityConfig& entity) {
  float radius = 0;
  const auto readRadius = [&radius](const EntityConfig& each) {
    const AttackConfig* attack = EntityLinks::Attack(each);
    radius = attack ? attack->RadiusAoE : 0;
    return radius != 0;
  };
  // Kept apart from readRadius, which sees only the areas of attacks. A storm without an attack
  // but with an AttackRange of 6 gets a radius of 6.
  const auto readPowerRadius = [&radius](const EntityConfig& each) {
    radius = RangeOfPower(each);
    return radius != 0;
  };
  EntityLinks::Search(entity, readRadius, EntityLinks::Scope::All, readPowerRadius);
  return radius;
}

const std::vector<std::string>* CombatViewUtils::GetTargetAttributes(const EntityConfig& entity) {
  const std::vector<std::string>* attributes = nullptr;
  EntityLinks::Search(entity, [&attributes](const EntityConfig& each) {
    // The pointer leads into the entity that was found, so callers must not keep it longer than
    // that entity lives.
    if (!each.TargetAttributesArray().empty()) attributes = &each.TargetAttributesArray();
    return attributes != nullptr;
  });
  return attributes;
}

const PersistentEffectConfig* CombatViewUtils::GetPersistentEffectConfig(const EntityConfig& entity) {
  const PersistentEffectConfig* effect = nullptr;
  EntityLinks::Search(entity, [&effect](const EntityConfig& each) {
    const AttackConfig* attack = EntityLinks::Attack(each);
    // An attack without an effect does not end the search, as a linked entity may still have one.
    if (!attack || attack->PersistentEffectConfig.empty()) return false;
    effect = RulesFacade::Instance().rules->PersistentEffectConfigs.Find(attack->PersistentEffectConfig);
    // An effect that is named but unknown throws, since skipping it would make the entity look as
    // if it had none.
    if (!effect) throw std::out_of_range("no PersistentEffectConfig with id=" + attack->PersistentEffectConfig);
    return true;
  });
  return effect;
}

CombatViewUtils::EffectDurations CombatViewUtils::GetPEDuration(const EntityConfig& entity) {
  const PersistentEffectConfig* effect = GetPersistentEffectConfig(entity);
  // Flags is compared as a whole, so any text other than these two leaves both durations at 0.
  if (effect && effect->Flags == "Stun") return {.stun = effect->Duration};
  if (effect && effect->Flags == "ForcedMove") return {.knockback = effect->Duration};
  return {};
}

CombatViewUtils::DamageOverTime CombatViewUtils::GetDOTStats(const EntityConfig& entity) {
  const PersistentEffectConfig* effect = GetPersistentEffectConfig(entity);
  // An interval of 0 must be ruled out before the division. Damage of 2 every 0.5 seconds gives 4
  // per second.
  if (!effect || effect->Damage == 0 || effect->Interval == 0) return {};
  return {effect->Damage / effect->Interval, effect->Duration};
}

const EntityConfig* CombatViewUtils::GetSpawnOnDeathEntity(const EntityConfig& entity) {
  return EntityLinks::SpawnedOnDeath(entity);
}

std::string CombatViewUtils::GetTitleOverride(const EntityConfig& entity) {
  const SpawnConfig* spawn = RulesFacade::Instance().rules->SpawnConfigs.Find(entity.SpawnOnBirth);
  const EntityConfig* rider = spawn && spawn->IsCoverSpawn ? EntityLinks::Spawned(*spawn) : nullptr;
  return rider ? Localizer::Substitute("ID_UPGRADEUNIT_SPAWN_SPAWN_DAMAGE", "name", rider->FlavorName()) : "";
}

// ---- Reach of attacks

// Returns the z of a position such as "1,0,2.5"; 0 if it is empty.
static float ParseZ(std::string_view position) {
  if (position.empty()) return 0;
  // Each call cuts off the text up to the next comma, so "1,0,2.5" becomes "0,2.5" and then "2.5".
  engine::TakeUntil(',', position);
  engine::TakeUntil(',', position);
  return static_cast<float>(engine::TextToNumber(position).value_or(0));
}

namespace {

// Whether an attack hits a target, either itself or through the entities that come with it.
struct AttackCheck {
  // These refer to the arguments of Intersects, so an AttackCheck must not outlive that call.
  const engine::Vector3& sourcePos;
  const EntityConfig& target;
  const engine::Vector3& targetPos;

  // The length and offset matter only if this entity's own attack is a rectangle. LinkedEntityHits
  // works out new ones for the entities that follow.
  bool Hits(const EntityConfig& source, float length, float offset, const EntityPath* previous) const {
    const EntityPath path(source, previous);
    if (path.IsCycle()) return false;
    const AttackConfig* attack = EntityLinks::Attack(source);
    const bool hasArea = attack && attack->RadiusAoE != 0;
    // A rectangle settles the result alone; after a miss, linked entities are not tried.
    if (hasArea && attack->Type == "Rect") {
      return CombatViewUtils::IntersectsRect(*attack, sourcePos, target, targetPos, length, offset);
    }
    float radius = 0;
    if (!hasArea) {
      radius = RangeOfPower(source);
    } else if (attack->Type != "None") {
      radius = attack->RadiusAoE;
    }
    // Measures to the edge of the target: with a radius of 6, a target with LogicRadius 1 is hit
    // at a distance of 7 but not at 7.1. Without the check for 0, an entity that has no attack
    // would hit whatever it overlaps.
    if (radius != 0 && glm::distance(sourcePos, targetPos) - target.LogicRadius <= radius) return true;
    return LinkedEntityHits(source, hasArea ? ParseZ(attack->SourceOffset) : 0, path);
  }

  bool LinkedEntityHits(const EntityConfig& source, float offset, const EntityPath& path) const {
    if (const EntityConfig* spawned = EntityLinks::Spawned(source)) {
      const SpawnConfig& spawn = *EntityLinks::Spawn(source);
      const bool growsWithClip = spawn.OffsetType == "RelativeClip";
      // With an offset of "0,0,2.5" and a clip of 3, a rectangle of the spawned entity becomes 7.5
      // long. A length of 0 lets IntersectsRect use the attack's own.
      const float length = growsWithClip ? ParseZ(spawn.Offset) * static_cast<float>(source.ClipSize) : 0;
      if (Hits(*spawned, length, offset, &path)) return true;
    }
    const EntityConfig* remains = EntityLinks::SpawnedOnDeath(source);
    if (remains && Hits(*remains, 0, 0, &path)) return true;
    return EntityLinks::SearchChildren(source, [&](const EntityConfig& child) { return Hits(child, 0, 0, &path); });
  }
};

}  // namespace

bool CombatViewUtils::Intersects(const EntityConfig& source, const engine::Vector3& sourcePos,
                                 const EntityConfig& target, const engine::Vector3& targetPos, float lengthOverride,
                                 float offsetOverride) {
  return AttackCheck{sourcePos, target, targetPos}.Hits(source, lengthOverride, offsetOverride, nullptr);
}

// The rectangle lies along the axes, with its length along x and its width along z; height is
// ignored. With length 10, width 4 and a target of radius 1, the attack reaches 5 + 1 = 6 in x and
// 2 + 1 = 3 in z.
bool CombatViewUtils::IntersectsRect(const AttackConfig& attack, const engine::Vector3& sourcePos,
                                     const EntityConfig& target, const engine::Vector3& targetPos, float lengthOverride,
                                     float offsetOverride) {
  const float length = lengthOverride > 0 ? lengthOverride : attack.RadiusAoE;
  // For a rectangle, ConeDegrees holds the width and not an angle.
  const float width = attack.ConeDegrees;
  // A positive offset moves the centre towards smaller x. With an offset of 4 and a source at 0,
  // the centre is at -4, so a target at -9 is only 5 away.
  return std::abs(targetPos.z - sourcePos.z) <= width / 2 + target.LogicRadius &&
         std::abs(targetPos.x - (sourcePos.x - offsetOverride)) <= length / 2 + target.LogicRadius;
}

// ---- All stats of a unit

UnitStatsViewData CombatViewUtils::GetUnitStatsViewData(std::string_view unitId, std::int32_t level) {
  return {unitId, level};
}

UnitStatsViewData CombatViewUtils::GetUnitStatsViewDataFromCommanderBuilding(std::string_view /*commanderId*/,
                                                                             std::string_view /*buildingId*/,
                                                                             std::int32_t commanderLevel,
                                                                             std::string_view spawnUnitId) {
  // The spawned unit is shown at the level of its commander.
  return {spawnUnitId, commanderLevel};
}
