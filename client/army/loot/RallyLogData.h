#pragma once

#include "client/army/loot/LootLogData.h"
#include "client/core/data/Dot.h"

// How a rally in which the player had a part ended, in his log.
class RallyLogData : public LootLogData {
 public:
  explicit RallyLogData(const engine::Json& data)
      : LootLogData(data),
        enemyAid(Hux::Dot::Long("rallyData.enemyAid", data)),
        won(Hux::Dot::Bool("rallyData.won", data)),
        healthBackId(Hux::Dot::String("rallyData.healthBackId", data)) {}

  std::int64_t enemyAid;  // the other alliance
  bool won;
  std::string healthBackId;
};
