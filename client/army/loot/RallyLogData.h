#pragma once

#include <cstdint>
#include <string>

#include "client/army/loot/LootLogData.h"
#include "client/core/data/Dot.h"

// An entry of the player's log about the result of a rally.
class RallyLogData : public LootLogData {
 public:
  explicit RallyLogData(const engine::Json& data)
      : LootLogData(data),
        enemyAid(Hux::Dot::Long("rallyData.enemyAid", data)),
        won(Hux::Dot::Bool("rallyData.won", data)),
        healthBackId(Hux::Dot::String("rallyData.healthBackId", data)) {}

  std::int64_t enemyAid;  // id of the enemy's alliance
  bool won;
  std::string healthBackId;
};
