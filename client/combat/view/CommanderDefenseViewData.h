#pragma once

#include <cstdint>
#include <string>

#include "client/combat/view/CombatViewUtils.h"

// What a building that fights beside a commander can do at a level, as the player reads it. Times are in seconds.
struct CommanderDefenseViewData {
  using DamageType = CombatViewUtils::DamageType;

  std::string configId;
  float health = 0, damage = 0;  // of a hit
  std::int32_t clipSize = 0;
  DamageType primaryDamageType = DamageType::None;
  float dotDps = 0, dotDuration = 0;  // damage that goes on
  float stunDuration = 0, knockbackDuration = 0;
  std::string primarySpawnUnit, primarySpawnUnitConfig;  // the unit that it brings forth, or empty
  std::int32_t primarySpawnCount = 0;

  CommanderDefenseViewData() = default;
  // Throws where its row names a spawn that there is not.
  CommanderDefenseViewData(const EntityConfig& building, std::int32_t level);
  struct Sample {};
  explicit CommanderDefenseViewData(Sample);  // of a building that there is not, for those who lay out screens
};
