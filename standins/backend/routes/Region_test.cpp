/*
 * Sends commands for the home base through the registered routes, then reads the saved account to
 * check what was paid, started, moved or refused. Some tests cover inventory purchases and
 * stamina, which use the same payments. Each test has its own backend and player from RoutesTest,
 * and moves the backend's clock instead of waiting. The steps within a test build on each other,
 * so their order matters: a refused request is often followed by the same one after its obstacle
 * is gone.
 */
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/RoutesTest.h"

namespace standins {
namespace {

// The town has a commons "e1", a gate "e2" and a harvester of wood "e3", whose basket is full.
struct RegionRoutesTest : RoutesTest {
  // Adds the id of the player's base to the command. The fields are the inner part of a JSON
  // object, without braces. The current time is filled in unless they contain "nowMS". Returns
  // false if the command is refused.
  bool SendRegionCommand(const char* name, const std::string& fields) {
    return RoutesTest::SendCommand("Region/" + std::string(name), fmt::format(R"("baseId": "b{}", {})", uid, fields));
  }
};

TEST_F(RegionRoutesTest, UpgradesArePaidForAndNeedAFreeBuilder) {
  const double wood = AccountValue("inventory.base_wood");
  const char* commons = R"("entityId": "e1")";
  ASSERT_TRUE(SendRegionCommand("StartBuildingUpgrade", commons));
  EXPECT_EQ(AccountValue("inventory.base_wood"), wood - 40);
  EXPECT_FALSE(SendRegionCommand("StartBuildingUpgrade", commons)) << "a second tap must not start the upgrade again";
  // The client's builder 5 does not have to match, because the backend picks the builder itself
  // and then sends the base to correct the client.
  const char* store = R"("entityId": "e9", "buildingConfigId": "tl_store_00", "pos": {"px": 30, "py": 30},
                         "builderIndex": 5)";
  EXPECT_FALSE(SendRegionCommand("AddNewBuilding", store)) << "the only builder must be busy";
  // The upgrade has just begun, so finishing it costs a pearl. A limit of 0 or below must not make
  // it free.
  EXPECT_FALSE(SendRegionCommand("FinalizeBuildingUpgrade", R"("entityId": "e1", "expectedCost": 0)"));
  EXPECT_FALSE(SendRegionCommand("FinalizeBuildingUpgrade", R"("entityId": "e1", "expectedCost": -5)"));
  // The limit of 3 is above the price, and only the price is charged: 500 - 1 + 20 = 519.
  ASSERT_TRUE(SendRegionCommand("FinalizeBuildingUpgrade", R"("entityId": "e1", "expectedCost": 3)"));
  EXPECT_EQ(AccountValue("bases.0.buildingData.0.level"), 2);
  EXPECT_EQ(AccountValue("res.hc.v"), 519) << "finishing must cost 1 of the 500 pearls, and the level must bring 20";
  EXPECT_EQ(AccountValue("inventory.base_wood"), wood - 40);
  EXPECT_FALSE(SendRegionCommand("StartBuildingUpgrade", commons)) << "the gate must limit the level of the commons";
  // The same command as before now succeeds, since finishing the commons has freed the builder.
  EXPECT_TRUE(SendRegionCommand("AddNewBuilding", store));
}

TEST_F(RegionRoutesTest, UpgradesStartAtTheTimeOfTheCommand) {
  const std::int64_t now = backend.Now() * 1000;
  const auto start = [&](std::int64_t when) {
    // Clears the previous upgrade first, or the command would be refused because the building is
    // still upgrading.
    backend.SetState(uid, "account.bases.0.buildingData.0.ts", 0);
    EXPECT_TRUE(SendRegionCommand("StartBuildingUpgrade", fmt::format(R"("entityId": "e1", "nowMS": {})", when)));
    return static_cast<std::int64_t>(AccountValue("bases.0.buildingData.0.ts"));
  };
  // The upgrade takes 40 seconds, so an end no earlier than 20 seconds ago means that the start
  // was moved back by at most 60 seconds.
  EXPECT_GE(start(now - 86'400'000), now - 20'000) << "a command must not be backdated by a day";
  // The start is 30 seconds ago and the upgrade takes 40, which leaves 10.
  EXPECT_EQ(start(now - 30'000), now + 10'000) << "a late request must count from when the command was given";
  EXPECT_EQ(start(now + 3'000), now + 43'000) << "a clock that is slightly ahead must be accepted";
  backend.SetState(uid, "account.buffs.activeBuffs", Hux::JSON::Parse(R"([{"id": "quick_hammers", "c": 5}])"));
  // With the buff the same upgrade takes 20 seconds instead of 40.
  EXPECT_EQ(start(now), now + 20'000);
}

TEST_F(RegionRoutesTest, BuildingsStandWhereTheyFit) {
  // Uses the same entity id for all attempts. That works because refused buildings are not saved,
  // so the id is still free for the one that succeeds.
  const auto hut = [](const char* type, int x, int y) {
    return fmt::format(R"("entityId": "e9", "buildingConfigId": "{}", "pos": {{"px": {}, "py": {}}})", type, x, y);
  };
  EXPECT_FALSE(SendRegionCommand("AddNewBuilding", hut("tl_store_00", 18, 18)))
      << "a store must not stand on the commons";
  EXPECT_FALSE(SendRegionCommand("AddNewBuilding", hut("tl_gate_00", 30, 30))) << "a second gate must be refused";
  EXPECT_FALSE(SendRegionCommand("AddNewBuilding", hut("tl_store_02", 30, 30)))
      << "a new building must begin at level 0";
  EXPECT_FALSE(SendRegionCommand("AddNewBuilding", hut("kovant_store_00", 30, 30)));
  ASSERT_TRUE(SendRegionCommand("AddNewBuilding", hut("tl_store_00", 30, 30)));
  EXPECT_FALSE(SendRegionCommand("MoveBuilding", R"("entityId": "e9", "pos": {"px": 10, "py": 18})"));
  // The store is still being built here, which must not prevent the move.
  ASSERT_TRUE(SendRegionCommand("MoveBuilding", R"("entityId": "e9", "pos": {"px": 3, "py": 30})"));
  // A new building is appended to the list, so the store is the last one, at index 4.
  EXPECT_EQ(AccountValue("bases.0.buildingData.4.pos.px"), 3);
}

TEST_F(RegionRoutesTest, HarvestIsLimitedToWhatHasGrown) {
  const auto harvest = [&](const char* entity, int amount) {
    return SendRegionCommand("HarvestBuilding",
                             fmt::format(R"("entityId": "{}", "harvestAmount": {})", entity, amount));
  };
  // The commons is no harvester, so there is nothing to collect from it.
  EXPECT_FALSE(harvest("e1", 12));
  EXPECT_FALSE(harvest("e3", 51)) << "a basket of 50 must not give 51";
  ASSERT_TRUE(harvest("e3", 50));
  EXPECT_FALSE(harvest("e3", 1)) << "an empty basket must give nothing";
  EXPECT_EQ(AccountValue("inventory.base_wood"), 250);
  backend.AddTime(70);  // one wood grows every 20 seconds
  // In 70 seconds 3.5 wood has grown, so 4 is too much, and taking 3 leaves 0.5.
  EXPECT_FALSE(harvest("e3", 4));
  ASSERT_TRUE(harvest("e3", 3));
  // The tolerance of 0.1 equals two seconds of growth.
  EXPECT_NEAR(AccountValue("bases.0.buildingData.2.harvestData.uncollected"), 0.5, 0.1);

  // An hour would be enough for 180 wood, but the basket stops at 50.
  backend.AddTime(3600);
  // Leaves room for 10 in stores that hold 2000, so 40 of the 50 must stay in the basket.
  backend.SetState(uid, "account.inventory.base_wood", 1990);
  ASSERT_TRUE(harvest("e3", 50)) << "a harvest must succeed even if only a part of it fits";
  EXPECT_EQ(AccountValue("inventory.base_wood"), 2000);
  EXPECT_EQ(AccountValue("bases.0.buildingData.2.harvestData.uncollected"), 40);
}

TEST_F(RegionRoutesTest, OnlyTheRightItemsSpeedUpBuilders) {
  const auto use = [&](const char* item) {
    // With "needsBuy", an item that the player lacks is paid for in pearls, so the test needs no
    // items in the inventory.
    return SendRegionCommand("UseItemOnBuildingUpgrade",
                             fmt::format(R"("entityId": "e1", "itemId": "{}", "needsBuy": true)", item));
  };
  EXPECT_FALSE(use("hourglass_5m")) << "an item must be refused if no upgrade is running";
  ASSERT_TRUE(SendRegionCommand("StartBuildingUpgrade", R"("entityId": "e1")"));
  EXPECT_FALSE(use("hourglass_9h"));
  EXPECT_FALSE(use("calm_8h"));
  ASSERT_TRUE(use("hourglass_5m"));
  // Only the one accepted item may cost pearls, 5 of the 500. The refused ones before it must be
  // free.
  EXPECT_EQ(AccountValue("res.hc.v"), 495);
  // The item skips more than the 40 seconds of the upgrade, so finishing costs nothing and an
  // expected cost of 0 is enough.
  ASSERT_TRUE(SendRegionCommand("FinalizeBuildingUpgrade", R"("entityId": "e1", "expectedCost": 0)"));
}

TEST_F(RegionRoutesTest, PearlsBuyOnlyWhatIsForSale) {
  backend.SetState(uid, "account.inventory.base_wood", 0);
  backend.SetState(uid, "account.inventory.sc", 0);
  const char* commons = R"("entityId": "e1", "buyMissingIngredients": true)";
  EXPECT_FALSE(SendRegionCommand("StartBuildingUpgrade", commons)) << "pearls must not buy missing coins";
  backend.SetState(uid, "account.inventory.sc", 100);
  // With enough coins, only the missing 40 wood is bought, for 2 of the 500 pearls.
  ASSERT_TRUE(SendRegionCommand("StartBuildingUpgrade", commons));
  EXPECT_EQ(AccountValue("res.hc.v"), 498);
}

TEST_F(RegionRoutesTest, InvalidCountsAreRefused) {
  // The counts are too large, negative or more than the player has, or the item is not for sale at
  // that price. In the third case the wood might suffice but the coins don't, so neither may be
  // taken.
  const struct {
    const char *route, *data;
  } cases[] = {{"POST /inventory/add", R"({"items": {"base_wood": 9223372036854775807}})"},
               {"POST /inventory/use", R"({"items": {"base_wood": -100}})"},
               {"POST /inventory/use", R"({"items": {"base_wood": 100, "sc": 5001}})"},
               {"POST /inventory/purchase", R"({"items": {"build_1h": 1000000}, "cost": 1})"},
               {"POST /inventory/purchase", R"({"items": {"sc": 10}, "cost": 1})"},
               {"POST /inventory/purchase", R"({"items": {"build_1h": -1}, "cost": 1})"}};
  const std::string before = backend.State(uid)["account"].ToText();
  for (const auto& [route, data] : cases) EXPECT_FALSE(SendRequest(route, Hux::JSON::Parse(data))) << route << data;
  // Comparing the whole account also reveals a request that was refused after it had changed
  // something.
  EXPECT_EQ(backend.State(uid)["account"].ToText(), before);
}

TEST_F(RegionRoutesTest, StaminaPriceRisesUntilTheNextDay) {
  // Buys one stamina item and returns how many pearls it cost.
  const auto buy = [&] {
    const double before = AccountValue("res.hc.v");
    EXPECT_TRUE(RoutesTest::SendCommand("Player/UseResourceItem",
                                        R"("itemId": "stamina_50", "resourceId": "pve", "needsBuy": true)"));
    return before - AccountValue("res.hc.v");
  };
  EXPECT_EQ(buy(), 30);
  EXPECT_EQ(buy(), 45);
  EXPECT_FALSE(
      SendRequest("POST /inventory/purchase", Hux::JSON::Parse(R"({"items": {"stamina_50": 9}, "cost": 500})")));
  // A day later the price is back at its first step.
  backend.AddTime(86400);
  EXPECT_EQ(buy(), 30);
}

TEST_F(RegionRoutesTest, StaminaReturnsOverTime) {
  const auto spend = [&](std::int32_t quantity) {
    // Pays directly in a transaction instead of through a route, so the player must be looked up
    // first, as RoutesTest does for requests.
    backend.Transact([&](Call& call) {
      call.player = call.players.Find(uid);
      EXPECT_TRUE(Pay(call, {{"res", "pve", quantity}}));
    });
    return AccountValue("res.pve.v");
  };
  EXPECT_EQ(spend(10), 90);
  // Two points return in 360 seconds, and 40 seconds are left over: 90 + 2 - 1 = 91.
  backend.AddTime(400);  // one point returns every three minutes
  EXPECT_EQ(spend(1), 91);
  // With the 40 seconds left over, 190 have passed, which is enough for one point: 91 + 1 - 1 =
  // 91. Without them, 150 would give none.
  backend.AddTime(150);
  EXPECT_EQ(spend(1), 91) << "the time already waited must count toward the next point";
  // Far more time than a full refill needs, so the stamina must stop at 100 before one is spent.
  backend.AddTime(1e6);
  EXPECT_EQ(spend(1), 99);
}

}  // namespace
}  // namespace standins
