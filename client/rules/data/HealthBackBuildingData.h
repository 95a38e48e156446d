#pragma once

#include <algorithm>
#include <cstdint>

// A building's health before and after a group battle.
struct HealthBackBuildingData {
  std::int32_t maxHp = 0;
  std::int32_t curHp = 0;
  std::int32_t oldHp = 0;  // before the battle
  std::int32_t id = 0;

  bool IsMaxed() const { return curHp == maxHp; }
  // Returns the health after the battle, which can take at most the fraction `cap` of the full health.
  float GetCappedHealth(float cap) const {
    const auto maxHealth = static_cast<float>(maxHp);
    return std::max(static_cast<float>(curHp), (static_cast<float>(oldHp) / maxHealth - cap) * maxHealth);
  }
  float GetHealthPercent(float cap) const { return GetCappedHealth(cap) / static_cast<float>(maxHp); }

  static void describe(auto& type) {
    Fields<&HealthBackBuildingData::maxHp, &HealthBackBuildingData::curHp, &HealthBackBuildingData::oldHp,
           &HealthBackBuildingData::id>(type);
  }
};
