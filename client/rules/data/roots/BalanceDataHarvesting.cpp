/*
 * Describes the sections of BalanceData on harvesting, sacred sites and the costs of rushing and
 * escalation.
 */
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/roots/Parts.h"
#include "engine/core/Class.h"

void DescribeHarvesting(engine::Description<BalanceData>& type) {
  Fields<&BalanceData::world_harvesting, &BalanceData::sacred_sites, &BalanceData::rush_costs,
         &BalanceData::escalating_costs>(type);
}
