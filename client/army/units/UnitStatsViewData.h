#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/combat/view/CombatViewUtils.h"
#include "client/rules/data/UnitTraits.h"

struct SpawnConfig;

// A unit's stats at one level, as shown to the player. The buildings and special powers of battles also count as units.
// Levels are indices that start at 0. Times are in seconds, texts in the player's language. Main thread.
struct UnitStatsViewData {
  using UnitType = UnitTrait;
  using DamageType = CombatViewUtils::DamageType;
  using RangeType = CombatViewUtils::RangeType;
  struct ChildViewData {
    const EntityConfig* entityConfig = nullptr;
    std::int32_t count = 0;
  };
  struct SpawnInfo {
    const SpawnConfig* config = nullptr;  // null: spawns nothing
    float rate = 0;
  };

  static constexpr float SPEED_VERY_SLOW_THRESHOLD = 1.5f;  // unused: all units slower than "slow" are very slow
  // Minimum speeds at which a unit is called slow, average, fast and very fast.
  static constexpr float SPEED_SLOW_THRESHOLD = 2.65f, SPEED_AVERAGE_THRESHOLD = 4;
  static constexpr float SPEED_FAST_THRESHOLD = 5.3f, SPEED_VERY_FAST_THRESHOLD = 6.25f;

  std::string configId;
  std::int32_t level = 0;
  UnitType unitType = UnitType::NONE;
  std::string unitTypeString;
  std::string titleOverride;  // title shown for `spawnDamage`; empty: the usual one
  float health = 0, shieldHealth = 0;

  float damage = 0;
  DamageType primaryDamageType = DamageType::None;
  std::int32_t clipSize = 0;
  float towerDamage = 0, spawnDamage = 0, deathDamage = 0, chargeDamage = 0, dps = 0;
  float stunDuration = 0, knockbackDuration = 0, hitSpeed = 0;
  RangeType attackRangeType = RangeType::None;
  float attackRange = 0, attackMinRange = 0;
  std::string targets;
  float radius = 0;

  float secondaryDamage = 0;
  DamageType secondaryDamageType = DamageType::None;
  RangeType secondaryAttackRangeType = RangeType::None;
  float secondaryAttackRange = 0, secondaryAttackMinRange = 0;

  std::string moveSpeedType;  // for example "Fast"
  float moveSpeed = 0;
  std::int32_t squadSize = 0;
  float lifetime = 0, deployDelay = 0;
  std::int32_t capacity = 0;

  bool isSpawner = false;
  std::string spawnUnit;
  std::int32_t spawnLevel = 0;  // as shown to the player, so it starts at 1
  float spawnSpeed = 0;
  std::vector<ChildViewData> childViewData;  // one entry per kind

  UnitStatsViewData() = default;
  UnitStatsViewData(std::string_view unitId, std::int32_t level);  // throws if a row that the unit needs is missing
  void InitFakeData();                                             // fills in random stats, for laying out screens

  static UnitType DetermineUnitType(const EntityConfig& entity);
  static std::string GetUnitTypeString(UnitType type, const EntityConfig& entity);
  static std::vector<ChildViewData> GetChildrenViewData(const EntityConfig& entity);
  bool GetIsSpawner(const EntityConfig& entity);  // also stores the entity's children in `childViewData`
  static SpawnInfo GetSpawnInfo(const EntityConfig& entity);

  static DamageType GetDamageType(const EntityConfig& entity);
  static DamageType CheckAttackConfig(std::string_view attackId);
  static float GetDamage(const EntityConfig& entity);
  static float GetTowerDamageModifier(const EntityConfig& entity);
  static float GetSpawnDamage(const EntityConfig& entity);  // damage of the first armed unit spawned with `entity`
  static float GetSpawnOnDeathDamage(const EntityConfig& entity);
  static std::string GetTargetAttributesLocalized(const std::vector<std::string>* attributes);
  static std::string GetSpeedType(float speed);

 private:
  void ReadSpawner(const EntityConfig& entity);
  void ReadFighter(const EntityConfig& entity);
  void ReadAttack(const EntityConfig& entity);
  void ReadSecondaryWeapon(const EntityConfig& entity);
};
