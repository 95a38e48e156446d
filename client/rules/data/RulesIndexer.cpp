/*
 * Builds the maps that let the facade find rows by faction, type, level, item or rank without
 * searching the tables. The constructor fills them all once, and they mostly hold pointers to
 * rows, so the rules must outlive the index and their tables must not change afterwards. Buildings
 * take a longer path: BuildFactionCaches follows chains of upgrades and lets ItemSources record
 * what each row makes or harvests. Goods with equal keys and cyclic upgrades make the constructor
 * throw, while gaps in the data only leave entries out.
 */
#include "client/rules/data/RulesIndexer.h"

#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/Rules.h"
#include "client/rules/data/RulesException.h"
#include "client/rules/data/TutorialRows.h"
#include "client/rules/data/UnitRows.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRules.h"
#include "client/rules/Factions.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

namespace {

constexpr std::string_view kLevelMark = "_lv";  // separates a unit's id from the rank or level in a row's key

// Indexes the rows of a table by unit and by the number in their keys. Of duplicates, the first counts.
template <class Row>
void IndexByNumber(const Table<Row>& table, RulesIndexer::ByPair<const Row*>& index) {
  index.reserve(table.size());
  for (const auto& [key, row] : table) {
    const std::size_t mark = key.find(kLevelMark);
    if (mark == key.npos) continue;
    const std::string_view afterMark = std::string_view(key).substr(mark + kLevelMark.size());
    // The number ends at a second mark, so "tank_lv2_lv5" gives 2. Rows whose text after the mark
    // is no integer are left out.
    if (const auto number = engine::TextToInteger(afterMark.substr(0, afterMark.find(kLevelMark)))) {
      index.emplace(RulesIndexer::StringIntPair{row.unitId, *number}, &row);
    }
  }
}

// Indexes buildings by the items that they make or harvest.
class ItemSources {
 public:
  ItemSources(const Table<BuildingConfig>& buildings, RulesIndexer& index) : buildings_(buildings), index_(index) {
    chainOf_.reserve(buildings.size());
  }

  // Adds a building and all its upgrades.
  void AddChain(const BuildingConfig& first) {
    // The number tells a cycle from a shared upgrade. If bench_0 and old_0 both lead to bench_1,
    // chain 1 adds bench_0 and bench_1; chain 2 adds old_0, meets bench_1 with number 1 and stops.
    // If hut_0 leads to hut_1 and back, the walk meets hut_0 with its own number and throws.
    ++lastChain_;
    // An empty or unknown UpgradesTo finds no row and ends the chain.
    for (const BuildingConfig* row = &first; row; row = buildings_.Find(row->UpgradesTo)) {
      const auto [entry, isNew] = chainOf_.emplace(row, lastChain_);
      if (!isNew && entry->second == lastChain_) {
        throw RulesException(fmt::format("BuildingConfigs: the upgrades of {} form a cycle", first.id));
      }
      if (!isNew) return;  // already added with another chain
      AddToCache(*row);
    }
  }

  void AddSingle(const BuildingConfig& row) {
    // Chain numbers start at 1, so a row added with 0 is never mistaken for part of a cycle. A row
    // that some chain has already added is left alone.
    if (chainOf_.emplace(&row, 0).second) AddToCache(row);
  }

 private:
  // Must be called only once for each row.
  void AddToCache(const BuildingConfig& row) {
    const std::string_view buildingClass = row.BuildingClass;
    if (buildingClass != BuildingConfig::HARVESTER && buildingClass != BuildingConfig::CRAFTING) return;
    if (row.Craftables().empty()) return;
    // Only a warning: the row is still added, under the empty faction.
    if (row.Faction == "") engine::log::Warning("Error: null Faction for building config: {}", row.id);
    auto& cache = buildingClass == BuildingConfig::HARVESTER ? index_.harvestItemCache : index_.craftItemCache;
    auto& sourcesByItem = cache[row.Faction];
    for (const std::string& item : row.Craftables()) {
      RulesIndexer::Rows<BuildingConfig>& sources = sourcesByItem[item];
      // A row may list an item twice, as in "item_4|item_4". The items of one row are added
      // without another row in between, so comparing with the last source is enough to avoid the
      // duplicate.
      if (sources.empty() || sources.back() != &row) sources.push_back(&row);
    }
  }

  const Table<BuildingConfig>& buildings_;
  RulesIndexer& index_;
  std::unordered_map<const BuildingConfig*, int> chainOf_;  // number of the chain that added each row; 0: added alone
  int lastChain_ = 0;                                       // chains are numbered from 1
};

}  // namespace

// CreateUnitUnlockCostCache reads the ranks gathered by CreateStartingUnitRankCache and must stay
// after it. The other steps read only the tables.
RulesIndexer::RulesIndexer(const Rules& rules, const WorldRules& worldRules) {
  CreateDisplayableGoodsIndex(rules, worldRules);
  CreatePrevNUEStepLookup(rules);
  BuildFactionCaches(rules);
  CreateHarvesterCache(rules);
  CreateStartingUnitRankCache(rules);
  CreateUnitUnlockCostCache();
  CreateUnitRankCache(rules);
  CreateUnitTrainingCache(rules);
  CreateCommanderTalentConfigsCache(worldRules);
}

// Goods from several tables share one map, so their keys must differ across all of these tables,
// not just within one.
void RulesIndexer::CreateDisplayableGoodsIndex(const Rules& rules, const WorldRules& worldRules) {
  const auto add = [&](const std::string& key, const DisplayableGood& good) {
    if (!displayableGoods.emplace(key, &good).second) {
      throw engine::RecordError(fmt::format("ERROR DisplayableGoods duplicate key {} found!", key));
    }
  };
  const auto addAll = [&](const auto& table) {
    for (const auto& [key, row] : table) add(key, row);
  };
  addAll(worldRules.Items);
  addAll(rules.UnitConfigs);
  addAll(rules.DisplayableResources);
  addAll(worldRules.Commanders);
  addAll(worldRules.RedeemerCollection);
  for (const auto& [key, row] : worldRules.WorldHarvestables) {
    // The one overlap that is accepted: the item keeps the key and the harvestable is left out. A
    // harvestable that shares its key with a unit, for instance, still throws.
    if (worldRules.Items.Find(key)) {
      engine::log::Warning("WorldHarvestable {} is duped in Items config!", key);
    } else {
      add(key, row);
    }
  }
}

void RulesIndexer::CreatePrevNUEStepLookup(const Rules& rules) {
  for (const auto& [key, step] : rules.NUESteps) {
    // When several steps lead to the same one, the first in the table stays its predecessor.
    if (!step.nextStepId.empty()) prevNUEStepLookup.emplace(step.nextStepId, step.id);
  }
}

void RulesIndexer::BuildFactionCaches(const Rules& rules) {
  ItemSources sources(rules.BuildingConfigs, *this);
  for (const auto& [key, row] : rules.BuildingConfigs) {
    if (row.Level == 0) {
      // Without a positive BuildOption a row cannot be the first building of its type, but its
      // chain is still indexed below. Of several candidates for a faction and type, the first in
      // the table is kept.
      if (row.BuildOption > 0) firstBuildingCache[row.Faction].emplace(row.BuildingType, &row);
      sources.AddChain(row);
    } else if (row.Level == 1 && row.UpgradesTo.empty() && row.BuildingClass == BuildingConfig::HARVESTER) {
      // A harvester may begin at level 1 with no row of level 0 leading to it, so no chain would
      // reach it. If a chain does contain it, it is still added only once.
      sources.AddSingle(row);
    }
  }
}

void RulesIndexer::CreateHarvesterCache(const Rules& rules) {
  ByPair<const HarvesterConfig*> harvesters;
  for (const auto& [key, row] : rules.HarvesterConfig) {
    // Here the last row with a given type and level wins, unlike in the maps filled with emplace.
    for (const std::string& type : row.BuildingTypeList) harvesters[{type, row.Level}] = &row;
  }
  // Both factions get a map even if it stays empty. Buildings of any other faction find no map
  // below and are ignored.
  harvesterCache = {{Factions::Kovant, {}}, {Factions::Tehlani, {}}};
  for (const auto& [key, building] : rules.BuildingConfigs) {
    const auto found = harvesters.find({building.BuildingType, building.Level});
    if (found == harvesters.end()) continue;
    auto* harvestersOfFaction = engine::FindByKey(harvesterCache, building.Faction);
    // Several buildings can share a type and level, such as bench_0 and old_0; they lead to the
    // same harvester, so one entry is enough.
    if (harvestersOfFaction) harvestersOfFaction->emplace(*found);
  }
}

void RulesIndexer::CreateStartingUnitRankCache(const Rules& rules) {
  for (const auto& [unitId, unit] : rules.UnitConfigs) {
    // This creates the entry even for a unit without any ranks, which then also gets an entry for
    // its unlock cost.
    Rows<UnitRankConfig>& ranks = startUnitRankConfigsCache[unitId];
    for (int i = 1; i <= unit.StartsAtLevel(); ++i) {
      const UnitRankConfig* rank = rules.UnitRankConfigs.Find(fmt::format("{}{}{}", unitId, kLevelMark, i));
      // Ranks must follow one another from 1. A unit that starts at level 3 but has no row for
      // rank 2 keeps rank 1 alone.
      if (!rank) break;
      ranks.push_back(rank);
    }
  }
}

void RulesIndexer::CreateUnitUnlockCostCache() {
  for (const auto& [unitId, ranks] : startUnitRankConfigsCache) {
    std::vector<RedeemerObject> costs;
    for (const UnitRankConfig* rank : ranks) {
      costs.insert(costs.end(), rank->upgradeCosts.begin(), rank->upgradeCosts.end());
    }
    // Equal goods are merged: 5 shards for rank 1 and 10 for rank 2 become a single cost of 15,
    // while other goods stay separate.
    unitUnlockCostCache.emplace(unitId, RedeemerObject::Flatten(costs));
  }
}

void RulesIndexer::CreateUnitRankCache(const Rules& rules) {
  IndexByNumber(rules.UnitRankConfigs, unitRankConfigsCache);
}

void RulesIndexer::CreateUnitTrainingCache(const Rules& rules) {
  IndexByNumber(rules.UnitTrainingConfigs, unitTrainingConfigsCache);
}

void RulesIndexer::CreateCommanderTalentConfigsCache(const WorldRules& worldRules) {
  for (const auto& [key, talent] : worldRules.CommanderTalents) {
    // The pair comes from the fields of the row, not from its key as with ranks. Of two rows with
    // the same talent and rank, the first stays.
    commanderTalentConfigsCache.emplace(StringIntPair{talent.talentId, talent.rank}, &talent);
  }
}
