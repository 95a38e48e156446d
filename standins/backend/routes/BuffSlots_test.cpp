/*
 * Takes one player through filling and renting slots with a single kind of item. The steps build
 * on each other: a refusal depends on what was filled or rented before it, and the stock at the
 * end shows which commands were charged. Their order must therefore stay as it is.
 */
#include "standins/backend/routes/RoutesTest.h"

namespace standins {
namespace {

using engine::Json;

struct SlotsForItemsTest : RoutesTest {};

TEST_F(SlotsForItemsTest, ArePaidForAndFilledOnce) {
  backend.Transact([&](Call& call) {
    call.player = call.players.Find(uid);
    FindOrAddTable(call.player, "account.inventory").Set("hammer_song", 5);
    Json buildings = call.player["account"]["bases"][0]["buildingData"];
    buildings.Append(Json::Table({{"buildingConfigId", "tl_totem_01"}}));
  });
  const char* ownSlot = R"("itemId": "hammer_song", "slot": 0)";
  const char* rentedSlot = R"("itemId": "hammer_song", "slot": 0, "isHcSlot": true)";
  EXPECT_TRUE(SendCommand("Player/ActivateBuffInSlot", ownSlot));
  EXPECT_FALSE(SendCommand("Player/ActivateBuffInSlot", ownSlot)) << "a slot in use must not be filled again";
  EXPECT_FALSE(SendCommand("Player/ActivateBuffInSlot", R"("itemId": "hammer_song", "slot": 1)"))
      << "slot 1 must stay locked";
  // The rented slot cannot be filled before it is bought, and the next line offers too low a price
  // for it.
  EXPECT_FALSE(SendCommand("Player/ActivateBuffInSlot", rentedSlot));
  EXPECT_FALSE(SendCommand("Player/BuyActiveBuffSlot", R"("slot": 0, "cost": 1)"));
  EXPECT_TRUE(SendCommand("Player/BuyActiveBuffSlot", R"("slot": 0, "cost": 50)"));
  EXPECT_TRUE(SendCommand("Player/ActivateBuffInSlot", rentedSlot));
  EXPECT_FALSE(SendCommand("Player/BuyActiveBuffSlot", R"("slot": 0, "cost": 100)"));
  // Two activations succeeded, so 5 - 2 = 3 items remain and the refused ones cost nothing.
  EXPECT_EQ(backend.State(uid)["account"]["inventory"]["hammer_song"].Integer(), 3);

  std::size_t runningCount = 0;
  const Json account = backend.State(uid)["account"];
  for (const Json& buff : account["buffs"]["activeBuffs"].Items()) {
    if (buff["id"].Text() != "quick_hammers") continue;
    ++runningCount;
    EXPECT_LE(buff["e"].Integer(), backend.Now() + 3600);
  }
  EXPECT_EQ(runningCount, 2u) << "the same item must count in both slots";

  // One second past the hour, both buffs have run out and their slots can be filled again.
  backend.AddTime(3601);
  EXPECT_TRUE(SendCommand("Player/ActivateBuffInSlot", ownSlot));
  EXPECT_TRUE(SendCommand("Player/ActivateBuffInSlot", rentedSlot)) << "a rented slot must last for a day";
}

}  // namespace
}  // namespace standins
