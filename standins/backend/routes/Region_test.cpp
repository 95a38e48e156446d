#include <gtest/gtest.h>

#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "client/rules/data/GameData.h"
#include "standins/backend/Backend.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/World.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

struct RegionRoutesTest : testing::Test {
  RegionRoutesTest() {
    backend.Act([&](Call& call) { uid = Uid(call.players.Create("device", "d")); });
  }
  // Whether the command had its effect.
  bool Do(const char* name, const std::string& fields) {
    bool isDone = false;
    try {
      backend.Act([&](Call& call) {
        call.player = call.players.Find(uid);
        Json command = Hux::JSON::Parse("{" + fields + "}");
        for (const auto& [field, value] : {std::pair<const char*, Json>("uid", uid), {"tid", "t"}, {"nowMS", 5000}}) {
          command.Set(field, value);
        }
        command.Set("baseId", "b" + std::to_string(uid));
        call.data = Json::Table({{"cmd", command.ToText()}});
        Routes::Find("POST /world/zindleCommand/Region/" + std::string(name))->handler(call);
        if (!call.error.IsNull()) throw std::runtime_error("refused");
        isDone = call.result.Has("t");
      });
    } catch (const std::runtime_error&) {
    }
    return isDone;
  }
  Json Account(const char* path) { return Dot::Find(path, backend.State(uid)["account"]); }

  Backend backend;
  std::int64_t uid = 0;
};

TEST_F(RegionRoutesTest, ATownGrowsAndIsPaidFor) {
  const std::int64_t wood = Account("inventory.base_wood").Integer();
  const char* commons = R"("entityId": "e1")";
  ASSERT_TRUE(Do("StartBuildingUpgrade", commons));
  EXPECT_EQ(Account("inventory.base_wood").Integer(), wood - 40);
  EXPECT_EQ(Account("bases.0.buildingData.0.ts").Integer(), 45'000);
  EXPECT_FALSE(Do("StartBuildingUpgrade", commons)) << "tapped twice";
  EXPECT_FALSE(Do("FinalizeBuildingUpgrade", R"("entityId": "e1", "expectedCost": 100000)"));
  EXPECT_FALSE(Do("FinalizeBuildingUpgrade", R"("entityId": "e1", "expectedCost": -5)"));
  ASSERT_TRUE(Do("FinalizeBuildingUpgrade", R"("entityId": "e1", "expectedCost": 3)"));
  EXPECT_EQ(Account("bases.0.buildingData.0.buildingConfigId").Text(), "tl_commons_02");
  EXPECT_EQ(Account("res.hc.v").Integer(), 497);
  EXPECT_EQ(Account("inventory.base_wood").Integer(), wood - 40);
}

TEST_F(RegionRoutesTest, BuffsShortenAnUpgrade) {
  backend.Act([&](Call& call) {
    Branch(call.players.Find(uid), "account.buffs")
        .Set("activeBuffs", Hux::JSON::Parse(R"([{"id": "quick_hammers", "c": 5}])"));
  });
  ASSERT_TRUE(Do("StartBuildingUpgrade", R"("entityId": "e1")"));
  EXPECT_EQ(Account("bases.0.buildingData.0.ts").Integer(), 25'000);
}

TEST_F(RegionRoutesTest, BuildingsStandWhereTheyFit) {
  const auto hut = [](const char* type, int x, int y) {
    return fmt::format(R"("entityId": "e9", "buildingConfigId": "{}", "pos": {{"px": {}, "py": {}}})", type, x, y);
  };
  EXPECT_FALSE(Do("AddNewBuilding", hut("tl_lodge_00", 18, 18))) << "the commons is there";
  EXPECT_FALSE(Do("AddNewBuilding", hut("tl_gate_00", 30, 30))) << "there is one already";
  ASSERT_TRUE(Do("AddNewBuilding", hut("tl_lodge_00", 30, 30)));
  EXPECT_FALSE(Do("MoveBuilding", R"("entityId": "e9", "pos": {"px": 10, "py": 18})"));
  ASSERT_TRUE(Do("MoveBuilding", R"("entityId": "e9", "pos": {"px": 3, "py": 30})"));
  EXPECT_EQ(Account("bases.0.buildingData.3.pos.px").Integer(), 3);
}

TEST_F(RegionRoutesTest, GoodsAreCounted) {
  ASSERT_TRUE(Do("HarvestBuilding", R"("entityId": "e3", "harvestAmount": 12, "leftOver": 0.5)"));
  EXPECT_EQ(Account("inventory.base_wood").Integer(), 212);
  EXPECT_EQ(Account("bases.0.buildingData.2.harvestData.lastHarvestTime").Integer(), 5000);
  EXPECT_FALSE(Do("HarvestBuilding", R"("entityId": "e1", "harvestAmount": 12)"));
  ASSERT_TRUE(Do("StartBuildingUpgrade", R"("entityId": "e3")"));
  EXPECT_FALSE(Do("UseItemOnBuildingUpgrade", R"("entityId": "e3", "itemId": "hourglass_9h")"));
  ASSERT_TRUE(Do("UseItemOnBuildingUpgrade", R"("entityId": "e3", "itemId": "hourglass_5m", "needsBuy": true)"));
  EXPECT_EQ(Account("res.hc.v").Integer(), 495);
}

TEST_F(RegionRoutesTest, StaminaComesBack) {
  const auto spend = [&](std::int32_t quantity) {
    backend.Act([&](Call& call) {
      const GameData::Use rules(World::Of(call).Rules());
      call.player = call.players.Find(uid);
      EXPECT_TRUE(Pay(call, {{.type = "res", .data = "pve", .quantity = quantity, .context = {}, .source = {}}}));
    });
    return Account("res.pve.v").Integer();
  };
  EXPECT_EQ(spend(10), 90);
  backend.AddTime(400);  // one every three minutes
  EXPECT_EQ(spend(1), 91);
  backend.AddTime(150);
  EXPECT_EQ(spend(1), 91) << "half of the time had gone already";
  backend.AddTime(1e6);
  EXPECT_EQ(spend(1), 99);
}

}  // namespace
}  // namespace standins
