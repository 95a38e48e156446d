/*
 * Checks the prices of LocalGameExchange against a small set of rules whose results can be worked
 * out by hand. The tests log a player in and compare prices for time, for items and for goods that
 * the player lacks. Buffs, earlier purchases and stock all move a price, so the tests vary them.
 */
#include "client/economy/rush/LocalGameExchange.h"

#include <gmock/gmock.h>

#include "client/core/runtime/Time.h"
#include "client/rules/data/BalanceSections.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/PlayerData.h"
#include "client/session/PlayerTest.h"

namespace {

using RushCost::RushCostType;
using Redeemers = LocalGameExchange::Redeemers;

constexpr std::int32_t kNoPrice = LocalGameExchange::kNoPrice;

struct LocalGameExchangeTest : PlayerTest {
  const DataForTest prices{
      {"Items.json", R"({"sc": {"id": "sc", "calculatedValue": 0.3}, "wood": {"id": "wood", "calculatedValue": 2},
                         "horn": {"id": "horn", "calculatedValue": 9}, "moon": {"id": "moon", "calculatedValue": 1e9}})"},
      {"rush_costs.json", R"({"FreeRushSecondsBuilding": 300, "CostCurves": {
                                "Building": [{"t": 60, "cost": 1}, {"t": 960, "cost": 4}],
                                "Gate": [{"t": 10, "cost": 1}, {"t": 20, "cost": 6}, {"t": 30, "cost": 2147483647}]}})"},
      {"escalating_costs.json", R"({"entries": {"horns": {"items": ["horn"], "costs": [5, 10, 20]}}})"}};
};

RedeemerObject Line(const char* id, std::int64_t quantity) { return {.type = "inv", .data = id, .quantity = quantity}; }

TEST_F(LocalGameExchangeTest, PriceOfTimeFollowsACurve) {
  loginData.Set("buffs_set",
                Hux::JSON::Parse(R"({"userBuffs": {"free_build_duration": {"valueType": "pct", "value": 50},
                                                                "free_gate_duration": {"valueType": "abs", "value": 3}}})"));
  loginData.Set("buffs", Hux::JSON::Parse(R"({"activeBuffs": [{"id": "free_build_duration"},
                                                              {"id": "free_gate_duration"}]})"));
  Login();
  // Buildings are free for 300 seconds plus 50 percent, so up to 450. At 510 the price lies
  // halfway between the points (60, 1) and (960, 4), and past the last point there is none. Gates
  // have no free seconds in these rules, so the buff's 3 are the limit, and 4 seconds already cost
  // as much as the first point at 10. Crafting has no curve, so even one second has no price.
  const struct {
    RushCostType type;
    std::int32_t seconds, price;
  } cases[] = {{RushCostType::Building, 450, 0},   {RushCostType::Building, 510, 2},  // 2.5, rounded to even
               {RushCostType::Building, 960, 4},   {RushCostType::Building, 961, kNoPrice},
               {RushCostType::Gate, 3, 0},         {RushCostType::Gate, 4, 1},
               {RushCostType::Gate, 15, 4},  // 3.5, rounded to even
               {RushCostType::Gate, 30, kNoPrice}, {RushCostType::Crafting, 1, kNoPrice},
               {RushCostType::Crafting, 0, 0}};
  for (const auto& [type, seconds, price] : cases) {
    EXPECT_EQ(LocalGameExchange::HCCostForSpeedup(seconds, type), price) << seconds;
  }
}

TEST_F(LocalGameExchangeTest, SomeItemsGetMoreExpensiveUntilTheNextDay) {
  Login();
  // 4 times 0.3 is 1.2, which is rounded up.
  EXPECT_EQ(LocalGameExchange::HCCostForItem("sc", 4), 2);
  // The first price in the list, 5, replaces 5 times 9.
  EXPECT_EQ(LocalGameExchange::HCCostForItem("horn", 5), 5);
  EscalatingCostData& bought = LocalPlayerUtils::PlayerData()->ecd["horns"];
  bought = {.ts = Hux::Time::NowMS(), .count = 1};
  EXPECT_EQ(LocalGameExchange::HCCostForItem("horn", 5), 10);
  // With more purchases than listed prices, the last price stays in force.
  bought.count = 9;
  EXPECT_EQ(LocalGameExchange::HCCostForItem("horn", 5), 20);
  // Moves the purchases back by 24 hours, so they no longer count.
  bought.ts -= 86'400'000;
  EXPECT_EQ(LocalGameExchange::HCCostForItem("horn", 5), 5);
  EXPECT_THROW(LocalGameExchange::HCCostForItem("nothing", 1), std::exception);
}

TEST_F(LocalGameExchangeTest, MissingGoodsArePaidInPremiumCurrency) {
  Login();  // with 50 of "wood"
  const Redeemers spends = {Line("wood", 30), Line("horn", 1), Line("wood", 30)};
  EXPECT_THAT(LocalGameExchange::CreateDeficitSpends(spends), testing::ElementsAre(Line("wood", 10), Line("horn", 1)));
  // 10 missing wood at 2 each make 20, and the horn adds its first price of 5.
  RedeemerObject premium = Line("hc", 25);
  premium.type = "res";
  EXPECT_THAT(LocalGameExchange::CreateAffordableSpendsWithHCDeficit(spends),
              testing::ElementsAre(Line("wood", 50), premium));
  // The two entries for "moon" add up to a price of 5e9, which does not fit into 32 bits and must
  // give kNoPrice instead of wrapping around.
  EXPECT_EQ(LocalGameExchange::HCCostForDeficit({Line("moon", 2), Line("wood", 60), Line("moon", 3)}), kNoPrice);
  EXPECT_EQ(LocalGameExchange::HCCostForDeficit({Line("wood", 50)}), 0);
}

}  // namespace
