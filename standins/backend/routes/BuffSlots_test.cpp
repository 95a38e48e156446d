#include <gtest/gtest.h>

#include "client/core/data/JSON.h"
#include "standins/backend/Backend.h"
#include "standins/backend/Routes.h"

namespace standins {
namespace {

using engine::Json;

TEST(SlotsForItems, ArePaidForAndFilledOnce) {
  Backend backend;
  std::int64_t uid = 0;
  backend.Act([&](Call& call) {
    call.player = call.players.Create("device", "d");
    uid = Uid(call.player);
    Branch(call.player, "account.inventory").Set("hammer_song", 5);
    Json buildings = call.player["account"]["bases"][std::size_t{0}]["buildingData"];
    buildings.Append(Json::Table({{"buildingConfigId", "tl_totem_01"}}));
  });
  const auto isDone = [&](const std::string& name, const char* fields) {
    try {
      backend.Act([&](Call& call) {
        call.player = call.players.Find(uid);
        Json command = Hux::JSON::Parse(fields);
        command.Set("uid", uid);
        command.Set("tid", "t");
        call.data = Json::Table({{"cmd", command.ToText()}});
        Routes::Find("POST /world/zindleCommand/Player/" + name)->handler(call);
        if (!call.error.IsNull()) throw std::runtime_error("refused");
      });
      return true;
    } catch (const std::runtime_error&) {
      return false;
    }
  };
  const char* own = R"({"itemId": "hammer_song", "slot": 0})";
  const char* rented = R"({"itemId": "hammer_song", "slot": 0, "isHcSlot": true})";
  EXPECT_TRUE(isDone("ActivateBuffInSlot", own));
  EXPECT_FALSE(isDone("ActivateBuffInSlot", own)) << "it is in use";
  EXPECT_FALSE(isDone("ActivateBuffInSlot", R"({"itemId": "hammer_song", "slot": 1})")) << "the totem is too low";
  EXPECT_FALSE(isDone("ActivateBuffInSlot", rented));
  EXPECT_FALSE(isDone("BuyActiveBuffSlot", R"({"slot": 0, "cost": 1})"));
  EXPECT_TRUE(isDone("BuyActiveBuffSlot", R"({"slot": 0, "cost": 50})"));
  EXPECT_TRUE(isDone("ActivateBuffInSlot", rented));
  EXPECT_FALSE(isDone("BuyActiveBuffSlot", R"({"slot": 0, "cost": 100})"));
  EXPECT_EQ(backend.State(uid)["account"]["inventory"]["hammer_song"].Integer(), 3);

  backend.AddTime(3601);
  EXPECT_TRUE(isDone("ActivateBuffInSlot", own));
  EXPECT_TRUE(isDone("ActivateBuffInSlot", rented)) << "he has it for a day";
}

}  // namespace
}  // namespace standins
