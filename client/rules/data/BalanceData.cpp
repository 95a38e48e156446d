#include "client/rules/data/BalanceData.h"

#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/ClientConfig.h"
#include "client/rules/data/CombatRewards.h"
#include "client/rules/data/CommanderRewards.h"
#include "client/rules/data/GlobalValues.h"
#include "engine/core/Class.h"

BalanceData::BalanceData() = default;
BalanceData::~BalanceData() = default;

void BalanceData::describe(auto& type) {
  type.field("versionHash", &BalanceData::versionHash);
  type.field("alliance", &BalanceData::alliance);
  type.field("army", &BalanceData::army);
  type.field("audio", &BalanceData::audio);
  type.field("biomes", &BalanceData::biomes);
  type.field("client_config", &BalanceData::client_config);
  type.field("combatRewards", &BalanceData::combatRewards);
  type.field("commanderRewards", &BalanceData::commanderRewards);
  type.field("commanderHealing", &BalanceData::commanderHealing);
  type.field("credits", &BalanceData::credits);
  type.field("emojis", &BalanceData::emojis);
  type.field("event_scoring", &BalanceData::event_scoring);
  type.field("global_values", &BalanceData::global_values);
  type.field("lootSteal", &BalanceData::lootSteal);
  type.field("rush_costs", &BalanceData::rush_costs);
  type.field("ave", &BalanceData::ave);
  type.field("escalating_costs", &BalanceData::escalating_costs);
  type.field("sacred_sites", &BalanceData::sacred_sites);
  type.field("universal", &BalanceData::universal);
  type.field("world_harvesting", &BalanceData::world_harvesting);
  type.field("world_loot_profiles", &BalanceData::world_loot_profiles);
}
template void BalanceData::describe(engine::Description<BalanceData>&);
