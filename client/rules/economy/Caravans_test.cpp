/*
 * Checks the boats' orders, payments and return times against a small set of rules with exact
 * expected numbers. The fixture loads the rules, gives the trader a level 2 hall and lets the
 * first boat come to the level 1 pier; each test then passes its post through the functions under
 * test. These return a changed copy, so `post` stays as it was unless a test assigns to it or
 * calls AddBoats. The expected orders and seeds depend on the exact number of random draws, so a
 * change to the drawing shows up here even if the new orders would be valid.
 */
#include "client/rules/economy/Caravans.h"

#include <gmock/gmock.h>

#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/DataForTest.h"
#include "client/rules/economy/TraderForTest.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

// Boats can order logs and gems, up to 10 pieces each. The first boat wants 4 logs; further orders are random.
struct CaravansTest : testing::Test {
  // Several rows are there to be passed over. The starting row `other` comes first but is for
  // another building type, and `late` has the highest weight but needs level 3, while the hall has
  // level 2. `nut` equals `gem` except that it lacks minSHLevelToTrade, and `rust` lacks it too.
  const DataForTest data{
      {"Items.json", R"({
        "log": {"id": "log", "type": 1, "rarity": 1, "faction": "Tehlani", "calculatedValue": 0.5, "attributes": ["wood"],
                "minSHLevelToTrade": 1},
        "gem": {"id": "gem", "type": 1, "rarity": 1, "faction": "All", "calculatedValue": 2, "attributes": ["stone"],
                "minSHLevelToTrade": 2},
        "nut": {"id": "nut", "type": 1, "rarity": 1, "faction": "All", "calculatedValue": 2, "attributes": ["stone"]},
        "rust": {"id": "rust", "type": 1, "rarity": 1, "faction": "Kovant", "calculatedValue": 2, "attributes": ["stone"]}
      })"},
      {"StorageConfig.json", R"({"RawMaterial": {"id": "RawMaterial", "byRarity": [{"max": 0}, {"max": 100}]}})"},
      {"BuildingConfigs.json", R"({
        "hall_02": {"id": "hall_02", "Level": 2, "BuildingType": "Hall", "BuildingClass": "commons"},
        "pier_01": {"id": "pier_01", "Level": 1, "BuildingType": "Pier", "BuildingClass": "order"},
        "pier_02": {"id": "pier_02", "Level": 2, "BuildingType": "Pier", "BuildingClass": "order"}
      })"},
      {"TradingPostBuildingConfig.json", R"({"pier_01": {"id": "pier_01", "unlocks": ["heron"]},
                                             "pier_02": {"id": "pier_02", "unlocks": ["heron", "eel"]}})"},
      {"TradingPostCaravansUnlocks.json", R"({"heron": {"id": "heron", "boatId": "heron", "gacha": "shells"},
                                              "eel": {"id": "eel", "boatId": "eel"}})"},
      {"StartingTradingPostCaravans.json", R"({
        "other": {"id": "other", "buildingType": "TechOrder", "cooldown": "1>1", "items": ["gem:1"]},
        "first": {"id": "first", "buildingType": "Pier", "cooldown": "30>30", "items": ["log:4"]}})"},
      {"TradingPostCaravansDifficulty.json", R"({
        "late": {"id": "late", "boatId": "heron", "strongholdLevel": "3>9", "cooldown": "1>1", "weight": 9, "orders": ["big"]},
        "heron": {"id": "heron", "boatId": "heron", "strongholdLevel": "1-2", "cooldown": "60>60", "weight": 1,
                  "orders": ["small", "small", "small"]},
        "eel": {"id": "eel", "boatId": "eel", "strongholdLevel": "1>9", "cooldown": "60>60", "weight": 1, "limit": "stone:0",
                "orders": ["small", "big"]}})"},
      {"TradingPostOrders.json",
       R"({"all": {"id": "all", "strongholdLevel": "1>9", "values": {"small": "1>4", "big": "50>60"}}})"},
      {"TradeDifficultyFallbacks.json", R"({"s": {"id": "s", "difficulty": "small", "item": "log", "count": 1},
                                            "b": {"id": "b", "difficulty": "big", "item": "gem", "count": 30}})"},
      {"escalating_costs.json", "{}"},
      {"rush_costs.json", R"({"CostCurves": {"BoatTech": [{"t": 0, "cost": 0}, {"t": 100, "cost": 100}]}})"},
      {"global_values.json", R"({
        "TradingPostAttributes": {"Pier": ["wood", "stone"]}, "TradingPostMaxOrdersWithSameItem": 1,
        "TradingPostInventoryCapPercent": {"Pier": [{"SHLevel": 1, "Caps": {"wood": 0.1, "stone": 0.1}}]},
        "TradingPostAdditionalRewards": {"Pier": ["sc"]}, "TradingPostHCToSCMultiplier": 1.5,
        "TradingPostHCToXPMultiplier": 3, "TradingPostTrashedCaravanCooldown": 500})"}};

  static constexpr std::int64_t kUid = 7, kNow = 1'000'500;  // in milliseconds
  TraderForTest trader;
  Caravans::Post post;

  // The harbor refers to the fixture's trader instead of copying it, so it must not outlive the
  // fixture.
  Caravans::Harbor At(const char* building) const {
    return {*RulesFacade::Instance().GetBuildingConfig(building, /*allowInvalid=*/false), trader, kNow};
  }
  void SetUp() override {
    // The hall must stand before the boats are added, because its level decides which rows and
    // goods apply.
    trader.buildings = {{RulesFacade::Instance().GetBuildingConfig("hall_02", /*allowInvalid=*/false), 0, -1}};
    Caravans::AddBoats(post, kUid, At("pier_01"));
  }
  static std::vector<std::string> DescribeOrders(const TradingPostCaravanData& boat) {
    std::vector<std::string> descriptions;
    for (const auto& order : boat.orders) descriptions.push_back(fmt::format("{} {}", order.quantity, order.item));
    return descriptions;
  }
};

// Client and server only stay in sync if both draw equally often.
TEST_F(CaravansTest, SeedDeterminesOrders) {
  // Stops the test if the boat is missing, since the next lines index into the list.
  ASSERT_EQ(post->caravans.size(), 1u);
  EXPECT_THAT(DescribeOrders(post->caravans[0]), ElementsAre("4 log"));
  // The starting row's cooldown of 30 does not delay the first orders; otherwise this would be
  // about 1030.
  EXPECT_EQ(post->caravans[0].availableTS, 1001);
  EXPECT_EQ(post->RNG.seed, RandomMC::GetSeed(kUid)) << "the first boat must not draw from the seed";

  Caravans::AddBoats(post, kUid, At("pier_02"));
  ASSERT_EQ(post->caravans.size(), 2u);
  // 8 logs at 0.5 are worth 4, the upper end of "small". For "big", even 10 gems at 2 only make
  // 20, so row `b` steps in with its 30 gems, which may exceed the 10 pieces.
  EXPECT_THAT(DescribeOrders(post->caravans[1]), ElementsAre("8 log", "30 gem"))
      << "must fall back, because no good is worth 50";
  EXPECT_EQ(post->RNG.seed, RandomMC::GetSeed(kUid, 4)) << "4 draws: the row, the sizes and each of 2 orders";

  // Exactly the 4 logs of the only order, so the boat is complete and leaves, and the returned
  // post already holds its next orders.
  trader.goods = {{"log", 4}};
  const auto trade = Caravans::Deliver(post, 0, 0, At("pier_02"));
  // 8 logs and 2 gems are each worth 4. As only one order per good is allowed, both goods are then
  // used up and the third order falls back to row `s`, 1 log.
  EXPECT_THAT(DescribeOrders(trade->post.caravans[0]), UnorderedElementsAre("8 log", "2 gem", "1 log"));
  // Times of boats are in seconds: 1,000,500 ms count as second 1000, plus the cooldown of 60.
  EXPECT_EQ(trade->post.caravans[0].availableTS, 1060);
  EXPECT_EQ(trade->post.RNG.seed, RandomMC::GetSeed(kUid, 10)) << "6 more draws: row, sizes, 3 orders and the time";

  const TradingPostData other = Caravans::SendAway(trade->post, 0, At("pier_02"));
  // Second 1000 plus the 500 of TradingPostTrashedCaravanCooldown, instead of the row's cooldown.
  EXPECT_EQ(other.caravans[0].availableTS, 1500);
  // 5 draws after the 10 before, one fewer than for a delivery, because the cooldown is a fixed
  // number here and not a range to draw from.
  EXPECT_EQ(other.RNG.seed, RandomMC::GetSeed(kUid, 15));
}

TEST_F(CaravansTest, DeliveriesArePaid) {
  // With 1 of 4 logs in stock, 3 are missing. They are worth 3 * 0.5 = 1.5, which is charged as 2
  // hc, one more than the trader has.
  trader.goods = {{"log", 1}, {"hc", 1}};
  EXPECT_THROW(Caravans::Deliver(post, 0, 0, At("pier_01")), std::runtime_error)
      << "must fail, because the 3 missing logs cost 2 hc";
  // The next three calls name an order, a boat and a post that do not exist. They must throw; an
  // empty result is kept for orders that are already delivered.
  EXPECT_THROW(Caravans::Deliver(post, 0, 1, At("pier_01")), std::runtime_error);
  EXPECT_THROW(Caravans::Deliver(post, 1, 0, At("pier_01")), std::runtime_error);
  EXPECT_THROW(Caravans::Deliver({}, 0, 0, At("pier_01")), std::runtime_error);

  trader.goods["hc"] = 2;
  const auto trade = Caravans::Deliver(post, 0, 0, At("pier_01"));
  // The log in stock is spent first, and hc covers only the rest.
  EXPECT_EQ(RedeemerObject::ToRedeemerString(trade->spends), "redeemer[inv:log:1],redeemer[res:hc:2]");
  // The 4 logs are worth 2 hc, which gives 2 * 3 = 6 xp. The complete boat adds its gacha chest
  // and 2 * 1.5 = 3 sc.
  EXPECT_EQ(RedeemerObject::ToRedeemerString(trade->redeems),
            "redeemer[res:xp:6],redeemer[gs:shells:1],redeemer[inv:sc:3]");
  EXPECT_TRUE(trade->isComplete);
  // Marked by hand, because `trade->post` has new orders already and `post` still has the open
  // one.
  post->caravans[0].orders[0].complete = 1;
  EXPECT_EQ(Caravans::Deliver(post, 0, 0, At("pier_01")), std::nullopt) << "an order must not be delivered twice";
}

TEST_F(CaravansTest, BoatCanBeCalledBackForAPrice) {
  // 100 seconds after second 1000. The cost curve asks 100 hc for 100 seconds, so 99 hc must not
  // be enough.
  post->caravans[0].availableTS = 1100;
  trader.goods = {{"hc", 99}};
  EXPECT_THROW(Caravans::RushReturn(post, 0, At("pier_01")), std::runtime_error);
  trader.goods = {{"hc", 100}};
  const auto trade = Caravans::RushReturn(post, 0, At("pier_01"));
  EXPECT_EQ(trade->price, 100);
  EXPECT_FALSE(Caravans::IsAway(trade->post.caravans[0], kNow));
  EXPECT_EQ(Caravans::RushReturn(trade->post, 0, At("pier_01")), std::nullopt);
  // Starts from the unchanged `post`: half of the 100 seconds left is 50, hence 1050.
  EXPECT_EQ(Caravans::HalveTimeLeft(post, 0, At("pier_01")).caravans[0].availableTS, 1050);
}

}  // namespace
