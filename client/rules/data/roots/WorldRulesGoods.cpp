#include "client/rules/data/CombatRows.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/DisplayableGood.h"
#include "client/rules/data/roots/Parts.h"
#include "client/rules/data/UnlocksConfig.h"
#include "engine/core/Class.h"

void DescribeGoods(engine::Description<WorldRules>& type) {
  type.field("Unlocks", &WorldRules::Unlocks);
  type.field("Items", &WorldRules::Items);
  type.field("Consumables", &WorldRules::Consumables);
  type.field("StartingArmyConfigs", &WorldRules::StartingArmyConfigs);
  type.field("CombatStateConfig", &WorldRules::CombatStateConfig);
  type.field("RedeemerCollection", &WorldRules::RedeemerCollection);
  type.field("FactionSwapOverride", &WorldRules::FactionSwapOverride);
}
