#include "client/rules/data/CraftRows.h"
#include "client/rules/data/roots/Parts.h"
#include "engine/core/Class.h"

void DescribeCrafts(engine::Description<Rules>& type) {
  type.field("CraftRecipes", &Rules::CraftRecipes);
  type.field("TradingPostCaravansDifficulty", &Rules::TradingPostCaravansDifficulty);
  type.field("TradingPostCaravansUnlocks", &Rules::TradingPostCaravansUnlocks);
  type.field("TradingPostOrders", &Rules::TradingPostOrders);
  type.field("TradingPostBuildingConfig", &Rules::TradingPostBuildingConfig);
  type.field("TradeDifficultyFallbacks", &Rules::TradeDifficultyFallbacks);
  type.field("StartingTradingPostCaravans", &Rules::StartingTradingPostCaravans);
}
