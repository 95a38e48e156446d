#pragma once

#include <compare>
#include <cstdint>
#include <map>
#include <string_view>
#include <unordered_set>
#include <vector>

class BalanceDataFacade;
struct WorldRules;
struct WorldTopperConfig;

struct WeightedElement {
  std::string_view id;
  float weight = 0;
};

struct BiomeAndTier {
  std::string_view biome;
  std::int32_t tier = 0;  // from 1
  auto operator<=>(const BiomeAndTier&) const = default;
};

struct HarvestableFactionAndTier {
  std::string_view harvestable, faction;
  std::int32_t tier = 0;
  auto operator<=>(const HarvestableFactionAndTier&) const = default;
};

// Indexes of the world rules, for lookups by anything but a row's id. Their strings point into the rows.
class WorldRulesIndexer {
 public:
  // Throws if rows contradict each other or the balance data are missing.
  WorldRulesIndexer(const WorldRules& worldRules, const BalanceDataFacade& balance);

  using SpawnRates = std::map<BiomeAndTier, std::vector<WeightedElement>>;  // the weights in each list add up to 1
  SpawnRates rallyHarvestableSpawnRatesLookup;
  SpawnRates harvestableSpawnRatesLookup;                        // for harvestables that need no rally
  SpawnRates npcSpawnRatesLookup;                                // for opponents; lists the ids of their commanders
  std::vector<std::string_view> worldHarvestableTypes;           // types for both factions
  std::unordered_set<std::string_view> worldHarvestableItemIds;  // items that harvestables give
  std::unordered_set<std::string_view> worldNPCItemIds;          // items that opponents on the map may give
  std::vector<const WorldTopperConfig*> topperLookup;            // by type of hex; null: nothing stands there

  // Returns the harvestables of this biome and tier that need no rally, or null.
  const std::vector<WeightedElement>* GetWeightedHarvestables(std::string_view biome, std::int32_t tier) const;
  // Returns the harvestables of this biome and tier that need a rally, or null.
  const std::vector<WeightedElement>* GetWeightedRallyHarvestables(std::string_view biome, std::int32_t tier) const;
  const std::vector<WeightedElement>* GetWeightedNPCs(std::string_view biome, std::int32_t tier) const;  // or null

 private:
  void CreateWorldHarvestableTypesIndex(const WorldRules& worldRules);
  void BuildHarvestableSpawnRatesLookup(const WorldRules& worldRules);
  void BuildNPCSpawnRatesLookup(const WorldRules& worldRules);
  void BuildHarvestableItemLookup(const WorldRules& worldRules);
  void BuildNPCItemLookup(const WorldRules& worldRules, const BalanceDataFacade& balance);
  void BuildTopperLookup(const WorldRules& worldRules);
};
