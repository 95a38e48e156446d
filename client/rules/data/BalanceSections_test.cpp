/*
 * Checks lookups and calculations on balance data by parsing small JSON records with
 * ReadRecordText, so that steps which follow the parsing, such as the sorting of bookmark
 * categories, are tested too. Most tests query the parsed section directly. The last one hands
 * whole BalanceData objects to the same BalanceDataFacade twice, because Init has to replace what
 * it derived from the previous data.
 */
#include "client/rules/data/BalanceSections.h"

#include <gtest/gtest.h>

#include <stdexcept>

#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "engine/core/Class.h"

using engine::ReadRecordText;

// Between two entries the weights are interpolated, not the multipliers: 100 weighs 100 * 1 and
// 200 weighs 200 * 2, so 150 weighs 250, halfway between, and not 150 * 1.5 = 225. Below the first
// entry its multiplier applies, as in 40 * 1.5 = 60. An amount above the last entry, or an empty
// list, gives the amount itself.
TEST(BalanceSections, InterpolatesWeightOfStolenAmount) {
  const auto weigh = [](const char* multipliers, std::int64_t amount) {
    LootSteal::StealableCategory category;
    category.multipliers = ReadRecordText<std::vector<LootSteal::WeightMultiplier>>(multipliers);
    return category.GetInterpolatedLootSteal(amount);
  };
  const char* two = R"([{"lootSteal": 100, "multiplier": 1}, {"lootSteal": 200, "multiplier": 2}])";
  const char* twice = R"([{"lootSteal": 100, "multiplier": 1}, {"lootSteal": 100, "multiplier": 2}])";
  const struct {
    const char* multipliers;
    std::int64_t amount, weight;
  } cases[] = {
      {two, 150, 250}, {two, 100, 100},   {two, 200, 400},
      {two, 50, 50},   {two, 250, 250},   {two, -5, -5},
      {"[]", 70, 70},  {twice, 100, 100}, {R"([{"lootSteal": 100, "multiplier": 1.5}])", 40, 60},
  };
  for (const auto& [multipliers, amount, weight] : cases) {
    EXPECT_EQ(weigh(multipliers, amount), weight) << multipliers << " with the amount " << amount;
  }
}

// An entry matches when all its tags are among the given ones, in any order. One without tags
// matches everything, so it has to come last.
TEST(BalanceSections, HealthRefundIsFirstEntryThatMatchesTags) {
  const auto healing = ReadRecordText<CommanderHealing::Info>(R"({"CombatHealthBack": [
      {"Id": "both", "CombatTags": ["A", "B"]}, {"Id": "one", "CombatTags": ["A"]}, {"Id": "any"}]})");
  EXPECT_EQ(healing.GetMatchingHealthBackData({"A"})->Id, "one");
  EXPECT_EQ(healing.GetMatchingHealthBackData({"B", "A"})->Id, "both");
  EXPECT_EQ(healing.GetMatchingHealthBackData({})->Id, "any");
  EXPECT_EQ(healing.GetHealthBackData("one"), &healing.CombatHealthBack[1]);
  EXPECT_EQ(healing.GetHealthBackData("none"), nullptr);
}

TEST(BalanceSections, SeedSelectsMapOfBiome) {
  const auto biomes = ReadRecordText<Biomes::Info>(R"({"BiomeMapping": {"Jungle": ["a", "b", "c"], "Void": []}})");
  EXPECT_EQ(biomes.GetMap("Jungle", 7), "b");
  // Seed 7 gives index 7 % 3 = 1, but -1 % 3 is -1 in C++, so a negative seed must be brought into
  // range.
  EXPECT_NO_THROW(biomes.GetMap("Jungle", -1));
  EXPECT_THROW(biomes.GetMap("Void", 0), std::runtime_error);
  // EXPECT_THROW does not compare messages, hence the explicit catch.
  try {
    biomes.GetMap("Sea", 0);
    FAIL();
  } catch (const std::runtime_error& error) {
    EXPECT_STREQ(error.what(), "GetMap error: biome=Sea not found");
  }
}

TEST(BalanceSections, BookmarkCategoriesAreSortedAndFoundById) {
  const auto config = ReadRecordText<ClientConfig::BookmarkConfig>(R"({
      "Personal": {"Categories": [{"Id": 1, "SortPriority": 3}, {"Id": 2, "SortPriority": 1}]},
      "Alliance": {"Categories": [{"Id": 5, "Icon": "alliance"}]},
      "AvE": {"Categories": [{"Id": 5, "Icon": "ave"}]}})");
  EXPECT_EQ(config.Personal.Categories[0].Id, 2);
  // Id 5 is in two sets here, and Alliance is searched before AvE.
  EXPECT_EQ(config.GetById(5)->Icon, "alliance");
  EXPECT_EQ(config.GetById(9), nullptr);
}

TEST(BalanceDataFacade, KnowsWhichItemsALootProfileCanGive) {
  BalanceData first;
  first.world_loot_profiles =
      std::make_shared<WorldLootProfiles::Info>(ReadRecordText<WorldLootProfiles::Info>(R"({"lootProfiles": {
          "camp": {"categories": {"common": {"a": [{"type": "inv", "data": "rope"}, {"type": "res", "data": "wood"}],
                                             "b": [{"type": "inv", "data": "nail"}, {"type": "inv", "data": "rope"}]}}},
          "resources": {"categories": {"common": {"a": [{"type": "res", "data": "wood"}]}}}}})"));
  BalanceDataFacade facade;
  EXPECT_FALSE(facade.IsReady());
  facade.Init(first);
  // Only "inv" entries count, and "rope" appears once although both groups give it.
  EXPECT_EQ(*facade.lootProfileLookup.Find("camp"), (std::set<std::string>{"nail", "rope"}));
  // A profile without such entries is still found, with an empty set.
  EXPECT_TRUE(facade.lootProfileLookup.Find("resources")->empty());

  const BalanceData second;  // without loot profiles
  facade.Init(second);
  EXPECT_TRUE(facade.IsReady());
  EXPECT_TRUE(facade.lootProfileLookup.empty());
  EXPECT_THROW(facade.global_values(), std::runtime_error);
}
