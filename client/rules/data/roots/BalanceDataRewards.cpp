/*
 * Describes the sections of BalanceData on the rewards for combat and for commanders.
 */
#include "client/rules/data/CombatRewards.h"
#include "client/rules/data/CommanderRewards.h"
#include "client/rules/data/roots/Parts.h"
#include "engine/core/Class.h"

void DescribeRewards(engine::Description<BalanceData>& type) {
  Fields<&BalanceData::combatRewards, &BalanceData::commanderRewards>(type);
}
