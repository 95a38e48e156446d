#pragma once

#include "client/army/loot/LootLogData.h"
#include "client/core/data/Dot.h"

// A battle in the player's log.
class CombatLogData : public LootLogData {
 public:
  explicit CombatLogData(const engine::Json& data)
      : LootLogData(data),
        battleId(Hux::Dot::String("combatData.battleId", data)),
        result(Hux::Dot::Integer("combatData.result", data, -1)),
        bAttacker(Hux::Dot::Bool("combatData.isAttacker", data)) {}

  std::string battleId;
  int result;      // 1: the attacker won, 2: the defender, 3: nobody
  bool bAttacker;  // the player attacked
};
