#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/roots/Parts.h"
#include "engine/core/Class.h"

void DescribeCommanders(engine::Description<WorldRules>& type) {
  type.field("Commanders", &WorldRules::Commanders);
  type.field("CommanderLevels", &WorldRules::CommanderLevels);
  type.field("CommanderRanks", &WorldRules::CommanderRanks);
  type.field("CommanderClasses", &WorldRules::CommanderClasses);
  type.field("CommanderTalents", &WorldRules::CommanderTalents);
  type.field("CommanderTraining", &WorldRules::CommanderTraining);
}
