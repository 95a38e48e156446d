#pragma once

#include <cstdint>
#include <string>

#include "client/army/loot/LootLogData.h"
#include "client/world/data/CombatShareData.h"

// A battle in the player's log. Commander ids are those in the rules; health is from 0 to 1.
class CombatLogData : public LootLogData {
 public:
  enum Result { AttackerWon = 1, DefenderWon, Tie };

  explicit CombatLogData(const engine::Json& data);

  std::int64_t enemyUID = 0;  // 0: the enemy is not a player
  std::string myCommanderId;
  std::int32_t myCommanderLevel = 0;
  float myCommanderHealth = 0;
  float myCommanderHBHealth = 0;  // myCommanderHealth plus the part of the loss that was given back
  std::string enemyName;
  std::string theirCommanderId;
  std::int32_t theirCommanderLevel = 0;
  float theirCommanderHealth = 0;
  bool bAttacker = false;  // the player attacked
  float healthLost = 0;
  bool bRally = false;
  bool bCampaign = false;
  std::int32_t myArmyPower = 0;
  std::int32_t enemyArmyPower = 0;
  std::int32_t result = 0;
  std::string battleId;
  bool baseDefender = false;  // a base was attacked: the player's or the enemy's
  std::string healthBackId;
  std::string combatTags;  // separated by commas, such as "rally,base,defending"

  bool WasVictorious() const { return result == (bAttacker ? AttackerWon : DefenderWon); }
  CombatShareData GetShareData() const;
};
