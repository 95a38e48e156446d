/*
 * Describes the sections of BalanceData on stealing loot and on loot profiles.
 */
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/roots/Parts.h"
#include "engine/core/Class.h"

void DescribeLoot(engine::Description<BalanceData>& type) {
  Fields<&BalanceData::lootSteal, &BalanceData::world_loot_profiles>(type);
}
