#pragma once

#include "client/army/loot/LootLogData.h"

// A battle in the player's log.
class CombatLogData : public LootLogData {
 public:
  explicit CombatLogData(const engine::Json& data);

  std::int64_t enemyUID = 0;
  std::string myCommanderId;
  std::int32_t myCommanderLevel = 0;
  float myCommanderHealth = 0;
  float myCommanderHBHealth = 0;  // with what he can win back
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
  std::int32_t result = 0;  // 1: the attacker won, 2: the defender, 3: nobody
  std::string battleId;
  bool baseDefender = false;
  std::string healthBackId;
  std::string combatTags;  // with commas between them

  bool WasVictorious() const { return result == (bAttacker ? 1 : 2); }
};
