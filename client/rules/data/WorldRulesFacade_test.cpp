/*
 * Tests the facade's lookups, and the index that Init builds, on small tables written as JSON. A
 * test fills tables of the fixture with Read and then calls Facade, which indexes what they hold
 * at that moment. The facade points to the fixture's tables, so lookups that read a table directly
 * notice later changes, while the index does not. The last tests check that contradictory rows and
 * missing balance data are refused.
 */
#include "client/rules/data/WorldRulesFacade.h"

#include <gmock/gmock.h>

#include "client/rules/data/AllianceRows.h"
#include "client/rules/data/BalanceData.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/RulesException.h"
#include "client/rules/data/UnlocksConfig.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRulesIndexer.h"
#include "engine/core/Class.h"

using engine::ReadRecordText;
using testing::HasSubstr;
using testing::ThrowsMessage;
using testing::UnorderedElementsAre;

namespace {

class WorldRulesLookUpsTest : public testing::Test {
 protected:
  // The index needs an initialized balance facade, even if a test has no balance data of its own.
  WorldRulesLookUpsTest() { balance.Init(balanceData); }
  template <class Row>
  static void Read(Table<Row>& table, std::string_view json) {
    // Replaces the whole table, so rows of an earlier Read are gone and pointers to them no longer
    // hold.
    table = ReadRecordText<Table<Row>>(json);
  }
  // Returns a facade for the current content of the tables.
  WorldRulesFacade Facade() {
    // The returned facade still refers to `rules`, which lives as long as the fixture.
    WorldRulesFacade facade;
    facade.Init(rules, balance);
    return facade;
  }

  WorldRules rules;
  BalanceData balanceData;
  BalanceDataFacade balance;
};

}  // namespace

TEST_F(WorldRulesLookUpsTest, FindItemsById) {
  Read(rules.Items, R"({"b": {"type": "Shard"}, "a": {}})");
  const WorldRulesFacade facade = Facade();
  EXPECT_EQ(facade.GetItemConfig("b"), &rules.Items.At("b"));
  EXPECT_EQ(facade.GetItemConfig("c"), nullptr);
  EXPECT_EQ(facade.GetItemConfig(""), nullptr);
  EXPECT_EQ(facade.GetItemType("b"), Item::ItemType::Shard);
  EXPECT_EQ(facade.GetItemType("c"), Item::ItemType::None);
  // The list keeps the order of the text, "b" before "a", instead of sorting by id.
  EXPECT_THAT(facade.GetAllItemConfigs(), testing::ElementsAre(&rules.Items.At("b"), &rules.Items.At("a")));
}

TEST_F(WorldRulesLookUpsTest, FindCommanderStatsByClassAndRarity) {
  Read(rules.Commanders, R"({"hero": {"classId": "scout", "rarity": 2}})");
  // Row 1 has the wrong rarity. Rows 2 and 3 both match, and the earlier one supplies the 2.5
  // expected below.
  Read(rules.CommanderLevels, R"({
    "1": {"classId": "scout", "rarity": 1, "level": 3, "stats": {"supplies": 1}},
    "2": {"classId": "scout", "rarity": 2, "level": 3, "stats": {"supplies": 2.5}},
    "3": {"classId": "scout", "rarity": 2, "level": 3, "stats": {"supplies": 9}}})");
  const WorldRulesFacade facade = Facade();
  EXPECT_EQ(facade.GetCommanderStat("hero", 3, "supplies"), 2.5f);
  // The next three lines cover a missing stat, a missing level and an unknown commander, which all
  // give 0.
  EXPECT_EQ(facade.GetCommanderStat("hero", 3, "moveSpeed"), 0);
  EXPECT_EQ(facade.GetCommanderStat("hero", 4, "supplies"), 0);
  EXPECT_EQ(facade.GetCommanderStat("nobody", 3, "supplies"), 0);
  EXPECT_THAT([&] { facade.GetStartingArmyWithCommanderId("hero"); },
              ThrowsMessage<std::runtime_error>("No starting army found with commanderId=hero"));
}

TEST_F(WorldRulesLookUpsTest, SortAllianceLevelsByNumber) {
  // Listed from high to low, so neither the file's order nor the order of the text gives the right
  // result.
  Read(rules.AllianceConfig, R"({
    "10": {"id": "10", "allianceXP": 900, "rallySize": 8},
    "2": {"id": "2", "allianceXP": 300, "rallySize": 4},
    "1": {"id": "1", "allianceXP": 100, "rallySize": 2}})");
  const WorldRulesFacade facade = Facade();
  // Reaching a threshold moves on to the next level: 100 XP completes level 1 and gives level 2.
  // At 900 and above nothing is left to complete, and level 10 stays.
  for (const auto& [xp, level] :
       {std::pair(0, "1"), {99, "1"}, {100, "2"}, {300, "10"}, {899, "10"}, {900, "10"}, {5000, "10"}}) {
    EXPECT_EQ(facade.GetAllianceConfigForXP(xp)->id, level) << xp;
  }
  EXPECT_EQ(facade.GetAllianceConfigForLevel(2)->id, "2");
  // There is no level 3, so the row with the most XP is returned.
  EXPECT_EQ(facade.GetAllianceConfigForLevel(3)->id, "10");
  EXPECT_EQ(facade.GetMaxRallySize(), 8);
  // The existing facade sees the emptied table, since it reads the levels anew on each call.
  rules.AllianceConfig.clear();
  EXPECT_THROW(facade.GetMaxRallySize(), std::runtime_error);
}

TEST_F(WorldRulesLookUpsTest, GiveTheLevelsOfSacredSites) {
  Read(rules.SacredSiteLevelupConfig, R"({"0": {"totalXP": 0}, "1": {"totalXP": 100}, "2": {"totalXP": 250}})");
  const WorldRulesFacade facade = Facade();
  // Level 7 is past the last row and gets the 250 XP of level 2.
  for (const auto& [level, xp] : {std::pair(0, 0), {1, 100}, {7, 250}}) {
    EXPECT_EQ(facade.GetSacredSiteRallyXPForLevel(level), xp);
  }
  // Checks both sides of a threshold, 99 and 100, and XP far past the last one.
  for (const auto& [xp, level] : {std::pair(0, 0), {99, 0}, {100, 1}, {250, 2}, {10000, 2}}) {
    EXPECT_EQ(facade.GetControlPointLvForXP(xp), level) << xp;
  }
  EXPECT_THAT([&] { facade.GetSacredSiteRallyXPForLevel(-1); },
              ThrowsMessage<std::runtime_error>("level must be greater than 0. level=-1"));
  EXPECT_THAT([&] { facade.GetControlPointLvForXP(-1); },
              ThrowsMessage<std::runtime_error>("xp must be greater than 0. xp=-1"));
}

TEST_F(WorldRulesLookUpsTest, FindCommonsLevelThatUnlocksRallies) {
  const WorldRulesFacade facade = Facade();
  const auto level = [&](std::string_view types, std::string_view levels) {
    // Doubled braces are literal braces to fmt; the two single pairs take the lists. The facade
    // was made before this Read and still finds the row, because unlocks are looked up in the
    // table on each call.
    Read(rules.Unlocks, fmt::format(R"({{"harvestRallyTehlani":
      {{"RequiredBuildingType": {}, "RequiredBuildingLevel": {}}}}})",
                                    types, levels));
    return facade.GetUnlockLevelForRallyHarvest("Tehlani");
  };
  EXPECT_EQ(level(R"(["CommonsTehlani"])", "[5]"), 5);
  EXPECT_THAT([&] { level(R"(["CommonsTehlani", "x"])", "[5]"); },
              ThrowsMessage<std::runtime_error>("Unlocks config not properly setup for column id= RequiredBuildingType "
                                                "config id= harvestRallyTehlani"));
  EXPECT_THAT([&] { level(R"(["CommonsKovant"])", "[5]"); },
              ThrowsMessage<std::runtime_error>("Expecting CommonsTehlani as the only field for RequiredBuildingType "
                                                "configId= harvestRallyTehlani"));
  // The table holds only the row for harvest rallies, so At does not find the one for rallies
  // against opponents.
  EXPECT_THROW(facade.GetUnlockLevelForNPCRally(), std::out_of_range);
}

TEST_F(WorldRulesLookUpsTest, IndexWhereHarvestablesAndOpponentsAppear) {
  // The tree differs by faction, the grove is for rallies only, and the bush has rewards without
  // content.
  Read(rules.WorldHarvestables, R"({
    "tree": {"factionData": {
      "Tehlani": {"type": "Wood", "reward": {"type": "inv", "data": "wood"}, "bonusRewards": [{"type": "inv", "data": "sap"}]},
      "Kovant": {"type": "Timber", "reward": {"type": "res", "data": "xp"}}}},
    "grove": {"activity": "RallyOnly", "factionData": {
      "Tehlani": {"type": "Wood", "reward": {"type": "inv", "data": "wood"}},
      "Kovant": {"type": "Wood", "reward": {"type": "inv", "data": "wood"}}}},
    "bush": {"factionData": {"Tehlani": {"type": "Wood", "reward": {}}, "Kovant": {"type": "Wood", "reward": {}}}}})");
  Read(rules.WorldHarvestableSpawnRates, R"({
    "tree": {"id": "tree", "biomes": {"Plains": {"tierRates": [0.5, 0, 1.5]}}},
    "bush": {"id": "bush", "biomes": {"Plains": {"tierRates": [1.5]}, "River": {"tierRates": [-1]}}},
    "grove": {"id": "grove", "biomes": {"Plains": {"tierRates": [4]}}}})");
  const WorldRulesFacade facade = Facade();
  const WorldRulesIndexer& index = *facade.worldRulesIndexer;
  // "Wood" occurs in several rows but is listed once, in the order of first appearance.
  EXPECT_THAT(index.worldHarvestableTypes, testing::ElementsAre("Wood", "Timber"));
  // Rewards of type "inv" count, bonus ones included; the "res" reward "xp" is no item and is left
  // out.
  EXPECT_THAT(index.worldHarvestableItemIds, UnorderedElementsAre("wood", "sap"));

  const auto weights = [](const std::vector<WeightedElement>* elements) {
    std::string text;
    for (const auto& [id, weight] : *elements) text += fmt::format("{} {}, ", id, weight);
    return text;
  };
  // The rates 0.5 and 1.5 add up to 2, which gives 0.25 and 0.75. The grove's 4 is not part of
  // that sum.
  EXPECT_EQ(weights(index.GetWeightedHarvestables("Plains", 1)), "tree 0.25, bush 0.75, ");
  // In tier 2 the tree's rate is 0 and the other lists have ended, so there is no list at all, not
  // an empty one.
  EXPECT_EQ(index.GetWeightedHarvestables("Plains", 2), nullptr);
  // Only the tree has a third rate, so its 1.5 is scaled to 1.
  EXPECT_EQ(weights(index.GetWeightedHarvestables("Plains", 3)), "tree 1, ");
  // A negative rate is neither dropped like 0 nor scaled to 1.
  EXPECT_EQ(weights(index.GetWeightedHarvestables("River", 1)), "bush -1, ");
  EXPECT_EQ(weights(index.GetWeightedRallyHarvestables("Plains", 1)), "grove 1, ");
}

TEST_F(WorldRulesLookUpsTest, IndexLootOfOpponents) {
  balanceData.world_loot_profiles =
      std::make_shared<WorldLootProfiles::Info>(ReadRecordText<WorldLootProfiles::Info>(R"({"lootProfiles": {
        "poor": {"categories": {"c": {"g": [{"type": "inv", "data": "rag"}]}}},
        "rich": {"categories": {"c": {"g": [{"type": "inv", "data": "gem"}]}}}}})"));
  // The fixture has already initialized `balance` without loot profiles, so it starts afresh to
  // take in the new ones.
  balance = {};
  balance.Init(balanceData);
  // The raider appears in tiers 1 and 3 but not in tier 2. The key "1" plays no part; the id names
  // the commander.
  Read(rules.WorldNPCSpawnRates, R"({"1": {"id": "raider", "biomes": {"Plains": {"tierRates": [1, 0, 1]}}}})");
  Read(rules.WorldNPCs, R"({
    "a": {"commanderId": "raider", "tierMin": 2, "lootProfileId": "rich"},
    "b": {"commanderId": "raider", "tierMin": 3, "lootProfileId": "poor"},
    "c": {"commanderId": "raider", "tierMin": 1, "lootProfileId": "unknown"}})");
  // Row "a" starts at tier 2, where the rate is 0, so its "gem" is missing. Row "b" starts at tier
  // 3 and adds "rag", although its tierMax is left at 0. Row "c" names an unknown profile, which
  // adds nothing and does not throw.
  EXPECT_THAT(Facade().worldRulesIndexer->worldNPCItemIds, UnorderedElementsAre("rag"));
}

TEST_F(WorldRulesLookUpsTest, IndexToppersByHexType) {
  Read(rules.WorldToppers, R"({"3": {}, "7": {}, "2000000000": {}})");
  // Copies the list, because the index may end with the temporary facade. The pointers in it lead
  // to the fixture's rows and stay valid.
  const auto toppers = Facade().worldRulesIndexer->topperLookup;
  // The key is the index, so the highest accepted key, 7, makes 8 slots, with null where no row
  // exists. The key 2000000000 is left out and does not stretch the list.
  ASSERT_EQ(toppers.size(), 8u);
  EXPECT_EQ(toppers[3], &rules.WorldToppers.At("3"));
  EXPECT_EQ(toppers[4], nullptr);
  EXPECT_EQ(toppers[7], &rules.WorldToppers.At("7"));
}

TEST_F(WorldRulesLookUpsTest, RefuseRowsThatContradictEachOther) {
  // There are no harvestables yet, so the rate row's "tree" is unknown.
  Read(rules.WorldHarvestableSpawnRates, R"({"1": {"id": "tree"}})");
  EXPECT_THAT([&] { Facade(); }, ThrowsMessage<RulesException>(HasSubstr("names the unknown harvestable \"tree\"")));
  // Now the tree exists, which settles the first complaint, but it has data for one faction only.
  Read(rules.WorldHarvestables, R"({"tree": {"factionData": {"Tehlani": {"reward": {}}}}})");
  EXPECT_THAT([&] { Facade(); }, ThrowsMessage<RulesException>(HasSubstr("tree has no data for Kovant")));
}

TEST_F(WorldRulesLookUpsTest, RequireBalanceData) {
  // Undoes the initialization from the fixture's constructor.
  balance = {};
  EXPECT_THAT([&] { Facade(); },
              ThrowsMessage<std::runtime_error>("BalanceDataFacade needs to be initialized before WorldRulesIndexer"));
}
