/*
 * Plays whole attacks through the backend: requests send the armies, added time lets them arrive
 * and fight, and the tests then look at the map, the logs and the accounts. `uid` selects the
 * player who sends the requests, and SendArmyOf leaves it at the last sender. An automatic fight
 * takes ten seconds from the arrival, so 15 seconds are enough to see its end.
 */
#include "standins/backend/routes/Fights.h"

#include <algorithm>

#include "standins/backend/routes/Marches.h"
#include "standins/backend/routes/RoutesTest.h"
#include "standins/backend/World.h"

namespace standins {
namespace {

using engine::Json;

// Two players, one of whom attacks the other's army in open country.
struct FightsTest : RoutesTest {
  FightsTest() {
    backend.Transact([&](Call& call) {
      call.player = call.players.Create("device", "e");
      defender = call.Uid();
      Routes::Find("GET /world/data")->handler(call);
    });
  }
  void SendArmyOf(std::int64_t who) {
    uid = who;
    ASSERT_TRUE(SendRequest(
        "POST /world/assembleAndSendArmy/c1",
        Hux::JSON::Parse(R"({"commanderId": "cmdr_tl_sahri", "armyId": "0", "dest_q": 28, "dest_r": 28})")));
    ASSERT_TRUE(AddTimeUntil(5, [&] { return IsThere(who); }));
  }
  bool IsThere(std::int64_t who) {
    const World::Entity army = Army(who);
    // A marching army has different hexes in `prev` and `next`. Both are the target only once it
    // has arrived and stands there.
    return army && army->pos.prev == HexPos(28, 28) && army->pos.next == HexPos(28, 28);
  }
  // Initialized before the constructor's body runs, so `attacker` is the player that RoutesTest
  // has set up, while `defender` gets its value from the transaction above.
  std::int64_t attacker = uid, defender = 0;
};

TEST_F(FightsTest, BeatenArmyGoesHomeAndBothSidesAreTold) {
  SendArmyOf(defender);
  SendArmyOf(attacker);
  backend.AddTime(15);
  EXPECT_FALSE(IsThere(defender)) << "the defeated army must have left";
  EXPECT_EQ(AccountValue("res.cpvp.v"), 10) << "a victory over another player must bring duel marks";
  for (const std::int64_t who : {attacker, defender}) {
    EXPECT_EQ(LatestLog(who)["combatData"]["combatWon"], true)
        << "in both logs combatWon must mean the attacker's victory";
    EXPECT_EQ(LatestLog(who)["combatData"]["isAttacker"], who == attacker);
    EXPECT_EQ(LatestLog(who)["combatData"]["tags"], who == attacker ? "attacking" : "defending");
    EXPECT_GT(LatestLog(who)["combatData"]["enemyArmyPower"].Integer(), 0);
  }
}

TEST_F(FightsTest, TheStrongerArmyWinsEvenWhenItDefends) {
  backend.Transact([&](Call& call) {
    // Both players send the same commander with the same army, and then the attacker wins, as in
    // the test above. The talent tips the balance towards the defender.
    for (Json commander : call.players.Find(defender)["account"]["commanders"].Items()) {
      commander.Set("talentRanks", Json::Table({{"steadyhand", 3}}));
    }
  });
  SendArmyOf(defender);
  SendArmyOf(attacker);
  backend.AddTime(15);
  // A successful defender is not sent home, so it must still stand at the same place.
  EXPECT_TRUE(IsThere(defender));
  for (const std::int64_t who : {attacker, defender}) EXPECT_EQ(LatestLog(who)["combatData"]["combatWon"], false);
  EXPECT_EQ(backend.State(fmt::format("goals-{}", defender))["counts"]["tf"], 1) << "the victory must count";
}

TEST_F(FightsTest, AttackIsRefundedIfTheEnemyLeavesDuringTheFight) {
  SendArmyOf(defender);
  const double stamina = AccountValue("res.pve.v");
  SendArmyOf(attacker);
  ASSERT_LT(AccountValue("res.pve.v"), stamina);
  // Makes sure that the fight has begun, so that the enemy is removed during it and not before.
  ASSERT_FALSE(Army(attacker)->combatId.empty());
  backend.Transact([&](Call& call) { World::Of(call).Remove(call, Army(defender)); });
  ASSERT_TRUE(AddTimeUntil(5, [&] { return !IsThere(attacker); }));
  EXPECT_EQ(AccountValue("res.pve.v"), stamina);
  EXPECT_EQ(Victories(), 0);
}

TEST_F(FightsTest, NobodyIsSentHomeBecauseSomebodyElseAttacksTheSameBase) {
  constexpr HexPos kComputerBase{21, 21};
  for (const std::int64_t who : {attacker, defender}) {  // here, both attack the same computer player
    uid = who;
    ASSERT_TRUE(SendRequest(
        "POST /world/assembleAndSendArmy/c1",
        Hux::JSON::Parse(R"({"commanderId": "cmdr_tl_sahri", "armyId": "0", "dest_q": 21, "dest_r": 21})")));
  }
  backend.Transact([&](Call& call) {
    for (const std::int64_t who : {attacker, defender}) {  // the second arrives while the first one fights
      WorldShared::EntityData nearArmy = *Army(who);
      // The first army arrives after 1 second and the second after 6. The checks after 10 seconds
      // therefore see the first one at the base and the second one waiting.
      nearArmy.pos.nextTS = call.NowMS() + (who == attacker ? 1000 : 6000);
      World::Of(call).Put(call, nearArmy);
      // The arrival time was changed by hand, so the arrival has to be scheduled to match it.
      ScheduleArrival(call, nearArmy.eid);
    }
  });
  backend.AddTime(10);
  EXPECT_EQ(Army(attacker)->pos.prev, kComputerBase);
  EXPECT_NE(Army(defender)->pos.prev, kComputerBase);
  const std::int64_t arrival = Army(defender)->pos.nextTS;
  const Json speedup = Json::Table({{"eid", Army(defender)->eid}, {"itemId", "boost_march"}});
  SendRequest("POST /world/buyAndUseItem/c1", Json::Table({{"cmdData", speedup.ToText()}}));
  EXPECT_EQ(Army(defender)->pos.nextTS, arrival) << "no item must be spent on an army that waits at its target";
  // Another 100 seconds, in steps of 5, leave time for the waiting army's fight as well. Both
  // players must then have a combat in their logs.
  for (int i = 0; i < 20; ++i) backend.AddTime(5);
  for (const std::int64_t who : {attacker, defender}) {
    const auto logs = backend.State(who)["account"]["Log"]["logs"];
    EXPECT_TRUE(std::ranges::any_of(logs.Items(), [](const Json& entry) { return entry["type"].Text() == "combat"; }))
        << who;
  }
}

}  // namespace
}  // namespace standins
