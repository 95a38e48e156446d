/*
 * Tests raids from the raider's departure to the log entry, and how a base is defended. Most tests
 * send a raider by script, move the backend's clock past the arrival and then look at the map, the
 * battles or the player's log; the planned raids have a fixture of their own. Whether the player
 * is connected matters: with a connection, the arrival opens a battle that the player can join,
 * and without one, the backend settles the fight itself. Tests therefore call Connect, or leave it
 * out, on purpose.
 */
#include <algorithm>

#include "client/rules/world/ArmyPowerUtils.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "standins/backend/battle/BattleRooms.h"
#include "standins/backend/routes/BaseDamage.h"
#include "standins/backend/routes/Battles.h"
#include "standins/backend/routes/Commanders.h"
#include "standins/backend/routes/ComputerPlayers.h"
#include "standins/backend/routes/Marches.h"
#include "standins/backend/routes/RoutesTest.h"
#include "standins/backend/routes/Sieges.h"

namespace standins {
namespace {

using engine::Json;
using WorldShared::ArmyPowerUtils;
using WorldShared::CombatUtils;
using WorldShared::EntityAttribute;
using WorldShared::EntityAttributeUtils;
using WorldShared::EntityData;
using WorldShared::EntityUtils;

// The empty `siege` setting keeps ScheduleRaids from planning anything, so the only raiders are
// those that a test sends.
struct RaidsTest : RoutesTest {
  explicit RaidsTest(const std::string& siege = "") : RoutesTest("city", siege) {}
  // OwnBase finds the base through call.player, which is why this is set first. Changes belong to
  // the transaction, so `act` must not keep the references after it returns.
  void WithBase(const std::function<void(Call&, EntityData&)>& act) {  // calls `act` with the player's base
    backend.Transact([&](Call& call) {
      call.player = call.players.Find(uid);
      act(call, *OwnBase(call));
    });
  }
  std::int32_t ShownPower() {  // power of the player's base and its guard, as the map shows it to others
    std::int32_t power = 0;
    WithBase([&](Call& call, EntityData& base) {
      power = ArmyPowerUtils::GetHighestArmyPower(World::Of(call).Context(), base);
    });
    return power;
  }
  // Finds the raider among the armies that are heading for the base's hex, leaving out the
  // player's own. The result is null when nobody is on the way, which tests use to check that a
  // raid was called off.
  World::Entity Raider() {
    World::Entity raider;
    WithBase([&](Call& call, const EntityData& base) {
      for (const World::Entity& army : World::Of(call).Context().continent().GetIncomingEntitiesAt(base.pos.next)) {
        if (army->uid != uid) raider = army;
      }
    });
    return raider;
  }
  bool SendRaiderIn(int seconds) { return SendRequest("SCRIPT siege", Json::Table({{"uid", uid}, {"in", seconds}})); }
  // The order matters: the connection must exist before the raider arrives, or there is no battle
  // to join. One second of marching is well within the 15 that pass. In the result, Players[0] is
  // the raider and Players[1] the defender.
  Json BattleWithRaider() {  // begins a battle that the player can join
    Connect();
    EXPECT_TRUE(SendRaiderIn(1));
    backend.AddTime(15);
    EXPECT_EQ(Battles().Size(), 1U);
    return Battles()[0];
  }
};

TEST_F(RaidsTest, RaiderIsSeenComingAndFights) {
  ASSERT_TRUE(SendRaiderIn(60));
  const World::Entity raider = Raider();
  ASSERT_TRUE(raider);
  EXPECT_EQ(raider->moveIntent, WorldShared::EntityEnteredHexOutcome::StartPVPCombat);
  // Positions carry milliseconds: 60 seconds of marching are 60'000.
  EXPECT_EQ(raider->pos.nextTS, raider->pos.prevTS + 60'000);
  const std::size_t before = backend.State(uid)["account"]["Log"]["logs"].Size();
  // Five seconds after the arrival, the fight must be visible on the map; a further minute must be
  // enough to end it.
  backend.RunUntil(backend.Now() + 65);
  bool isFighting = false;
  WithBase([&](Call& call, EntityData& base) { isFighting = World::Of(call).Context().IsInCombat(base); });
  EXPECT_TRUE(isFighting);
  backend.RunUntil(backend.Now() + 60);
  WithBase([&](Call& call, EntityData& base) { isFighting = World::Of(call).Context().IsInCombat(base); });
  EXPECT_FALSE(isFighting);
  EXPECT_GT(backend.State(uid)["account"]["Log"]["logs"].Size(), before) << "the log must show the attack";
}

TEST_F(RaidsTest, OnlyPlayersWhoAreOnlineAreWarned) {
  const auto warnings = [&] {
    std::int64_t count = 0;
    WithBase([&](Call& call, const EntityData&) {
      count = std::ranges::count(call.players.Pushes(uid), "CombatIncoming",
                                 [](const Json& push) { return push["message"].Text(); });
    });
    return count;
  };
  // Opens a session without a socket. That alone must not count as being online, so the first raid
  // causes no warning and only the one after Connect does.
  backend.Transact([&](Call& call) { call.players.BeginSession(call.players.Find(uid)); });
  ASSERT_TRUE(SendRaiderIn(60));
  EXPECT_EQ(warnings(), 0) << "players who are away must not be warned when the raid is long over";
  Connect();
  ASSERT_TRUE(SendRaiderIn(60));
  EXPECT_EQ(warnings(), 1);
}

TEST_F(RaidsTest, TurretsEnterTheNextBattleWithTheirDamage) {
  Connect();  // players who are away do not get a battle that they can join
  ASSERT_TRUE(SendRequest("SCRIPT siege", Json::Table({{"uid", uid}, {"turrets", Json::List({0.5, 0})}})));
  ASSERT_TRUE(SendRaiderIn(1));
  backend.AddTime(15);
  ASSERT_EQ(Battles().Size(), 1U);
  WithBase([&](Call& call, const EntityData&) {
    const BattleSetup setup = call.Get<BattleRooms>().MakeSetup(call, Battles()[0]);
    Simulation::Battle battle;
    // The results are read straight after the preparation, with no step of the battle in between.
    // They must therefore show the damage with which the turrets came in: 0.5 for the first and 0
    // for the second, as set by the script.
    ASSERT_TRUE(setup.Prepare(battle));
    const ArmyCombatResultData defender = setup.ResultsOf(battle).at(uid).armyResult;
    const TurretHealth turrets = TurretHealthAfter(defender);
    ASSERT_EQ(turrets.size(), 2U);
    EXPECT_NEAR(turrets.at(103), 0.5, 0.01);
    EXPECT_EQ(turrets.at(104), 0);
    const double before = FindCommander(call, setup.battle.Players[1].CommanderId)["health"].Number();
    EXPECT_NEAR(defender.commanderHealth, before, 0.01) << "damaged turrets must not wound the commander";
  });
}

TEST_F(RaidsTest, BattleEndsWhenTheRaiderIsGone) {
  ASSERT_TRUE(SendRaiderIn(60));
  // Keeps the ID rather than the entity, because the army is looked up again after the clock has
  // moved.
  const std::string raider = Raider()->eid;
  // The raider arrives after 60 seconds, so at 75 the fight is under way and the base has a combat
  // ID. Once the army is removed, the battle has nobody left to end it in the usual way, and the
  // base must still be released.
  backend.RunUntil(backend.Now() + 75);
  const auto battle = [&] {
    std::string id;
    WithBase([&](Call&, const EntityData& base) { id = base.combatId; });
    return id;
  };
  EXPECT_NE(battle(), "");
  backend.Transact(
      [&](Call& call) { World::OfContinent(call).Remove(call, World::OfContinent(call).FindEntity(raider)); });
  backend.RunUntil(backend.Now() + 30);
  EXPECT_EQ(battle(), "");
}

// Puts two possible raiders next to the player. The beginner is below the level at which bases can
// be attacked and must be passed over. The shielded one may raid, but must lose the shield by
// doing so: its 600 seconds have not passed when CanInitiateAttack is expected to succeed.
TEST_F(RaidsTest, RaidersCanBeAttackedInReturn) {
  constexpr std::int64_t kBeginner = 32;  // of the other side, at level 1
  constexpr std::int64_t kShielded = 24;  // of the other side, at level 3
  WithBase([&](Call& call, const EntityData& base) {
    const ComputerPlayers& book = call.Get<ComputerPlayers>();
    AddComputerBase(call, *book.Find(kBeginner), base.pos.next);
    SetShield(call, *AddComputerBase(call, *book.Find(kShielded), base.pos.next), 600);
  });
  ASSERT_TRUE(SendRaiderIn(60));
  const World::Entity raider = Raider();
  ASSERT_TRUE(raider);
  EXPECT_EQ(raider->uid, kShielded);
  WithBase([&](Call& call, EntityData& base) {
    const WorldShared::ContinentContext& ground = World::Of(call).Context();
    const World::Entity home = EntityUtils::GetHomeBase(ground, raider->uid);
    EXPECT_EQ(CombatUtils::CanInitiateAttack(ground, &base, *home), CombatUtils::CanAttack::Success);
    EXPECT_EQ(home->configId, raider->configId) << "the raider's own commander must guard their base";
  });
}

TEST_F(RaidsTest, InOldWorldsRaidersDefendTheirBaseWhereverTheyAre) {
  Connect();
  // A march of 600 seconds keeps the raider on the road during the whole test, while the player's
  // army attacks the raider's home.
  ASSERT_TRUE(SendRaiderIn(600));
  const World::Entity raider = Raider();
  WithBase([&](Call& call, const EntityData&) {
    EntityData home = *EntityUtils::GetHomeBase(World::Of(call).Context(), raider->uid);
    home.configId = "cmdr_tl_sahri";  // in old worlds, the guard can be a commander whom the owner does not have
    World::Of(call).Put(call, home);
    // CreateArmy takes the commander and the army from the request's data, so these must be in
    // place before the call.
    call.data = Json::Table({{"commanderId", "cmdr_tl_ombo"}, {"armyId", "0"}});
    EntityData attacker = *CreateArmy(call);
    attacker.pos = home.pos;
    BeginSiege(call, attacker);
  });
  backend.AddTime(15);
  ASSERT_EQ(Battles().Size(), 1U);
  // The defender must be the commander who leads the raider's army, not the one that was written
  // into the base above.
  EXPECT_EQ(Battles()[0]["Players"][1]["CommanderId"].Text(), raider->configId);
}

TEST_F(RaidsTest, NewComputerBasesDoNotInheritDamageOrBattles) {
  constexpr std::int64_t kSettler = 24;
  WithBase([&](Call& call, const EntityData& base) {
    World& world = World::Of(call);
    for (const char* model : {"B-2", "B-3"}) {  // the new base is a copy of one of these
      // Damages the base and one turret of both models and marks them as fighting, so that the new
      // base would show a leftover whichever of them it is copied from.
      DamageBase(call, world.FindEntity(model), 1, {{103, 0.0f}});
      EntityData fighting = *world.FindEntity(model);
      fighting.combatId = "battle";
      world.Put(call, fighting);
    }
    const World::Entity settled = AddComputerBase(call, *call.Get<ComputerPlayers>().Find(kSettler), base.pos.next);
    EXPECT_FALSE(world.Context().IsInCombat(*settled));
    for (const std::string_view damage : {EntityAttribute::BASE_DAMAGE, EntityAttribute::BASE_TURRET_HEALTH}) {
      EXPECT_FALSE(EntityAttributeUtils::ContainsType(*settled, damage)) << damage;
    }
  });
}

TEST_F(RaidsTest, ShieldKeepsRaidersAway) {
  ASSERT_TRUE(SendRaiderIn(60));
  // The shield goes up after the raider has set out. It must thus be checked on arrival too, not
  // just at departure.
  WithBase([](Call& call, const EntityData& base) { SetShield(call, base, 600); });
  backend.RunUntil(backend.Now() + 65);
  // Starts as true so that the check fails if the base is never looked at.
  bool isFighting = true;
  WithBase([&](Call& call, EntityData& base) { isFighting = World::Of(call).Context().IsInCombat(base); });
  EXPECT_FALSE(isFighting);
  EXPECT_FALSE(Raider());
  // The player must still learn from the inbox that the attack was averted.
  EXPECT_NE(backend.State(uid)["inbox"].ToText().find("combat_defended"), std::string::npos);
}

TEST_F(RaidsTest, NobodyRaidsWhileTheComputerIsAsleep) {
  backend.Transact([&](Call& call) {
    call.player = call.players.Find(uid);
    // Books the planned event by hand, since this fixture plans no raids. It falls due while the
    // computer sleeps and so runs late.
    call.Later(900, Routes::Find("EVENT raider-sets-out")->handler);
  });
  Connect();
  // Counts battles only, because other entries in the log would say nothing about raids.
  const auto battles = [&] {
    const Json logs = backend.State(uid)["account"]["Log"]["logs"];
    return std::ranges::count(logs.Items(), "combat", [](const Json& entry) { return entry["type"].Text(); });
  };
  const auto before = battles();
  Sleep(60);
  EXPECT_EQ(battles(), before);
  EXPECT_FALSE(Raider());
  // The late event sent nobody and booked a retry after 300 seconds. At 310, the new raider has
  // been marching for about 10 of their 180 seconds and is still on the map.
  backend.AddTime(310);
  EXPECT_TRUE(Raider()) << "raids must continue afterwards";
}

// A setting that is neither empty nor "quick" turns on planned raids with the long delays: 900
// seconds until the first one and 300 until a retry.
struct PlannedRaidsTest : RaidsTest {
  PlannedRaidsTest() : RaidsTest("usual") {}
};

TEST_F(PlannedRaidsTest, RaidsContinueWhenABrokenConnectionIsBack) {
  // Just past the 900 seconds of the first raid. Without a connection, the event ends the chain
  // instead of booking a retry, so only a new plan can bring a raider.
  backend.AddTime(901);  // the player has no connection when the first raider should set out
  EXPECT_FALSE(Raider());
  Connect();
  ASSERT_TRUE(SendRequest("SOCKET portal/register", {}));
  // Registering plans the interrupted chain anew with the overdue delay of 180 seconds. After 190,
  // the raider is on the way and, with a march of 180 seconds, has not arrived yet.
  backend.AddTime(190);
  EXPECT_TRUE(Raider());
}

TEST_F(PlannedRaidsTest, NobodyRaidsPlayersWhoHaveNotAgreedToTheTermsYet) {
  Connect();
  backend.Transact([](Call& call) { call.state["terms"].Set("d", Json::Table({{"accepted", false}})); });
  // The attempt at 900 seconds fails for lack of consent and books the next for 1200. Accepting at
  // 1000 and waiting 230 more leads to 1230, when the raider is on the road.
  backend.AddTime(1000);
  EXPECT_FALSE(Raider());
  ASSERT_TRUE(SendRequest("POST /tos/accept", {}));
  backend.AddTime(230);
  EXPECT_TRUE(Raider());
}

TEST_F(RaidsTest, ARaiderWhoseVictimHasQuitGoesHome) {
  const auto logged = [&] { return backend.State(uid)["account"]["Log"]["logs"].Size(); };
  const std::size_t before = logged();
  ASSERT_TRUE(SendRaiderIn(60));
  Sleep(1);
  backend.AddTime(60);
  EXPECT_FALSE(Raider());
  // An unchanged log shows that the raider turned back without a fight, rather than fighting and
  // leaving before the check.
  EXPECT_EQ(logged(), before);
}

TEST_F(RaidsTest, ARaiderWhoseVictimHasQuitGoesHomeWhileOthersPlayOn) {
  Connect();
  ASSERT_TRUE(SendRaiderIn(60));
  backend.DropSockets();
  // The backend notices closed sockets with a delay, so the test has to wait before it moves the
  // clock. Otherwise the player could still count as online when the raider arrives.
  ASSERT_TRUE(engine::Await([&] { return !backend.IsConnected(uid); }, [] {}));
  const std::size_t before = backend.State(uid)["account"]["Log"]["logs"].Size();
  backend.AddTime(300);
  EXPECT_FALSE(Raider());
  EXPECT_EQ(backend.State(uid)["account"]["Log"]["logs"].Size(), before);
}

TEST_F(RaidsTest, OnlyHealthyCommandersAtHomeGuardTheGate) {
  const Json commanders = backend.State(uid)["account"]["commanders"];
  const auto canPost = [&](const Json& commander) {
    return SendCommand("Region/SetBaseDefender", "\"gateArmyId\": \"0\", \"gateCommanderId\": \"" +
                                                     std::string(commander["commanderId"].Text()) + "\"");
  };
  const auto shownGuard = [&] {  // the guard that the map shows to others
    std::string guard;
    WithBase([&](Call&, const EntityData& base) { guard = base.configId; });
    return guard;
  };
  int postedCount = 0;
  for (const Json& commander : commanders.Items()) {  // one commander is wounded, and one is away
    const bool isWell = commander["health"].Number() > 0;
    const bool isPosted = canPost(commander);
    // Checks one direction only: a wounded commander must be refused, but a healthy one may be
    // refused as well, namely when away.
    EXPECT_TRUE(isWell || !isPosted) << commander["commanderId"].Text();
    // Also covers refusals: a rejected command must leave the previous guard on the map, not put
    // up the rejected one.
    EXPECT_EQ(shownGuard() == commander["commanderId"].Text(), isPosted);
    postedCount += isPosted;
  }
  // Together with the next line, this makes sure that the loop has seen both an accepted and a
  // refused commander.
  EXPECT_GT(postedCount, 0);
  EXPECT_LT(postedCount, static_cast<int>(commanders.Size()));
  EXPECT_TRUE(SendCommand("Region/SetBaseDefender", R"("gateArmyId": "", "gateCommanderId": "")"));
  EXPECT_EQ(shownGuard(), "");
}

TEST_F(RaidsTest, TheMapShowsHowStrongTheGuardIsNow) {
  ASSERT_TRUE(SendCommand("Region/SetBaseDefender", R"("gateArmyId": "0", "gateCommanderId": "cmdr_tl_ombo")"));
  std::int32_t before = ShownPower();
  // Compares with the previous step, not with the beginning, so that each change must show by
  // itself.
  const auto expectChange = [&](const char* reason) {
    const std::int32_t now = ShownPower();
    EXPECT_NE(now, before) << reason;
    before = now;
  };
  ASSERT_TRUE(
      SendCommand("Unit/UpgradeUnitTraining", R"("unitId": "tl_unit_thornspear", "destinationTrainingLevel": 2)"));
  expectChange("trained troops");
  ASSERT_TRUE(
      SendCommand("Army/ReplaceSlotContent",
                  R"("commanderId": "cmdr_tl_ombo", "armyId": "0", "slotIndex": 2, "unitId": "tl_unit_stormwing")"));
  expectChange("other troops");
  ASSERT_TRUE(SendRequest("GET /commanders/rankUp", Json::Table({{"iid", fmt::format("c{}-2", uid)}})));
  expectChange("higher rank");
  WithBase([](Call&, const EntityData& base) { EXPECT_EQ(base.level, 3); });
}

TEST_F(RaidsTest, WithoutAGuardTheStrongestCommanderDefendsTheBase) {
  // The two values lie on either side of one half. At 0.4, wounds outweigh Sahri's double level
  // and Ombo must defend; at 0.9, they do not.
  for (const auto& [health, defender] : {std::pair(0.4, "cmdr_tl_ombo"), {0.9, "cmdr_tl_sahri"}}) {
    backend.SetState(uid, "account.commanders.0.health", health);  // Sahri has twice the level of Ombo
    ASSERT_TRUE(SendRaiderIn(1));
    backend.AddTime(40);
    EXPECT_EQ(LatestLog()["combatData"]["myCommander"].Text(), defender) << health;
  }
}

TEST_F(RaidsTest, DefendersOfTheirOwnBaseAreNotWounded) {
  // The log must show the health at the end of the battle, while the health that the commander
  // keeps must match the account. A low first value proves that the defender was really beaten.
  const auto expectNoWounds = [&] {
    const Json combat = LastLog("combat")["combatData"];
    EXPECT_LT(combat["myCommanderHealth"].Number(), 0.2) << "the log must show how the battle ended";
    WithBase([&](Call& call, const EntityData&) {
      const Json commander = FindCommander(call, combat["myCommander"].Text());
      EXPECT_FLOAT_EQ(combat["myCommanderHBHealth"].Number(), commander["health"].Number());
    });
  };
  ASSERT_TRUE(SendRaiderIn(60));
  EntityData strongRaider = *Raider();
  // Such a power makes the defeat certain. It is written to a copy, which takes effect only when
  // Put stores it.
  ArmyPowerUtils::WriteArmyPower(strongRaider, 1'000'000);
  backend.Transact([&](Call& call) { World::OfContinent(call).Put(call, strongRaider); });
  backend.AddTime(100);
  expectNoWounds();

  // The same rule for the other way to end a battle: here the result comes from outside, as a
  // defeat with a health of 0.1, below the 0.2 that the check allows.
  const Json battle = BattleWithRaider();
  CombatParticipantResultData result;
  result.outcome = CombatOutcome::Defeat;
  result.armyResult.commanderHealth = 0.1f;
  backend.Transact([&](Call& call) { standins::EndBattle(call, battle["BattleKnobId"].Text(), {{uid, result}}); });
  expectNoWounds();
}

TEST_F(RaidsTest, ADrawIsAVictoryOfTheDefender) {
  const Json battle = BattleWithRaider();
  CombatParticipantResultData result;
  result.outcome = CombatOutcome::Tie;
  backend.Transact([&](Call& call) {
    // Both sides report a tie, so the victory can only come from the rule for draws.
    standins::EndBattle(call, battle["BattleKnobId"].Text(),
                        {{uid, result}, {battle["Players"][0]["Uid"].Integer(), result}});
  });
  EXPECT_EQ(Victories(), 1);
}

TEST_F(RaidsTest, AGuardWhoIsAwayDoesNotDefendTheBase) {
  ASSERT_TRUE(SendCommand("Region/SetBaseDefender", R"("gateArmyId": "0", "gateCommanderId": "cmdr_tl_ombo")"));
  // Measured once, with Ombo on guard. All three raids use this number, so their outcomes differ
  // only because of who is at home to defend.
  const std::int32_t power = ShownPower();
  const auto raid = [&] {  // raids with an army slightly weaker than the base and its guard; returns the player's log
    EXPECT_TRUE(SendRaiderIn(60));
    const World::Entity raider = Raider();
    backend.Transact([&](Call& call) {
      EntityData weaker = *raider;
      ArmyPowerUtils::WriteArmyPower(weaker, power - 1);
      World::OfContinent(call).Put(call, weaker);
    });
    backend.AddTime(100);
    return LatestLog()["combatData"];
  };
  EXPECT_EQ(raid()["combatWon"], false) << "combatWon means the attacker's victory";
  ASSERT_TRUE(
      SendRequest("POST /world/assembleAndSendArmy/c1",
                  Json::Table({{"commanderId", "cmdr_tl_ombo"}, {"armyId", "0"}, {"dest_q", 28}, {"dest_r", 28}})));
  EXPECT_EQ(raid()["myCommander"].Text(), "cmdr_tl_sahri") << "another commander at home must defend the base";
  // Index 0 is Sahri, who defended in the raid before. With Ombo on the march and Sahri at zero
  // health, the same weaker raider must now win.
  backend.SetState(uid, "account.commanders.0.health", 0);
  EXPECT_EQ(raid()["combatWon"], true) << "a base without a healthy commander at home must lose";
}

}  // namespace
}  // namespace standins
