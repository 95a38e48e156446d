/*
 * Tests the crafting commands from the outside: each test sends commands to a backend with one
 * kiln, moves its clock where needed, and reads the inventory, the queue or the pushes afterwards.
 * They check that goods come only from orders that were paid for and have had their time, and that
 * clients are told what was collected.
 */
#include "standins/backend/routes/RoutesTest.h"

namespace standins {
namespace {

// A kiln "e9" of level 2, which makes resin and cord.
struct CraftingRoutesTest : RoutesTest {
  CraftingRoutesTest() {
    // Index 2 must agree with the path in Queue, which reads the first queue of this building, the
    // one for resin.
    backend.SetState(uid, "account.bases.0.buildingData.2", Hux::JSON::Parse(R"({
        "entityId": "e9", "buildingConfigId": "tl_kiln_02", "level": 2,
        "craftList": [{"craftRecipeId": "tl_resin"}, {"craftRecipeId": "tl_cord"}]})"));
  }
  // `fields` goes straight after the last field, so it must start with a comma, as in `, "amount":
  // 3`.
  bool SendCraftingCommand(const char* name, const std::string& fields = {}) {
    return RoutesTest::SendCommand(
        "Crafting/" + std::string(name),
        fmt::format(R"("baseId": "b{}", "entityId": "e9", "craftId": "tl_resin"{})", uid, fields));
  }
  double Queue(const char* member) { return AccountValue("bases.0.buildingData.2.craftList.0." + std::string(member)); }
};

TEST_F(CraftingRoutesTest, AWorkshopGivesOnlyWhatItWasPaidFor) {
  const double wood = AccountValue("inventory.base_wood");
  const double resin = AccountValue("inventory.tl_resin");
  for (const int amount : {-2, 0, 99})
    EXPECT_FALSE(SendCraftingCommand("StartCraft", fmt::format(R"(, "amount": {})", amount)));
  ASSERT_TRUE(SendCraftingCommand("StartCraft", R"(, "amount": 3)"));
  EXPECT_LT(AccountValue("inventory.base_wood"), wood);
  EXPECT_FALSE(SendCraftingCommand("CollectCraft")) << "unfinished goods must not be collected";
  EXPECT_FALSE(SendCraftingCommand("RushCraft", R"(, "hcCost": 0)")) << "a rush must not be free";
  // Succeeds although nothing is ready, because this command skips unfinished queues; the next
  // line makes sure that it gave nothing.
  EXPECT_TRUE(SendCraftingCommand("CollectBuildingCrafts"));
  EXPECT_EQ(AccountValue("inventory.tl_resin"), resin);

  // The duration is in milliseconds and the clock moves in seconds. One more second puts the clock
  // past the end of the first piece, but not of the second.
  backend.AddTime(static_cast<double>(Queue("curDurationMS")) / 1000 + 1);
  ASSERT_TRUE(SendCraftingCommand("CollectCraft"));
  EXPECT_EQ(AccountValue("inventory.tl_resin"), resin + 1);
  EXPECT_EQ(Queue("numQueued"), 2);
  // Of the 3 ordered, 1 has been collected and 2 are queued. The rush delivers both, which makes 3
  // in total, and leaves nothing for a second rush.
  ASSERT_TRUE(SendCraftingCommand("RushCraft", R"(, "hcCost": 99)"));
  EXPECT_EQ(AccountValue("inventory.tl_resin"), resin + 3);
  EXPECT_EQ(Queue("craftReadyTimestamp"), 0);
  EXPECT_FALSE(SendCraftingCommand("RushCraft", R"(, "hcCost": 99)"));
}

TEST_F(CraftingRoutesTest, ClientsLearnWhatATapOnAWorkshopHasCollected) {
  backend.Transact([&](Call& call) { call.players.BeginSession(call.players.Find(uid)); });
  ASSERT_TRUE(SendCraftingCommand("StartCraft", R"(, "amount": 1)"));
  backend.AddTime(static_cast<double>(Queue("curDurationMS")) / 1000 + 1);
  // Sent without a "craftId", so the one in the message has to come from the queue itself.
  ASSERT_TRUE(RoutesTest::SendCommand("Crafting/CollectBuildingCrafts",
                                      fmt::format(R"("baseId": "b{}", "entityId": "e9")", uid)));
  const auto isExpected = [](const engine::Json& push) {
    return push["payload"]["craftId"].Text() == "tl_resin" && push["payload"]["numRedeemed"].Integer() == 1;
  };
  backend.Transact([&](Call& call) { EXPECT_TRUE(std::ranges::any_of(call.players.Pushes(uid), isExpected)); });
}

TEST_F(CraftingRoutesTest, OrdersCannotAllStartInThePast) {
  const std::int64_t now = backend.Now() * 1000;
  int collectedCount = 0;
  for (int i = 0; i < 4; ++i) {
    // Each round claims to have ordered 60 seconds ago and to collect 10 seconds from now, 70
    // seconds of work in no real time. Only one of the four rounds may get its piece.
    ASSERT_TRUE(SendCraftingCommand("StartCraft", fmt::format(R"(, "amount": 1, "nowMS": {})", now - 60'000)));
    collectedCount += SendCraftingCommand("CollectCraft", fmt::format(R"(, "nowMS": {})", now + 10'000));
  }
  EXPECT_EQ(collectedCount, 1) << "backdated orders must save time only once";
}

}  // namespace
}  // namespace standins
