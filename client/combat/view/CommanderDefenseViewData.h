#pragma once

#include <cstdint>
#include <string>

#include "client/combat/view/CombatViewUtils.h"

// Stats of a building that fights beside a commander, at a certain level, as shown to the player. Times are in seconds.
struct CommanderDefenseViewData {
  using DamageType = CombatViewUtils::DamageType;

  std::string configId;
  float health = 0, damage = 0;  // `damage`: per hit
  std::int32_t clipSize = 0;
  DamageType primaryDamageType = DamageType::None;
  float dotDps = 0, dotDuration = 0;  // damage over time
  float stunDuration = 0, knockbackDuration = 0;
  std::string primarySpawnUnit, primarySpawnUnitConfig;  // name and ID of the unit that the building spawns, or empty
  std::int32_t primarySpawnCount = 0;

  CommanderDefenseViewData() = default;
  // Throws if the building's SpawnConfig is unknown.
  CommanderDefenseViewData(const EntityConfig& building, std::int32_t level);
  struct Sample {};
  explicit CommanderDefenseViewData(Sample);  // random values, for designing screens
};
