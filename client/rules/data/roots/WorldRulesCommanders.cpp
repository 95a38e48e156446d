/*
 * Describes the tables of WorldRules on commanders: their levels, ranks, classes, talents and
 * training.
 */
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/roots/Parts.h"
#include "engine/core/Class.h"

void DescribeCommanders(engine::Description<WorldRules>& type) {
  Fields<&WorldRules::Commanders, &WorldRules::CommanderLevels, &WorldRules::CommanderRanks,
         &WorldRules::CommanderClasses, &WorldRules::CommanderTalents, &WorldRules::CommanderTraining>(type);
}
