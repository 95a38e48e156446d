#include "standins/backend/routes/Buffs.h"

#include <gmock/gmock.h>

#include "client/rules/data/ConsumableConfigData.h"
#include "standins/backend/Backend.h"

namespace standins {
namespace {

using engine::Json;

TEST(PlayerBuffs, ComeFromBuildingsAndTheAccount) {
  Backend backend;
  backend.Act([](Call& call) {
    call.player = call.players.Create("device", "d");
    Json buildings = call.player["account"]["bases"][0]["buildingData"];
    buildings.Append(Json::Table({{"buildingConfigId", "tl_totem_01"}}));
    TableAt(call.player, "account.buffs").Set("activeBuffs", Json::List({Json::Table({{"id", "max_build_queues"}})}));
    std::vector<std::string> ids;
    for (const Json& buff : BuffsOf(call)["activeBuffs"].Items()) ids.emplace_back(buff["id"].Text());
    EXPECT_THAT(ids, testing::ElementsAre("max_build_queues", "bld_buff_unlock", "bld_hc_buff_unlock"));
  });
}

TEST(PlayerBuffs, LastLongerWithASecondItem) {
  Backend backend;
  backend.Act([](Call& call) {
    call.player = call.players.Create("device", "d");
    ConsumableConfigData item;
    item.duration = 60;
    item.buffs.push_back({.type = "buff", .data = "haste", .quantity = 1});
    for (const int minutes : {1, 2}) {
      GiveBuffs(call, item);
      const Json& active = call.player["account"]["buffs"]["activeBuffs"];
      ASSERT_EQ(active.Size(), 1u);
      EXPECT_EQ(active[0]["e"].Integer(), call.Now() + minutes * 60);
    }
  });
}

}  // namespace
}  // namespace standins
