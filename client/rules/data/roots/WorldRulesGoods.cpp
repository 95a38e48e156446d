/*
 * Describes the tables of WorldRules on goods and what unlocks them, with the starting armies,
 * combat states, redeemers and faction swaps.
 */
#include "client/rules/data/CombatRows.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/DisplayableGood.h"
#include "client/rules/data/roots/Parts.h"
#include "client/rules/data/UnlocksConfig.h"
#include "engine/core/Class.h"

void DescribeGoods(engine::Description<WorldRules>& type) {
  Fields<&WorldRules::Unlocks, &WorldRules::Items, &WorldRules::Consumables, &WorldRules::StartingArmyConfigs,
         &WorldRules::CombatStateConfig, &WorldRules::RedeemerCollection, &WorldRules::FactionSwapOverride>(type);
}
