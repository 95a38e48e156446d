/*
 * Describes the general settings in BalanceData, from alliances, armies and audio to biomes,
 * healing and event scoring.
 */
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/roots/Parts.h"
#include "engine/core/Class.h"

void DescribeSettings(engine::Description<BalanceData>& type) {
  Fields<&BalanceData::alliance, &BalanceData::army, &BalanceData::audio, &BalanceData::biomes,
         &BalanceData::commanderHealing, &BalanceData::event_scoring, &BalanceData::universal>(type);
}
