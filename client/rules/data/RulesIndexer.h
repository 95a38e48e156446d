#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "client/rules/data/RedeemerObject.h"

struct BuildingConfig;
struct CommanderTalentConfig;
struct DisplayableGood;
struct HarvesterConfig;
struct Rules;
struct UnitConfig;
struct UnitRankConfig;
struct UnitTrainingConfig;
struct WorldRules;

// Indexes for frequent lookups in the rules. They point to keys and rows of the rules, which must outlive them.
class RulesIndexer {
 public:
  struct StringIntPair {
    std::string_view str;
    int num = 0;
    bool operator==(const StringIntPair&) const = default;
  };
  struct PairHash {
    std::size_t operator()(const StringIntPair& pair) const {  // not noexcept: this makes the maps cache the hashes
      const auto number = static_cast<std::uint32_t>(pair.num);
      if (pair.str.empty()) return number;
      return static_cast<std::uint32_t>(std::hash<std::string_view>()(pair.str)) * 397 ^ number;
    }
  };
  template <class Value>
  using ByText = std::unordered_map<std::string_view, Value>;
  template <class Value>
  using ByPair = std::unordered_map<StringIntPair, Value, PairHash>;
  template <class Row>
  using Rows = std::vector<const Row*>;

  // Throws if two goods have the same id, or if a building's upgrades form a cycle.
  RulesIndexer(const Rules& rules, const WorldRules& worldRules);

  ByText<const DisplayableGood*> displayableGoods;
  ByText<std::string_view> prevNUEStepLookup;                        // by step: a step that leads to it
  ByText<ByText<const BuildingConfig*>> firstBuildingCache;          // by faction and type: what the build menu offers
  ByText<ByText<Rows<BuildingConfig>>> craftItemCache;               // by faction and item: the buildings that make it
  ByText<ByText<Rows<BuildingConfig>>> harvestItemCache;             // by faction and item: its harvesters
  ByText<ByPair<const HarvesterConfig*>> harvesterCache;             // by faction, building type and level
  ByText<Rows<UnitRankConfig>> startUnitRankConfigsCache;            // by unit: the ranks that come with its unlock
  ByText<std::vector<RedeemerObject>> unitUnlockCostCache;           // by unit: cost of ranks that come with its unlock
  ByPair<const UnitRankConfig*> unitRankConfigsCache;                // by unit and rank
  ByPair<const UnitTrainingConfig*> unitTrainingConfigsCache;        // by unit and level of training
  ByPair<const CommanderTalentConfig*> commanderTalentConfigsCache;  // by talent and rank

 private:
  void CreateDisplayableGoodsIndex(const Rules& rules, const WorldRules& worldRules);
  void CreatePrevNUEStepLookup(const Rules& rules);
  void BuildFactionCaches(const Rules& rules);
  void CreateHarvesterCache(const Rules& rules);
  void CreateStartingUnitRankCache(const Rules& rules);
  void CreateUnitUnlockCostCache();
  void CreateUnitRankCache(const Rules& rules);
  void CreateUnitTrainingCache(const Rules& rules);
  void CreateCommanderTalentConfigsCache(const WorldRules& worldRules);
};
