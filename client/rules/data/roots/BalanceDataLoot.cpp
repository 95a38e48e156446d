#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/roots/Parts.h"
#include "engine/core/Class.h"

void DescribeLoot(engine::Description<BalanceData>& type) {
  type.field("lootSteal", &BalanceData::lootSteal);
  type.field("world_loot_profiles", &BalanceData::world_loot_profiles);
}
