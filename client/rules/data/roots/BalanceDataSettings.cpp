#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/roots/Parts.h"
#include "engine/core/Class.h"

void DescribeSettings(engine::Description<BalanceData>& type) {
  type.field("alliance", &BalanceData::alliance);
  type.field("army", &BalanceData::army);
  type.field("audio", &BalanceData::audio);
  type.field("biomes", &BalanceData::biomes);
  type.field("commanderHealing", &BalanceData::commanderHealing);
  type.field("event_scoring", &BalanceData::event_scoring);
  type.field("universal", &BalanceData::universal);
}
