#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/roots/Parts.h"
#include "engine/core/Class.h"

void DescribeHarvesting(engine::Description<BalanceData>& type) {
  type.field("world_harvesting", &BalanceData::world_harvesting);
  type.field("sacred_sites", &BalanceData::sacred_sites);
  type.field("rush_costs", &BalanceData::rush_costs);
  type.field("escalating_costs", &BalanceData::escalating_costs);
}
