#include "client/rules/data/RandomMC.h"
#include "standins/backend/routes/RoutesTest.h"

namespace standins {
namespace {

// A town with a trading post that is just being built.
struct TradingRoutesTest : RoutesTest {
  TradingRoutesTest() {
    backend.SetState(uid, "account.bases.0.buildingData.0.buildingConfigId", "tl_commons_02");
    backend.SetState(uid, "account.bases.0.buildingData.0.level", 2);
    const engine::Json post = backend.State(uid)["account"]["bases"][std::size_t{0}]["buildingData"][std::size_t{3}];
    EXPECT_EQ(post["buildingConfigId"].Text(), "tl_order_00");
    EXPECT_TRUE(RoutesTest::Do("Region/StartBuildingUpgrade", Here(R"("entityId": "e4")")));
    backend.AddTime(20);
    EXPECT_TRUE(RoutesTest::Do("Region/FinalizeBuildingUpgrade", Here(R"("entityId": "e4", "expectedCost": 0)")));
  }
  std::string Here(const std::string& fields) const { return fmt::format(R"("baseId": "b{}", {})", uid, fields); }
  bool Do(const char* name, const std::string& fields) {
    return RoutesTest::Do("TradingPost/" + std::string(name),
                          Here(R"("buildingConfigId": "tl_order_01", "caravanIndex": 0, )" + fields));
  }
  std::string Wish() { return Hux::Dot::String("orders.0.item", Boat()); }
  engine::Json Boat() {
    return Hux::Dot::Find("bases.0.tradingPostData.caravans.0", backend.State(uid)["account"]);
  }
};

TEST_F(TradingRoutesTest, ABoatIsFilledCalledBackAndSentAway) {
  EXPECT_EQ(Wish(), "base_wood");
  EXPECT_EQ(Has("bases.0.tradingPostData.RNG.seed"), static_cast<double>(RandomMC::GetSeed(uid)));
  const double wood = Has("inventory.base_wood"), coins = Has("inventory.sc");
  EXPECT_FALSE(Do("BuyOrder", R"("orderIndex": 1, "hcCost": 0)"));
  ASSERT_TRUE(Do("BuyOrder", R"("orderIndex": 0, "hcCost": 0)"));
  EXPECT_EQ(Has("inventory.base_wood"), wood - 40);
  EXPECT_GT(Has("inventory.sc"), coins);
  EXPECT_EQ(Wish(), "tl_resin") << "it is away, and comes back for that";

  backend.SetState(uid, "account.inventory.tl_resin", 1);
  EXPECT_FALSE(Do("BuyOrder", R"("orderIndex": 0, "hcCost": 0)")) << "what he lacks costs something";
  const double pearls = Has("res.hc.v");
  EXPECT_FALSE(Do("RushCaravan", R"("rushCost": 1)"));
  ASSERT_TRUE(Do("RushCaravan", R"("rushCost": 50)"));
  EXPECT_LT(Has("res.hc.v"), pearls);
  EXPECT_FALSE(Do("RushCaravan", R"("rushCost": 50)")) << "it is back";
  ASSERT_TRUE(Do("TrashCaravan", R"("x": 0)"));
  EXPECT_EQ(Wish(), "tl_tubers");
  EXPECT_FALSE(RoutesTest::Do("TradingPost/TrashCaravan", Here(R"("buildingConfigId": "tl_order_02", "caravanIndex": 0)")))
      << "none of that level stands there";
}

}  // namespace
}  // namespace standins
