/*
 * Follows one boat of a new trading post through its round: it takes an order, leaves, is called
 * back for pearls, and is in the harbor again. Around each step, commands that don't fit the
 * boat's current place or the price must be refused. The order of the steps matters, because each
 * one moves the boat.
 */
#include "standins/backend/routes/RoutesTest.h"

namespace standins {
namespace {

// The town has a trading post that was just built.
struct TradingRoutesTest : RoutesTest {
  // The post is built by the same commands that a client sends, so that finishing the upgrade also
  // adds its boats.
  TradingRoutesTest() {
    backend.SetState(uid, "account.bases.0.buildingData.0.buildingConfigId", "tl_commons_02");
    backend.SetState(uid, "account.bases.0.buildingData.0.level", 2);
    EXPECT_TRUE(RoutesTest::SendCommand("Region/StartBuildingUpgrade", CommandFields(R"("entityId": "e4")")));
    backend.AddTime(20);
    EXPECT_TRUE(RoutesTest::SendCommand("Region/FinalizeBuildingUpgrade",
                                        CommandFields(R"("entityId": "e4", "expectedCost": 0)")));
  }
  std::string CommandFields(const std::string& fields) const {
    return fmt::format(R"("baseId": "b{}", {})", uid, fields);
  }
  // `fields` must not be empty, since it follows a comma in the command's text.
  bool SendBoatCommand(const char* name, const std::string& fields) {
    return RoutesTest::SendCommand("TradingPost/" + std::string(name),
                                   CommandFields(R"("buildingConfigId": "tl_order_01", "caravanIndex": 0, )" + fields));
  }
};

TEST_F(TradingRoutesTest, TradesTakePlaceOnceAtTheRightPrice) {
  EXPECT_FALSE(SendBoatCommand("BuyOrder", R"("orderIndex": 1, "hcCost": 0)")) << "the boat must have only one order";
  // 39 wood are not enough for the order, and the rest costs 1 pearl. An offer of 0 is therefore
  // too low, while one of 9 is accepted as an upper limit.
  backend.SetState(uid, "account.inventory.base_wood", 39);
  EXPECT_FALSE(SendBoatCommand("BuyOrder", R"("orderIndex": 0, "hcCost": 0)")) << "missing wood must cost pearls";
  const double pearls = AccountValue("res.hc.v");
  ASSERT_TRUE(SendBoatCommand("BuyOrder", R"("orderIndex": 0, "hcCost": 9)"));
  EXPECT_EQ(AccountValue("inventory.base_wood"), 0);
  EXPECT_EQ(AccountValue("res.hc.v"), pearls - 1) << "the order must cost 1 pearl, not the 9 offered";
  EXPECT_FALSE(SendBoatCommand("BuyOrder", R"("orderIndex": 0, "hcCost": 9)")) << "a boat at sea must take no orders";
  EXPECT_FALSE(SendBoatCommand("TrashCaravan", R"("orderIndex": 0)"));
  // The boat is away and could be hurried, but the price is above 1 pearl. The same command with
  // 50 succeeds below.
  EXPECT_FALSE(SendBoatCommand("RushCaravan", R"("rushCost": 1)"));
  // The town does have this building, so the refusal must come from the check for boats.
  EXPECT_FALSE(RoutesTest::SendCommand(
      "TradingPost/RushCaravan",
      CommandFields(R"("buildingConfigId": "tl_commons_02", "caravanIndex": 0, "rushCost": 50)")))
      << "the commons must not count as a trading post";
  ASSERT_TRUE(SendBoatCommand("RushCaravan", R"("rushCost": 50)"));
  EXPECT_FALSE(SendBoatCommand("RushCaravan", R"("rushCost": 50)")) << "a boat that is back must not be hurried";
  EXPECT_FALSE(RoutesTest::SendCommand("TradingPost/TrashCaravan",
                                       CommandFields(R"("buildingConfigId": "tl_order_02", "caravanIndex": 0)")))
      << "a trading post that the town lacks must be refused";
}

}  // namespace
}  // namespace standins
