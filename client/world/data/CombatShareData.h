#pragma once

#include <cstdint>
#include <string>

// A battle that the player shows to the alliance.
struct CombatShareData {
  std::string battleId;
  std::int64_t myUID = 0;
  std::string myCommanderId;
  std::int32_t myCommanderLevel = 0;
  std::string theirCommanderId;
  std::int32_t theirCommanderLevel = 0;
  std::int32_t myArmyPower = 0;
  std::int32_t enemyArmyPower = 0;

  static void describe(auto& type) {
    type.field("battleId", &CombatShareData::battleId);
    type.field("myUID", &CombatShareData::myUID);
    type.field("myCommanderId", &CombatShareData::myCommanderId);
    type.field("myCommanderLevel", &CombatShareData::myCommanderLevel);
    type.field("theirCommanderId", &CombatShareData::theirCommanderId);
    type.field("theirCommanderLevel", &CombatShareData::theirCommanderLevel);
    type.field("myArmyPower", &CombatShareData::myArmyPower);
    type.field("enemyArmyPower", &CombatShareData::enemyArmyPower);
  }
};
