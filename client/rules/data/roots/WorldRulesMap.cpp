#include "client/rules/data/roots/Parts.h"
#include "client/rules/data/WorldMapRows.h"
#include "engine/core/Class.h"

void DescribeMap(engine::Description<WorldRules>& type) {
  type.field("WorldHarvestableSpawnRates", &WorldRules::WorldHarvestableSpawnRates);
  type.field("WorldNPCSpawnRates", &WorldRules::WorldNPCSpawnRates);
  type.field("WorldNPCs", &WorldRules::WorldNPCs);
  type.field("WorldNPCBases", &WorldRules::WorldNPCBases);
  type.field("WorldSpawners", &WorldRules::WorldSpawners);
  type.field("WorldStaticSpawnTargets", &WorldRules::WorldStaticSpawnTargets);
  type.field("WorldNUESpawnTargets", &WorldRules::WorldNUESpawnTargets);
  type.field("WorldNPCBaseRewards", &WorldRules::WorldNPCBaseRewards);
  type.field("WorldHarvestables", &WorldRules::WorldHarvestables);
  type.field("WorldGen", &WorldRules::WorldGen);
  type.field("WorldToppers", &WorldRules::WorldToppers);
}
