/*
 * Checks the answers of the facade and the maps of its indexer against small tables written as
 * JSON. A test first fills the tables it needs, then calls InitFacade, which indexes them, and
 * then asks its questions; rows filled in later would be missing from the indexes. Many results
 * are compared by address with rows of the fixture's tables, because lookups return pointers to
 * those rows and not copies. Where a lookup falls back to another row instead of throwing, the
 * test also checks the logged errors.
 */
#include "client/rules/data/RulesFacade.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/LocalizerForTest.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/RegionRows.h"
#include "client/rules/data/RulesException.h"
#include "client/rules/data/TutorialRows.h"
#include "client/rules/data/UnitRows.h"
#include "client/rules/data/WorldMapRows.h"
#include "engine/core/Class.h"
#include "engine/core/CountAllocations.h"
#include "engine/core/LogForTest.h"

namespace {

using testing::ElementsAre;

// Replaces the whole table, so it must run before InitFacade: the indexes would otherwise point to
// rows that no longer exist.
template <class Row>
void Fill(Table<Row>& table, std::string_view json) {
  table = engine::ReadRecordText<Table<Row>>(json);
}

// Owns the tables as well as the facade. The facade is declared after the tables and so destroyed
// before them, which keeps its row pointers valid for its whole life.
struct RulesFacadeTest : testing::Test {
  // The balance facade must be initialised first, since the rules facade takes it as an input. The
  // returned reference is the member itself, so tests may use either.
  RulesFacade& InitFacade() {
    balance.Init(balanceData);
    facade.Init(rules, worldRules, balance);
    return facade;
  }
  std::vector<std::string> TakeErrors() { return log.Take(engine::log::Level::Error); }

  // Supplies the player's faction to lookups that take none. Unless a test changes it, the player
  // is Tehlani: GetHarvesterConfig finds the harvester of the bench but not that of the Kovant
  // mine.
  LocalizerForTest localizer;
  Rules rules;
  WorldRules worldRules;
  BalanceData balanceData;
  BalanceDataFacade balance;
  RulesFacade facade;
  engine::LogForTest log;
};

// A type of bench with two rows of level 0, which share their upgrades, and a mine that begins at level 1.
constexpr std::string_view kBuildings = R"({
  "bench_0": {"id": "bench_0", "BuildingType": "Bench", "BuildingClass": "crafting", "Faction": "Tehlani",
              "BuildOption": 1, "UpgradesTo": "bench_1"},
  "bench_1": {"id": "bench_1", "Level": 1, "BuildingType": "Bench", "BuildingClass": "crafting", "Faction": "Tehlani",
              "UnlockOptions": "plank", "UpgradesTo": "bench_2", "spriteName": "bench"},
  "bench_2": {"id": "bench_2", "Level": 2, "BuildingType": "Bench", "BuildingClass": "crafting", "Faction": "Tehlani",
              "UnlockOptions": "plank|beam"},
  "old_0":   {"id": "old_0", "BuildingType": "Bench", "BuildingClass": "crafting", "Faction": "Tehlani",
              "BuildOption": 1, "UpgradesTo": "bench_1"},
  "mine_1":  {"id": "mine_1", "Level": 1, "BuildingType": "Mine", "BuildingClass": "harvester", "Faction": "Kovant",
              "UnlockOptions": "ore"}})";

TEST_F(RulesFacadeTest, BuildingsAreFoundByTheirTypesLevelsAndItems) {
  Fill(rules.BuildingConfigs, kBuildings);
  // Row "a" covers level 2 of both types, but no mine has level 2, so it is indexed for bench_2
  // alone. Row "b" matches mine_1.
  Fill(rules.HarvesterConfig, R"({"a": {"Level": 2, "BuildingTypeList": ["Bench", "Mine"]},
                                  "b": {"Level": 1, "BuildingTypeList": ["Mine"]}})");
  const RulesFacade& facade = InitFacade();

  const auto row = [&](std::string_view id) { return facade.GetBuildingConfig(id, /*allowInvalid=*/false); };
  // The row of level 0 is left out, and the upgrades shared by bench_0 and old_0 are listed once.
  EXPECT_THAT(facade.GetBuildingConfigsForType("Bench"), ElementsAre("bench_1", "bench_2"));
  EXPECT_EQ(facade.GetIconPathFromBuildingType("Bench"), "Bundles/UITextures/bench");
  EXPECT_TRUE(facade.GetBuildingConfigsForType("Mine").empty());
  EXPECT_EQ(facade.GetFlavorNameFromBuildingType("Mine"), "");
  EXPECT_EQ(facade.GetMaxBuildingConfigForType("Bench"), row("bench_2"));
  // Both bench_0 and old_0 have level 0 and a BuildOption, and the one that comes first in the
  // table wins.
  EXPECT_EQ(facade.GetFirstBuilding("Bench", "Tehlani"), row("bench_0"));
  EXPECT_EQ(facade.GetFirstBuilding("Bench", "Kovant"), nullptr);
  // Two chains lead to bench_1 and bench_2, yet each is a source of planks only once.
  EXPECT_THAT(facade.GetItemCraftSources("plank", "Tehlani"), ElementsAre(row("bench_1"), row("bench_2")));
  EXPECT_THAT(facade.GetItemHarvestSources("ore", "Kovant"), ElementsAre(row("mine_1")));
  EXPECT_EQ(facade.GetBuildingConfigForType("Bench", 2, false), row("bench_2"));
  // The bench ends at level 2. With allowInvalid false, asking for a level without a row throws
  // instead of returning null.
  EXPECT_THROW(facade.GetBuildingConfigForType("Bench", 3, false), std::runtime_error);
  EXPECT_EQ(facade.GetBuildingConfigForClass("harvester", "Kovant", 1), row("mine_1"));
  EXPECT_EQ(facade.GetHarvesterConfig("Bench", 2), rules.HarvesterConfig.Find("a"));
  EXPECT_EQ(facade.GetHarvesterConfig("Mine", 1), nullptr);  // it belongs to the other faction
  // Without a faction the lookup cannot choose a map, and it throws where a mine of the other
  // faction merely gave null.
  localizer.faction = "";
  EXPECT_THROW(facade.GetHarvesterConfig("Bench", 2), std::runtime_error);

  // Looking up a string_view must not build a temporary string, because screens do this very
  // often.
  EXPECT_EQ(engine::CountAllocations([&] { row("bench_1"); }), 0);
  // An empty id means "no building" and gives null even with allowInvalid false; an unknown id
  // gives null only if that is allowed.
  EXPECT_EQ(facade.GetBuildingConfig("", false), nullptr);
  EXPECT_EQ(facade.GetBuildingConfig("none", true), nullptr);
  EXPECT_THROW(facade.GetBuildingConfig("none", false), std::runtime_error);
}

// The indexer accepts such a chain, since its walk simply ends where Find returns null. The error
// appears when the facade follows the upgrades of the type.
TEST_F(RulesFacadeTest, UpgradeToMissingRowThrowsWhenFollowed) {
  Fill(rules.BuildingConfigs, R"({"hut_0": {"id": "hut_0", "BuildingType": "Hut", "UpgradesTo": "hut_1"}})");
  EXPECT_THROW(InitFacade().GetBuildingConfigsForType("Hut"), std::runtime_error);
  EXPECT_THROW(facade.GetMaxBuildingConfigForType("Hut"), std::runtime_error);
}

TEST_F(RulesFacadeTest, CyclicUpgradesAreRefused) {
  // The walk goes from hut_0 to hut_1 and back to hut_0, which already carries the number of the
  // current chain, so indexing itself fails.
  Fill(rules.BuildingConfigs, R"({"hut_0": {"id": "hut_0", "UpgradesTo": "hut_1"},
                                  "hut_1": {"id": "hut_1", "Level": 1, "UpgradesTo": "hut_0"}})");
  EXPECT_THROW(InitFacade(), RulesException);
}

TEST_F(RulesFacadeTest, RanksAreIndexedByUnitAndNumber) {
  Fill(rules.UnitConfigs, R"({"scout": {"id": "scout", "faction": "Tehlani", "uiSorting": 1, "startsAtLevel": 2},
                              "giant": {"id": "giant", "faction": "Tehlani", "startsAtLevel": 3}})");
  // The keys cover the odd cases: "giant" has no number, giant_lv2 does not exist, and giant_lv3
  // names a different unit in its unitId.
  Fill(rules.UnitRankConfigs, R"({
    "scout_lv1": {"unitId": "scout", "upgradeCosts": [{"type": "inv", "data": "shard", "quantity": 5}]},
    "scout_lv2": {"unitId": "scout", "upgradeCosts": [{"type": "inv", "data": "shard", "quantity": 10},
                                                      {"type": "inv", "data": "sc", "quantity": 100}]},
    "scout_lv3": {"unitId": "scout"},
    "giant_lv1": {"unitId": "giant"},
    "giant_lv3": {"unitId": "scout_b"},
    "giant": {"unitId": "giant"}})");
  const RulesIndexer& index = *InitFacade().rulesIndexer;

  const auto rank = [&](std::string_view id) { return facade.GetUnitRankConfig(id); };
  // The scout starts at level 2, so scout_lv3 is not among its starting ranks.
  EXPECT_THAT(index.startUnitRankConfigsCache.at("scout"), ElementsAre(rank("scout_lv1"), rank("scout_lv2")));
  EXPECT_THAT(index.startUnitRankConfigsCache.at("giant"), ElementsAre(rank("giant_lv1")));  // ends at a missing rank
  const std::vector<RedeemerObject>& cost = index.unitUnlockCostCache.at("scout");
  // The shards of ranks 1 and 2 are added up, 5 + 10 = 15, while the other currency keeps its own
  // entry.
  EXPECT_EQ(RedeemerObject::ToRedeemerString(cost), "redeemer[inv:shard:15],redeemer[inv:sc:100]");
  // The unit comes from the unitId of the row and only the number from its key, so giant_lv3 is
  // found as rank 3 of scout_b.
  EXPECT_EQ(index.unitRankConfigsCache.at({"scout_b", 3}), rank("giant_lv3"));
  // Five of the six rows, because the key "giant" contains no "_lv".
  EXPECT_EQ(index.unitRankConfigsCache.size(), 5u);
  // The giant is Tehlani too, but it has no uiSorting and is not listed.
  EXPECT_THAT(facade.GetUnitIdsForFaction("Tehlani"), ElementsAre("scout"));
}

TEST_F(RulesFacadeTest, GoodsOfOtherFactionAreReplaced) {
  Fill(worldRules.Items, R"({"wood": {"id": "wood", "faction": "All"},
                             "tl_axe": {"id": "tl_axe", "faction": "Tehlani"},
                             "kv_axe": {"id": "kv_axe", "faction": "Kovant", "factionSwap": "tl_axe"},
                             "kv_gun": {"id": "kv_gun", "faction": "Kovant"}})");
  constexpr std::string_view kGivesWood =
      R"({"factionData": {"Tehlani": {"reward": {"data": "wood"}}, "Kovant": {"reward": {"data": "wood"}}}})";
  // The harvestable "wood" has the same key as an item, which the indexer accepts with a warning;
  // the item is the one that is shown. Doubled braces are literal ones for fmt.
  Fill(worldRules.WorldHarvestables, fmt::format(R"({{"wood": {0}, "tree": {0}}})", kGivesWood));
  InitFacade();

  const auto show = [&](std::string_view id) { return facade.GetDisplayableGoodById(id, ""); };
  EXPECT_EQ(show("wood"), worldRules.Items.Find("wood"));
  // The Tehlani player sees the item that factionSwap names in place of the Kovant one.
  EXPECT_EQ(show("kv_axe"), worldRules.Items.Find("tl_axe"));
  EXPECT_EQ(show("tree"), worldRules.WorldHarvestables.Find("tree"));
  EXPECT_THAT(TakeErrors(), testing::IsEmpty());
  // An item of the other faction without a swap ends in the same fallback as an unknown id. Only
  // the first of the two logs an error.
  EXPECT_EQ(show("kv_gun"), show("nobody knows it"));
  EXPECT_THAT(TakeErrors(), ElementsAre(testing::HasSubstr("No factionSwap data found for itemId= kv_gun uid= 0")));
}

// Items and units share one index of goods, so a key used in both tables would be ambiguous, and
// building the index throws.
TEST_F(RulesFacadeTest, DuplicateIdsOfGoodsAreRefused) {
  Fill(worldRules.Items, R"({"scout": {}})");
  Fill(rules.UnitConfigs, R"({"scout": {}})");
  EXPECT_THROW(InitFacade(), std::runtime_error);
}

TEST_F(RulesFacadeTest, BasesUseNearestLevelWithRow) {
  Fill(rules.CommonsToObjectLevelConfig, R"({"1": {"wmBasePrefabTehlani": "hut", "wmShieldScale": 1.5},
                                             "2": {"wmBasePrefabTehlani": "hall", "wmBasePrefabKovant": "fort"}})");
  const RulesFacade& facade = InitFacade();
  EXPECT_EQ(facade.GetWMBasePrefabKovant(2), "fort");
  EXPECT_EQ(facade.GetWMShieldScale(1), 1.5f);
  EXPECT_THAT(TakeErrors(), testing::IsEmpty());
  // Level 0 lies below the first row and uses level 1; level 9 lies above the last and uses level
  // 2. Each such fallback logs an error.
  EXPECT_EQ(facade.GetWMBasePrefabTehlani(0), "hut");
  EXPECT_EQ(facade.GetWMBasePrefabTehlani(9), "hall");
  // Level 9 falls back to level 2, which sets no shield scale, so the default of 1 is returned and
  // not the 1.5 of level 1.
  EXPECT_EQ(facade.GetWMShieldScale(9), 1);
  EXPECT_THAT(TakeErrors(), testing::SizeIs(3));
}

TEST_F(RulesFacadeTest, QuestsDependOnFaction) {
  Fill(rules.QuestsTehlani, R"({"q1": {"id": "tl"}})");
  Fill(rules.QuestsKovant, R"({"q1": {"id": "kv"}})");
  Fill(rules.QuestGivers, R"({"elderBase": {"faction": "Tehlani"}, "WorldScout": {"faction": "Tehlani"},
                              "elder": {"faction": "Tehlani"}, "bossBase": {"faction": "Kovant"}})");
  Fill(rules.NUESteps,
       R"({"a": {"id": "a", "nextStepId": "c"}, "b": {"id": "b", "nextStepId": "c"}, "c": {"id": "c"}})");
  const RulesFacade& facade = InitFacade();
  EXPECT_EQ(facade.GetQuestsConfig("q1", "Kovant")->id, "kv");
  // With an empty faction the Tehlani quests are used.
  EXPECT_EQ(facade.GetQuestsConfig("q1", "")->id, "tl");
  // Three of the givers are Tehlani but two are returned, so the result is not simply the rows of
  // that faction.
  EXPECT_EQ(facade.GetQuestGivers("Tehlani").size(), 2u);
  // Steps "a" and "b" both lead to "c", and the first one in the table is kept as its predecessor.
  EXPECT_EQ(facade.rulesIndexer->prevNUEStepLookup.at("c"), "a");
}

}  // namespace
