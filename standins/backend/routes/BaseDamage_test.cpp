/*
 * Tests damage and repair of a base through the same requests and scripts that a running backend
 * handles, moving its clock forward with RunUntil so that planned events happen. Most checks
 * compare the text from Health, or the position of the base before and after a deadline. Times are
 * in seconds and depend on the balance data: turrets are whole within 1,900, a gate point takes up
 * to 3,700, and a base without a gate moves between 500 and 610.
 */
#include "standins/backend/routes/BaseDamage.h"

#include "standins/backend/routes/Marches.h"
#include "standins/backend/routes/RoutesTest.h"

namespace standins {
namespace {

using engine::Json;

struct BaseDamageTest : RoutesTest {
  // Lists damage and health like "bdmg=2 bmh=4 ".
  std::string Health() {
    // Follows the order of the attributes, so the expected texts depend on it too. Timers are left
    // out.
    std::string health;
    backend.Transact([&](Call& call) {
      // OwnBase works on the player of the call, which has to be set by hand here.
      call.player = call.players.Find(uid);
      for (const auto& each : OwnBase(call)->attributes) {
        if (each.type == "bmh" || each.type == "bdmg" || each.type == "bth") {
          health += fmt::format("{}{}={:g} ", each.type, each.type == "bth" ? each.source : "", each.data);
        }
      }
    });
    return health;
  }
  Json Home() { return backend.State(uid)["world"]["userEntities"][0]; }
  void Attack(const std::string& fields) {
    Json attack = Hux::JSON::Parse("{" + fields + "}");
    attack.Set("uid", uid);
    // A failed assertion only leaves this helper; the test itself goes on.
    ASSERT_TRUE(SendRequest("SCRIPT siege", attack));
  }
  bool Repair() { return SendRequest("POST /world/repairBase/*", Json::Table({{"eid", Home()["eid"]}}), "c1"); }
};

TEST_F(BaseDamageTest, GateIsRepairedOnlyPointByPoint) {
  EXPECT_EQ(Health(), "bmh=4 ");
  // Turret 104 is given as whole, so it gets no attribute and is missing from the text below.
  Attack(R"("damage": 2, "turrets": [0.5, 1])");
  EXPECT_EQ(Health(), "bdmg=2 bth103=0.5 bmh=4 ");
  EXPECT_FALSE(Repair()) << "a damaged gate must not be repaired at once";
  EXPECT_FALSE(SendCommand("Region/RepairBaseTurrets", ""));
  // Long enough for the turrets but not for the gate, whose first point follows 1,800 seconds
  // later.
  backend.RunUntil(backend.Now() + 1'900);
  EXPECT_EQ(Health(), "bdmg=2 bmh=4 ");
  backend.RunUntil(backend.Now() + 1'800);
  EXPECT_EQ(Health(), "bdmg=1 bmh=4 ");
  backend.RunUntil(backend.Now() + 3'700);
  EXPECT_EQ(Health(), "bmh=4 ");
}

TEST_F(BaseDamageTest, TurretsStayDamagedAfterABattle) {
  ArmyCombatResultData defender;
  // Building 100 is one of the commander's own towers and is left out, although its health is 0.
  // Turret 103 has 350 / 700 = 0.5, and 104 is whole.
  defender.persistentBuildingIds = {100, 103, 104};
  defender.persistentBuildingHealth = {0, 350, 700};  // in points
  // Each number holds the id in its top 8 bits and the maximum health below.
  defender.buildingMaxHealths = {100 << 24 | 2000, 103 << 24 | 700, 104 << 24 | 700};
  backend.Transact([&](Call& call) {
    call.player = call.players.Find(uid);
    DamageBase(call, OwnBase(call), 0, TurretHealthAfter(defender));
  });
  EXPECT_EQ(Health(), "bth103=0.5 bmh=4 ");
}

TEST_F(BaseDamageTest, OnlyTheRightItemsSpeedUpRepairs) {
  Attack(R"("damage": 1, "turrets": [0])");
  EXPECT_FALSE(SendCommand("Region/UseItemOnBaseHealth", R"("itemId": "pack_wood", "needsBuy": false)"));
  EXPECT_TRUE(SendCommand("Region/UseItemOnTurretHealth", R"("itemId": "build_1h", "needsBuy": false)"));
  EXPECT_EQ(Health(), "bdmg=1 bmh=4 ");
  EXPECT_FALSE(SendCommand("Region/UseItemOnBaseHealth", R"("itemId": "build_1h", "needsBuy": false)"))
      << "an item must be used up";
  // Shortens the gate's timer without ending it, so the damage is still there until the rest has
  // passed.
  EXPECT_TRUE(SendCommand("Region/UseItemOnBaseHealth", R"("itemId": "build_15m", "needsBuy": false)"));
  EXPECT_EQ(Health(), "bdmg=1 bmh=4 ");
  backend.RunUntil(backend.Now() + 2'710);
  EXPECT_EQ(Health(), "bmh=4 ");
}

TEST_F(BaseDamageTest, BaseWithoutGateMovesAway) {
  const std::string position = Home()["pos"].ToText();
  Attack(R"("damage": 9)");
  // Damage stops at the gate's maximum of 4, however hard the attack.
  EXPECT_EQ(Health(), "bdmg=4 bmh=4 ");
  backend.RunUntil(backend.Now() + 500);
  EXPECT_EQ(Home()["pos"].ToText(), position);
  backend.RunUntil(backend.Now() + 110);
  EXPECT_NE(Home()["pos"].ToText(), position);
  EXPECT_EQ(Health(), "bmh=4 ");
  EXPECT_NE(backend.State(uid)["inbox"].ToText().find("ID_MAIL_MOVED_BODY"), std::string::npos) << "a mail must come";
}

TEST_F(BaseDamageTest, BaseStaysIfItsGateIsUpgradedInTime) {
  const std::string position = Home()["pos"].ToText();
  Attack(R"("damage": 9)");
  // Puts the time of the upgrade far in the past, so that it can be completed at once.
  backend.SetState(uid, "account.bases.0.buildingData.1.ts", 1);
  ASSERT_TRUE(SendCommand("Region/FinalizeBuildingUpgrade",
                          fmt::format(R"("baseId": "b{}", "entityId": "e2", "expectedCost": 0)", uid)));
  // The maximum rises to 5 while the damage stays 4, so the gate has a point again and the base
  // may stay.
  EXPECT_EQ(Health(), "bdmg=4 bmh=5 ");
  backend.RunUntil(backend.Now() + 610);
  EXPECT_EQ(Home()["pos"].ToText(), position);
}

TEST_F(BaseDamageTest, BaseStaysWhereThePlayerHasMovedIt) {
  Attack(R"("damage": 9)");
  ASSERT_TRUE(SendRequest("POST /world/teleportBase/c1", Json::Table({{"destType", 0}, {"posq", 33}, {"posr", 33}})));
  // Read after the teleport, so any later move by the expired time limit would show.
  const std::string position = Home()["pos"].ToText();
  ASSERT_EQ(Home()["pos"]["next"]["q"], 33);
  backend.RunUntil(backend.Now() + 610);
  EXPECT_EQ(Home()["pos"].ToText(), position);
}

}  // namespace
}  // namespace standins
