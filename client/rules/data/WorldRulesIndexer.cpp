/*
 * Turns the rows of the world rules into tables that are built once, in the constructor, and then
 * only read by the getters. Spawn rows become lists of weighted ids by biome and tier, whose
 * weights are scaled after the last row has been added. The table for opponents is used a second
 * time, to find out which loot can turn up on the map. Views and pointers lead back into the rows,
 * so the WorldRules must outlive the indexer and stay unchanged.
 */
#include "client/rules/data/WorldRulesIndexer.h"

#include <fmt/format.h>

#include <algorithm>
#include <set>
#include <utility>

#include "client/kernel/WylLogger.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/RulesException.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRules.h"
#include "client/rules/Factions.h"
#include "client/rules/world/HexType.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"

namespace {

using SpawnRates = WorldRulesIndexer::SpawnRates;

// The position in tierRates gives the tier: rates of 0, 3 and 1 add nothing for tier 1, weight 3
// for tier 2 and weight 1 for tier 3.
void AddSpawnRates(const WorldHarvestableSpawnRateConfig& row, SpawnRates& lookup) {
  for (const auto& [biome, rates] : row.biomes) {
    std::int32_t tier = 0;
    for (const float weight : rates.tierRates) {
      ++tier;
      // Skipping zero weights also avoids creating the key, so a biome and tier where nothing
      // spawns yields null from the getters, not an empty list.
      if (weight != 0) lookup[{biome, tier}].push_back({row.id, weight});
    }
  }
}

// Weights of 3 and 1 become 0.75 and 0.25. Run it after all rows are in, since a raw weight added
// later would not be on the same scale.
void NormalizeLookupSpawnRates(SpawnRates& lookup) {
  for (auto& [key, elements] : lookup) {
    float sum = 0;
    for (const WeightedElement& element : elements) sum += element.weight;
    // Written as a negation so that a NaN sum is skipped too. Such a list, or one with a sum of
    // zero or less, keeps its raw weights.
    if (!(sum > 0)) continue;
    for (WeightedElement& element : elements) element.weight *= 1 / sum;
  }
}

// Both parts of the key must match exactly; there is no fallback to a neighbouring tier.
const std::vector<WeightedElement>* FindSpawnRates(const SpawnRates& lookup, std::string_view biome,
                                                   std::int32_t tier) {
  return engine::FindByKey(lookup, {biome, tier});
}

}  // namespace

// BuildNPCItemLookup reads npcSpawnRatesLookup, so it has to run after BuildNPCSpawnRatesLookup.
// The other steps depend only on the rules.
WorldRulesIndexer::WorldRulesIndexer(const WorldRules& worldRules, const BalanceDataFacade& balance) {
  CreateWorldHarvestableTypesIndex(worldRules);
  BuildHarvestableSpawnRatesLookup(worldRules);
  BuildNPCSpawnRatesLookup(worldRules);
  BuildHarvestableItemLookup(worldRules);
  BuildNPCItemLookup(worldRules, balance);
  BuildTopperLookup(worldRules);
}

const std::vector<WeightedElement>* WorldRulesIndexer::GetWeightedHarvestables(std::string_view biome,
                                                                               std::int32_t tier) const {
  return FindSpawnRates(harvestableSpawnRatesLookup, biome, tier);
}

const std::vector<WeightedElement>* WorldRulesIndexer::GetWeightedRallyHarvestables(std::string_view biome,
                                                                                    std::int32_t tier) const {
  return FindSpawnRates(rallyHarvestableSpawnRatesLookup, biome, tier);
}

const std::vector<WeightedElement>* WorldRulesIndexer::GetWeightedNPCs(std::string_view biome,
                                                                       std::int32_t tier) const {
  return FindSpawnRates(npcSpawnRatesLookup, biome, tier);
}

// Each harvestable must have data for both factions. Types stay in the order in which they first
// appear, without duplicates.
void WorldRulesIndexer::CreateWorldHarvestableTypesIndex(const WorldRules& worldRules) {
  for (const auto& [key, harvestable] : worldRules.WorldHarvestables) {
    for (const std::string_view faction : {Factions::Tehlani, Factions::Kovant}) {
      const auto* data = harvestable.factionData.Find(faction);
      if (!data) throw RulesException(fmt::format("WorldHarvestables: {} has no data for {}", key, faction));
      const bool isNew = !engine::Contains(worldHarvestableTypes, data->type);
      if (isNew) worldHarvestableTypes.push_back(data->type);
    }
  }
}

void WorldRulesIndexer::BuildHarvestableSpawnRatesLookup(const WorldRules& worldRules) {
  for (const auto& [key, row] : worldRules.WorldHarvestableSpawnRates) {
    const WorldHarvestableConfig* harvestable = worldRules.WorldHarvestables.Find(row.id);
    if (!harvestable) {
      throw RulesException(
          fmt::format("WorldHarvestableSpawnRates: {} names the unknown harvestable \"{}\"", key, row.id));
    }
    // A row lands in exactly one of the two tables, and each is scaled by itself, so the weight of
    // a rally harvestable does not lower the shares of the others.
    const bool isForRallies = harvestable->activity == WorldHarvestableActivity::RallyOnly;
    AddSpawnRates(row, isForRallies ? rallyHarvestableSpawnRatesLookup : harvestableSpawnRatesLookup);
  }
  NormalizeLookupSpawnRates(harvestableSpawnRatesLookup);
  NormalizeLookupSpawnRates(rallyHarvestableSpawnRatesLookup);
}

void WorldRulesIndexer::BuildNPCSpawnRatesLookup(const WorldRules& worldRules) {
  for (const auto& [key, row] : worldRules.WorldNPCSpawnRates) AddSpawnRates(row, npcSpawnRatesLookup);
  NormalizeLookupSpawnRates(npcSpawnRatesLookup);
}

void WorldRulesIndexer::BuildHarvestableItemLookup(const WorldRules& worldRules) {
  const auto add = [this](const RedeemerObject& reward) {
    // Rewards of other types are not items and are left out.
    if (reward.type == "inv") worldHarvestableItemIds.insert(reward.data);
  };
  for (const auto& [key, harvestable] : worldRules.WorldHarvestables) {
    for (const auto& [faction, data] : harvestable.factionData) {
      // The main reward is mandatory for each listed faction, while bonusRewards may be empty.
      if (!data.reward) throw RulesException(fmt::format("WorldHarvestables: {} has no reward for {}", key, faction));
      add(*data.reward);
      std::ranges::for_each(data.bonusRewards, add);
    }
  }
}

void WorldRulesIndexer::BuildNPCItemLookup(const WorldRules& worldRules, const BalanceDataFacade& balance) {
  if (!balance.IsReady())
    throw std::runtime_error("BalanceDataFacade needs to be initialized before WorldRulesIndexer");
  // A set, because the same commander can appear in several biomes of one tier.
  std::set<std::pair<std::string_view, std::int32_t>> spawning;  // commanders, and the tiers where they appear
  for (const auto& [key, elements] : npcSpawnRatesLookup) {
    for (const WeightedElement& element : elements) spawning.emplace(element.id, key.tier);
  }
  for (const auto& [key, npc] : worldRules.WorldNPCs) {
    // Only the lowest tier of the opponent is compared: with a tierMin of 3, its commander must
    // spawn in tier 3 of some biome for its loot to count.
    if (!spawning.contains({npc.commanderId, npc.tierMin})) continue;
    const auto* items = balance.lootProfileLookup.Find(npc.lootProfileId);
    if (items) worldNPCItemIds.insert(items->begin(), items->end());
  }
}

void WorldRulesIndexer::BuildTopperLookup(const WorldRules& worldRules) {
  for (const auto& [key, topper] : worldRules.WorldToppers) {
    // The key of the row is the number of the hex type and becomes the index in topperLookup.
    const auto hexType = engine::TextToInteger<std::size_t>(key);
    if (!hexType) throw RulesException(fmt::format("WorldToppers: \"{}\" is not a number", key));
    // A number out of range is logged and skipped, whereas a key that is no number stops the whole
    // build.
    if (*hexType >= static_cast<std::size_t>(WorldShared::eHexType::Count)) {
      WylCommon::WylLogger::GetLogger<WorldRulesIndexer>().Error("WorldToppers: unknown type of hex {0}", key);
      continue;
    }
    // Keys may come in any order, so the table grows but never shrinks. Key 5 in an empty table
    // gives six entries, the first five null. The table can end before the last hex type, so check
    // its size before indexing.
    topperLookup.resize(std::max(topperLookup.size(), *hexType + 1));
    topperLookup[*hexType] = &topper;
  }
}
