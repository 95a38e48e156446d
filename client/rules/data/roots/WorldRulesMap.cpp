/*
 * Describes the tables of WorldRules on the map, including the spawn rates, harvestables,
 * opponents and toppers that WorldRulesIndexer turns into lookups.
 */
#include "client/rules/data/roots/Parts.h"
#include "client/rules/data/WorldMapRows.h"
#include "engine/core/Class.h"

void DescribeMap(engine::Description<WorldRules>& type) {
  Fields<&WorldRules::WorldHarvestableSpawnRates, &WorldRules::WorldNPCSpawnRates, &WorldRules::WorldNPCs,
         &WorldRules::WorldNPCBases, &WorldRules::WorldSpawners, &WorldRules::WorldStaticSpawnTargets,
         &WorldRules::WorldNUESpawnTargets, &WorldRules::WorldNPCBaseRewards, &WorldRules::WorldHarvestables,
         &WorldRules::WorldGen, &WorldRules::WorldToppers>(type);
}
