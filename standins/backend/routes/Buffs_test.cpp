#include "standins/backend/routes/Buffs.h"

#include <gmock/gmock.h>

#include "standins/backend/Backend.h"

namespace standins {
namespace {

using engine::Json;

TEST(PlayerBuffs, ComeFromHisBuildingsAndHisAccount) {
  Backend backend;
  backend.Act([](Call& call) {
    call.player = call.players.Create("device", "d");
    Json buildings = call.player["account"]["bases"][std::size_t{0}]["buildingData"];
    buildings.Append(Json::Table({{"buildingConfigId", "tl_totem_01"}}));
    Branch(call.player, "account.buffs").Set("activeBuffs", Json::List({Json::Table({{"id", "max_build_queues"}})}));
    std::vector<std::string> ids;
    for (const Json& buff : BuffsOf(call)["activeBuffs"].Items()) ids.emplace_back(buff["id"].Text());
    EXPECT_THAT(ids, testing::ElementsAre("max_build_queues", "bld_buff_unlock", "bld_hc_buff_unlock"));
  });
}

}  // namespace
}  // namespace standins
