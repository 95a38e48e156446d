/*
 * Plays battles against camps from the arrival of an army to the result, mostly through the
 * requests that a client sends. `BattlesTest` marches its army in the constructor, so its tests
 * begin with a battle in progress, while `FirstBattleTest` marches only when a test calls
 * `Attack`. A test then moves the backend's clock, reports a result or stays silent, and reads the
 * battles, the map, the log and the account to see what has come of it. Many tests differ only in
 * who signs in, connects or enters the battle before the clock moves, as this decides how long the
 * backend waits.
 */
#include "standins/backend/routes/Battles.h"

#include <gmock/gmock.h>

#include "client/rules/data/CombatInstanceData.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "standins/backend/routes/RoutesTest.h"
#include "standins/backend/World.h"

namespace standins {
namespace {

using engine::Json;

// An army that has come to the camp at 27,25.
struct BattlesTest : RoutesTest {
  // Googletest does not allow ASSERT macros in a constructor, so a failure here does not stop the
  // test. Tests that read the first battle can check the number of battles themselves.
  BattlesTest() {
    EXPECT_TRUE(SendRequest(
        "POST /world/assembleAndSendArmy/c1",
        Hux::JSON::Parse(R"({"commanderId": "cmdr_tl_sahri", "armyId": "0", "dest_q": 27, "dest_r": 25})")));
    // Moves the clock until the army has arrived and its battle is on record, so that no test
    // depends on the travel time.
    EXPECT_TRUE(AddTimeUntil(10, [&] { return Battles().Size() > 0; }));
  }
  // Any object on the hex counts as the camp. The answer leaves the transaction through the
  // captured local.
  bool HasCamp() {
    bool isThere = false;
    backend.Transact([&](Call& call) { isThere = !!World::Of(call).Context().continent().GetObjectAt({27, 25}); });
    return isThere;
  }
  // `uid` is the other player's while `Connect` runs, and is restored afterwards so that the
  // helpers act for the first player again. `own` must be read before the transaction overwrites
  // `uid`.
  void ConnectSomebodyElse() {
    const std::int64_t own = uid;
    backend.Transact([&](Call& call) {
      call.player = call.players.Create("device", "other");
      uid = call.Uid();
      Routes::Find("GET /world/data")->handler(call);
    });
    Connect();
    uid = own;
  }
  // Must run before the result is reported, since the tests expect the active quest to count the
  // coins of that battle.
  void BeginQuestForCoins() {
    backend.SetState(uid, "account.playerData.qLog.complete.q_teach", Json::Table({{"times", 1}}));
    EXPECT_TRUE(SendCommand("Quest/StartQuest", R"("questId": "q_spoils", "giverId": "BaseNetmenderTavi")"));
  }
  double CoinsForQuest() { return AccountValue("playerData.qLog.active.0.requirements.pve_sc"); }
  // Reports a defeat in which this number of the camp's side towers fell. Returns the rewards in the player's log.
  std::vector<RedeemerObject> RewardsAfterDefeat(int towers) {
    // Fallen towers belong in the entry of the side that lost them, so the count goes into the
    // camp's result and not into the player's.
    CombatParticipantResultData own, camp;
    own.outcome = CombatOutcome::Defeat;
    camp.armyResult.defenseTowersLost = towers;
    const Json results =
        Json::Table({{KeyOf(uid), own.ToHashtable()}, {KeyOf(CombatInstanceData::UID_NPC), camp.ToHashtable()}});
    EXPECT_TRUE(SendRequest("POST /combat/end",
                            Json::Table({{"battleKnobId", Battles()[0]["BattleKnobId"]}, {"results", results}})));
    return engine::ReadRecord<std::vector<RedeemerObject>>(LatestLog()["rewards"]);
  }
};

TEST_F(BattlesTest, WoundedCommanderHasDamagedTowers) {
  // Without a commander id, `SetUpParticipant` takes the first commander, so wounding them all
  // covers whichever that is. The exact comparison works because 0.5 has an exact binary form.
  backend.Transact([&](Call& call) {
    const Json player = call.players.Find(uid);
    for (Json commander : player["account"]["commanders"].Items()) commander.Set("health", 0.5);
    CombatInstanceData::Player participant;
    SetUpParticipant(call, participant, player);
    SetTowerHealth(call, participant);
    EXPECT_EQ(participant.BuildingHealth.At("101"), 0.5f);
  });
}

TEST_F(BattlesTest, TalentsOfTheCommanderHelpTheTroops) {
  backend.Transact([&](Call& call) {
    const Json player = call.players.Find(uid);
    for (Json commander : player["account"]["commanders"].Items()) {
      commander.Set("talentRanks", Json::Table({{"firmground", 3}, {"steadyhand", 3}, {"highflyers", 3}}));
    }
    CombatInstanceData::Player participant;
    // This has to be the overload that takes the call: the other one leaves out the buffs that the
    // test looks for.
    SetUpParticipant(call, participant, player);
    EXPECT_THAT(participant.Buffs, testing::HasSubstr("LevelBuff"));
  });
}

TEST_F(BattlesTest, AWonBattlePaysAndClearsTheCamp) {
  ASSERT_EQ(Battles().Size(), 1u);
  const auto battle = engine::ReadRecord<CombatInstanceData>(Battles()[0]);
  EXPECT_EQ(battle.BattleKnobId, Army()->combatId);
  EXPECT_EQ(battle.Players[0].Uid, uid);
  EXPECT_EQ(std::ranges::count(battle.Players[0].Loadout, '|'), 8);
  EXPECT_EQ(std::ranges::count(battle.Players[1].Loadout, '|'), 8);
  EXPECT_EQ(battle.Players[2].Uid, CombatInstanceData::UID_NEUTRAL) << "the neutral player must come last";
  const double coins = AccountValue("inventory.sc");
  BeginQuestForCoins();
  // The minute passes before the battle is entered, and that is enough for a victory. In
  // `VictoryRightAfterTheStartIsRefused` the start is set to the present instead, and the same
  // report fails.
  backend.AddTime(60);
  EnterBattle();
  ASSERT_TRUE(ReportResult(CombatOutcome::Victory)) << "an offline player may report the start and the end together";
  EXPECT_EQ(Battles().Size(), 0u);
  const Json query = Json::Table({{"uuidCombatConverterId", battle.BattleKnobId}});
  EXPECT_TRUE(SendRequest("POST /combat/combatPrepare", Json::Table({{"query", query.ToText()}})))
      << "latecomers need a token to see the results";
  const Json entry = LatestLog();
  EXPECT_EQ(entry["combatData"]["battleId"].Text(), "") << "a battle that was not recorded must have no id in the log";
  EXPECT_EQ(entry["combatData"]["result"].Integer(), 1);
  // The log has two values for health. With the loss limited to a quarter of full health, 1 - 0.25
  // = 0.75 remains, although the other value is 0.5.
  EXPECT_EQ(entry["combatData"]["myCommanderHealth"].Number(), 0.5);
  EXPECT_EQ(entry["combatData"]["myCommanderHBHealth"].Number(), 0.75) << "a victory must cost at most 25% health";
  const auto rewards = engine::ReadRecord<std::vector<RedeemerObject>>(entry["rewards"]);
  const RedeemerObject* won = engine::Find(rewards, "sc", &RedeemerObject::data);
  ASSERT_TRUE(won);
  EXPECT_EQ(AccountValue("inventory.sc"), coins + static_cast<double>(won->quantity));
  EXPECT_GE(CoinsForQuest(), static_cast<double>(won->quantity)) << "quests must count the coins for towers";
  EXPECT_FALSE(HasCamp());
  // An empty `combatId` means that the army is out of the battle. The loot tells the outcomes
  // apart: `ALostBattleLeavesTheCamp` expects none.
  EXPECT_TRUE(Army()->combatId.empty() && Army()->lootData);
}

TEST_F(BattlesTest, OthersCannotWatchASoloBattle) {
  const Json battle = Battles()[0]["BattleKnobId"];
  // Calls the handler directly, because the call has to come from a player who is not in the
  // battle.
  backend.Transact([&](Call& call) {
    call.player = call.players.Create("device", "other");
    call.data = Json::Table({{"battleKnobId", battle}});
    Routes::Find("GET /combat/fetchCombat")->handler(call);
    EXPECT_EQ(call.result["message"].Text(), "combat_not_found");
  });
}

TEST_F(BattlesTest, ALostBattleLeavesTheCamp) {
  ASSERT_EQ(Battles().Size(), 1u);
  EndBattle(CombatOutcome::Defeat);
  EXPECT_TRUE(HasCamp());
  EXPECT_TRUE(Army()->combatId.empty() && !Army()->lootData);
}

TEST_F(BattlesTest, VictoryRightAfterTheStartIsRefused) {
  EnterBattle();
  // `Now` counts seconds and `StartTimestamp` milliseconds, hence the factor. The line must follow
  // `EnterBattle`, so that no time lies between the start and the report.
  backend.SetState(uid, "account.combats.0.StartTimestamp", backend.Now() * 1000);
  EXPECT_FALSE(ReportResult(CombatOutcome::Victory)) << "a victory right after the start must be refused";
  EndBattle(CombatOutcome::Defeat);  // possible because the battle goes on
  EXPECT_TRUE(HasCamp());
}

TEST_F(BattlesTest, ALostBattlePaysForFallenTowers) {
  EnterBattle();
  backend.AddTime(60);
  const double coins = AccountValue("inventory.sc");
  BeginQuestForCoins();
  // The reported number is far too high on purpose. The camp's own two towers limit the reward to
  // 2 * 10 = 20 coins; a million towers would pay 10,000,000.
  const std::vector<RedeemerObject> rewards = RewardsAfterDefeat(1'000'000);
  ASSERT_EQ(rewards.size(), 1u);
  EXPECT_EQ(rewards[0].quantity, 20) << "a camp has only two side towers, which are worth 10 coins each";
  EXPECT_EQ(AccountValue("inventory.sc"), coins + 20);
  EXPECT_EQ(CoinsForQuest(), 20);
}

TEST_F(BattlesTest, NoTowerFallsRightAfterTheStart) {
  EnterBattle();
  backend.SetState(uid, "account.combats.0.StartTimestamp", backend.Now() * 1000);
  // Two towers is a number that the camp really has, so only the missing fighting time can be the
  // reason for the empty rewards.
  EXPECT_TRUE(RewardsAfterDefeat(2).empty());
}

TEST_F(BattlesTest, ComputerFightsForAbsentPlayer) {
  // Nobody has signed in or entered the battle, so ten minutes are enough for the backend to
  // settle it. Either side may win, which is why the next check ties the camp to the logged
  // result, where 1 is a victory.
  backend.AddTime(600);
  EXPECT_EQ(Battles().Size(), 0u);
  EXPECT_EQ(HasCamp(), LatestLog()["combatData"]["result"].Integer() != 1) << "only a defeat must leave the camp";
}

TEST_F(BattlesTest, ResultsAreAwaitedForADay) {
  // This login makes the difference to `ComputerFightsForAbsentPlayer`, where the battle is over
  // after ten minutes. The request below it has no results and must fail without ending the
  // battle.
  LogIn();
  EXPECT_FALSE(SendRequest("POST /combat/end", Json::Table({{"battleKnobId", Battles()[0]["BattleKnobId"]}})));
  backend.AddTime(3600);
  EXPECT_EQ(Battles().Size(), 1u) << "the player may be fighting without a connection";
  LogIn();
  backend.AddTime(86'400);
  EXPECT_EQ(Battles().Size(), 0u) << "a battle that crashes the game at each start must end, too";
}

TEST_F(BattlesTest, PlayersOnlineHaveTimeForTheBattle) {
  Connect();
  EnterBattle();
  // Twenty minutes is twice the time after which an absent player's battle is over.
  backend.AddTime(1200);
  ASSERT_EQ(Battles().Size(), 1u) << "the player may have begun to fight late";
  EXPECT_TRUE(ReportResult(CombatOutcome::Victory));
  EXPECT_FALSE(HasCamp());
}

TEST_F(BattlesTest, ReturningPlayerHasTimeForTheBattle) {
  LogIn();
  backend.AddTime(3600);
  LogIn();
  Connect();
  // The battle is more than an hour old by now, but the second login gives the player time again.
  // That time is limited too: 4000 seconds later the battle must be over, even though the player
  // has connected.
  backend.AddTime(300);
  EXPECT_EQ(Battles().Size(), 1u) << "the player has begun it again";
  backend.AddTime(4000);
  EXPECT_EQ(Battles().Size(), 0u);
}

TEST_F(BattlesTest, BattleGoesOnWhenTheComputerWakesUp) {
  Connect();
  EnterBattle();
  // Unlike the same time passed with `AddTime`, a sleep must not use up the player's time. The 300
  // seconds after it show that the battle is not settled soon after waking either.
  Sleep(10);
  backend.AddTime(300);
  ASSERT_EQ(Battles().Size(), 1u);
  EXPECT_TRUE(ReportResult(CombatOutcome::Victory));
  EXPECT_FALSE(HasCamp());
}

TEST_F(BattlesTest, PlayerCanContinueAfterDaysAway) {
  EnterBattle();
  Sleep(48);
  backend.AddTime(300);
  ASSERT_EQ(Battles().Size(), 1u);
  EXPECT_TRUE(ReportResult(CombatOutcome::Victory));
  EXPECT_FALSE(HasCamp());
}

TEST_F(BattlesTest, BattleThatCrashesTheGameAtEachStartEnds) {
  EnterBattle();
  // One such sleep leaves the battle open in the test above. Five in a row must not, or a battle
  // that can never be finished would stay forever.
  for (int start = 0; start < 5; ++start) Sleep(48);
  EXPECT_EQ(Battles().Size(), 0u);
}

TEST_F(BattlesTest, AbsentPlayerDoesNotKeepTheCampFromOthers) {
  EnterBattle();
  ConnectSomebodyElse();
  // The other player is connected, and the owner of the battle is not. Having entered the battle
  // does not hold the camp for two hours.
  backend.AddTime(2 * 3600);
  EXPECT_EQ(Battles().Size(), 0u);
}

TEST_F(BattlesTest, PlayerCanContinueAfterHoursAwayThoughOthersReturnFirst) {
  EnterBattle();
  Sleep(5);
  ConnectSomebodyElse();
  // After the sleep, the owner still has the battle at 300 seconds and has lost it at 300 + 600 =
  // 900, so the limit lies between the two.
  backend.AddTime(300);
  EXPECT_EQ(Battles().Size(), 1u);
  backend.AddTime(600);
  EXPECT_EQ(Battles().Size(), 0u);
}

TEST_F(BattlesTest, ReplaysAreKeptForDays) {
  const Json battle = Battles()[0]["BattleKnobId"];
  backend.Transact([&](Call& call) {
    SaveReplay(call, battle.Text(), Json::Table({{"gameplayEvents", Json::List()}}));
  });
  EndBattle(CombatOutcome::Defeat);
  // Fetches the log as a client does before reading it. An entry offers a replay by naming the
  // battle's id, which is empty for a battle that was not recorded.
  const auto offeredReplay = [&] {
    EXPECT_TRUE(SendRequest("GET /user_logs/fetch", Json::Table()));
    return LatestLog()["combatData"]["battleId"] == battle;
  };
  // Ten hours is well past the hour for which results are kept, so the replay must outlive them.
  backend.AddTime(10 * 3600);
  EXPECT_TRUE(SendRequest("GET /combat/fetchReplay", Json::Table({{"battleKnobId", battle}})));
  EXPECT_TRUE(offeredReplay());
  backend.AddTime(3 * 86'400);
  EXPECT_FALSE(offeredReplay()) << "the log must not offer a replay that is gone";
}

TEST_F(BattlesTest, OfflineVictoryIsAcceptedLater) {
  // Five minutes is still within the time that an absent player has. Entering the battle then
  // keeps it open for the hour that follows, without a connection.
  backend.AddTime(300);
  EnterBattle();
  backend.AddTime(3600);
  ASSERT_EQ(Battles().Size(), 1u);
  EXPECT_TRUE(ReportResult(CombatOutcome::Victory));
  EXPECT_FALSE(HasCamp());
}

struct FirstBattleTest : RoutesTest {
  FirstBattleTest() : RoutesTest("island") {}
  // A method and not part of the constructor, because the tests attack repeatedly. A failed ASSERT
  // leaves only this method, and the calling test goes on.
  void Attack() {
    ASSERT_TRUE(
        SendRequest("POST /world/assembleAndSendArmy/nue-1001",
                    Hux::JSON::Parse(R"({"commanderId": "cmdr_tl_sahri", "armyId": "0", "dest_q": 8, "dest_r": 17})")));
    ASSERT_TRUE(AddTimeUntil(1, [&] { return Battles().Size() > 0; }));
  }
  void Win() {
    Attack();
    EndBattle(CombatOutcome::Victory);
  }
  bool HasCamp() {
    bool isThere = false;
    backend.Transact([&](Call& call) {
      // Looks in the world that belongs to this player's record, whereas the other fixture uses
      // the world of the call.
      isThere = !!World::Of(call, call.players.Find(uid)).Context().continent().GetObjectAt({8, 17});
    });
    return isThere;
  }
};

TEST_F(FirstBattleTest, FirstCampReturnsUntilTheVictoryIsSaved) {
  Win();
  EXPECT_FALSE(HasCamp());
  backend.AddTime(60);
  EXPECT_TRUE(HasCamp()) << "the camp must return while the first victory is not saved";
  Win();
  // This entry is what counts as the saved victory. Before it the camp was back within a minute;
  // with it, the camp must stay away for an hour.
  backend.SetState(uid, "account.nueData.completed", Json::List({"10"}));
  backend.AddTime(3600);
  EXPECT_FALSE(HasCamp());
}

// Ends three battles in different ways: by the computer, by calling the army back, and by a defeat
// that the player reports. Only the last may add an entry, so `before` stays the reference
// throughout.
TEST_F(FirstBattleTest, OnlyBattlesThatThePlayerHasFoughtAreLoggedAsLost) {
  const auto logged = [&] { return backend.State(uid)["account"]["Log"]["logs"].Size(); };
  const std::size_t before = logged();
  // The computer fights for absent players. An army without troops always loses.
  backend.SetState(uid, "account.commanders.0.decks.0", Json::List());
  Attack();
  backend.AddTime(600);
  EXPECT_EQ(Battles().Size(), 0u);
  EXPECT_EQ(logged(), before) << "the computer has fought for the absent player";
  Attack();
  LogIn();
  ASSERT_TRUE(SendCommand("Army/StopAllArmies", R"("onlyCombats": 0)"));  // the tutorial begins the march again
  EXPECT_EQ(Battles().Size(), 0u);
  EXPECT_EQ(logged(), before) << "the tutorial has called the battle off";
  Attack();
  EndBattle(CombatOutcome::Defeat);
  EXPECT_EQ(logged(), before + 1);
}

}  // namespace
}  // namespace standins
