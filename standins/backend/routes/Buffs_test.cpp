/*
 * Checks the buffs that the client gets at login and the pushes that follow later changes. Each
 * test creates a player in a fresh backend and works inside one transaction, so it can call the
 * functions directly and read the account between the steps.
 */
#include "standins/backend/routes/Buffs.h"

#include <gmock/gmock.h>

#include <algorithm>

#include "client/rules/data/ConsumableConfigData.h"
#include "engine/core/Text.h"
#include "standins/backend/Backend.h"
#include "standins/backend/Routes.h"

namespace standins {
namespace {

using engine::Json;

TEST(PlayerBuffs, ComeFromBuildingsAndTheAccount) {
  Backend backend;
  backend.Transact([](Call& call) {
    call.player = call.players.Create("device", "d");
    Json buildings = call.player["account"]["bases"][0]["buildingData"];
    // One building brings both "bld_" buffs expected below. They come after the stored buff,
    // because AllBuffsOf reads the account's list first.
    buildings.Append(Json::Table({{"buildingConfigId", "tl_totem_01"}}));
    FindOrAddTable(call.player, "account.buffs")
        .Set("activeBuffs", Json::List({Json::Table({{"id", "max_build_queues"}})}));
    std::vector<std::string> ids;
    for (const Json& buff : BuffsLoginData(call)["activeBuffs"].Items()) ids.emplace_back(buff["id"].Text());
    EXPECT_THAT(ids, testing::ElementsAre("max_build_queues", "bld_buff_unlock", "bld_hc_buff_unlock"));
  });
}

TEST(PlayerBuffs, LastLongerWithASecondItem) {
  Backend backend;
  backend.Transact([](Call& call) {
    call.player = call.players.Create("device", "d");
    ConsumableConfigData item;
    item.id = "winged_boots";
    item.duration = 60;
    item.buffs.push_back({.type = "buff", .data = "haste", .quantity = 1});
    // Both rounds run in the same transaction: the first ends the buff after 60 seconds, the
    // second after 120. The size of 1 shows that the entry was extended rather than added again.
    for (const int minutes : {1, 2}) {
      GiveBuffs(call, item);
      const Json& active = call.player["account"]["buffs"]["activeBuffs"];
      ASSERT_EQ(active.Size(), 1u);
      EXPECT_EQ(active[0]["e"].Integer(), call.Now() + minutes * 60);
    }
    // Same buff and duration, but "site" instead of the item's id as the source, so it gets its
    // own entry and the first one keeps its end.
    GiveBuffs(call, item.buffs, 60, "site");
    const Json& active = call.player["account"]["buffs"]["activeBuffs"];
    ASSERT_EQ(active.Size(), 2u) << "a buff from another source must count at once";
    EXPECT_EQ(active[0]["e"].Integer(), call.Now() + 120);
  });
}

// The client gets the list of buffs only when it signs in, so later changes need a push.
TEST(PlayerBuffs, ClientLearnsWhenTheIslandsSpeedBuffBeginsAndEnds) {
  Backend backend({.town = "newcomer"});
  backend.Transact([](Call& call) {
    call.player = call.players.Create("device", "d");
    call.players.BeginSession(call.player);
    // Looks only at the first buff of a payload, which is enough because the speed buff is pushed
    // in a list of its own. Pushes add up over the test, so a count of 1 also rules out a repeated
    // push.
    const auto countPushes = [&](std::string_view message) {
      return std::ranges::count_if(call.players.Pushes(call.Uid()), [&](const Json& push) {
        return push["message"].Text() == message && push["payload"][0]["id"].Text() == "cmdr_speed_march";
      });
    };
    const auto hasSpeedBuff = [&] { return engine::ContainsText(BuffsLoginData(call).ToText(), "cmdr_speed_march"); };
    call.data = Json::Table({{"faction", "Tehlani"}, {"template", "NUE"}});
    Routes::Find("POST /player/switch_faction")->handler(call);
    EXPECT_TRUE(hasSpeedBuff());
    EXPECT_EQ(countPushes("add-buffs"), 1);
    Routes::Find("POST /world/migrateOffNUEIsland")->handler(call);
    EXPECT_FALSE(hasSpeedBuff());
    EXPECT_EQ(countPushes("remove-buffs"), 1);
  });
}

}  // namespace
}  // namespace standins
