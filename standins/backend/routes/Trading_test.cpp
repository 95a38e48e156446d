#include "standins/backend/routes/RoutesTest.h"

namespace standins {
namespace {

// A town with a trading post that is just being built.
struct TradingRoutesTest : RoutesTest {
  TradingRoutesTest() {
    backend.SetState(uid, "account.bases.0.buildingData.0.buildingConfigId", "tl_commons_02");
    backend.SetState(uid, "account.bases.0.buildingData.0.level", 2);
    EXPECT_TRUE(RoutesTest::Do("Region/StartBuildingUpgrade", Here(R"("entityId": "e4")")));
    backend.AddTime(20);
    EXPECT_TRUE(RoutesTest::Do("Region/FinalizeBuildingUpgrade", Here(R"("entityId": "e4", "expectedCost": 0)")));
  }
  std::string Here(const std::string& fields) const { return fmt::format(R"("baseId": "b{}", {})", uid, fields); }
  bool Do(const char* name, const std::string& fields) {
    return RoutesTest::Do("TradingPost/" + std::string(name),
                          Here(R"("buildingConfigId": "tl_order_01", "caravanIndex": 0, )" + fields));
  }
};

TEST_F(TradingRoutesTest, NobodyHasMoreThanHisDue) {
  EXPECT_FALSE(Do("BuyOrder", R"("orderIndex": 1, "hcCost": 0)")) << "the boat asks for one thing";
  backend.SetState(uid, "account.inventory.base_wood", 39);
  EXPECT_FALSE(Do("BuyOrder", R"("orderIndex": 0, "hcCost": 0)")) << "what he lacks costs something";
  const double pearls = Has("res.hc.v");
  ASSERT_TRUE(Do("BuyOrder", R"("orderIndex": 0, "hcCost": 9)"));
  EXPECT_EQ(Has("inventory.base_wood"), 0);
  EXPECT_EQ(Has("res.hc.v"), pearls - 1) << "it costs no more than it does";
  EXPECT_FALSE(Do("BuyOrder", R"("orderIndex": 0, "hcCost": 9)")) << "it is at sea";
  EXPECT_FALSE(Do("TrashCaravan", R"("orderIndex": 0)"));
  EXPECT_FALSE(Do("RushCaravan", R"("rushCost": 1)"));
  EXPECT_FALSE(RoutesTest::Do("TradingPost/RushCaravan",
                              Here(R"("buildingConfigId": "tl_commons_02", "caravanIndex": 0, "rushCost": 50)")))
      << "that is no harbour";
  ASSERT_TRUE(Do("RushCaravan", R"("rushCost": 50)"));
  EXPECT_FALSE(Do("RushCaravan", R"("rushCost": 50)")) << "it is back";
  EXPECT_FALSE(
      RoutesTest::Do("TradingPost/TrashCaravan", Here(R"("buildingConfigId": "tl_order_02", "caravanIndex": 0)")))
      << "none of that level stands there";
}

}  // namespace
}  // namespace standins
