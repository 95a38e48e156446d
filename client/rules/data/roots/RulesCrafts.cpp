/*
 * Describes the tables of Rules on crafting and on the trading post, whose caravans and orders
 * Caravans.cpp reads.
 */
#include "client/rules/data/CraftRows.h"
#include "client/rules/data/roots/Parts.h"
#include "engine/core/Class.h"

void DescribeCrafts(engine::Description<Rules>& type) {
  Fields<&Rules::CraftRecipes, &Rules::TradingPostCaravansDifficulty, &Rules::TradingPostCaravansUnlocks,
         &Rules::TradingPostOrders, &Rules::TradingPostBuildingConfig, &Rules::TradeDifficultyFallbacks,
         &Rules::StartingTradingPostCaravans>(type);
}
