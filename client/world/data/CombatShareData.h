/*
 * Holds both sides of one battle, with their commanders, levels and army powers, and lists its
 * fields for generic code.
 */
#pragma once

#include <cstdint>
#include <string>

// A battle that the player shares with the alliance.
struct CombatShareData {
  std::string battleId;
  std::int64_t myUID = 0;
  std::string myCommanderId;
  std::int32_t myCommanderLevel = 0;
  std::string theirCommanderId;
  std::int32_t theirCommanderLevel = 0;
  std::int32_t myArmyPower = 0;
  std::int32_t enemyArmyPower = 0;

  // A new member must be added here too, or code that goes by this list won't see it.
  static void describe(auto& type) {
    Fields<&CombatShareData::battleId, &CombatShareData::myUID, &CombatShareData::myCommanderId,
           &CombatShareData::myCommanderLevel, &CombatShareData::theirCommanderId,
           &CombatShareData::theirCommanderLevel, &CombatShareData::myArmyPower, &CombatShareData::enemyArmyPower>(
        type);
  }
};
