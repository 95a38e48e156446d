/*
 * Checks against a local backend where the player ends up after asking to join a battle. The tests
 * log in, call JoinCombat and wait with Until, because the answer to a fetch arrives later; the
 * active battle id then shows whether the battle was entered. Faults added to the backend set the
 * reply to a fetch and its delay. The last test calls ContextTypeOf directly.
 */
#include "client/combat/session/CombatLordContext.h"
#include "client/combat/session/CombatManager.h"
#include "client/combat/session/CombatModeInit.h"
#include "client/core/data/JSON.h"
#include "client/fx/FloatingTextManager.h"
#include "client/session/LocalBackendTest.h"
#include "client/session/LocalPlayerUtils.h"

namespace {

using CombatManagerJoinTest = LocalBackendTest;

TEST_F(CombatManagerJoinTest, OnlyExistingBattlesCanBeWatched) {
  LogIn();
  auto& battles = *hub().GetManager<CombatManager>();
  const std::string id = "0f8fad5b-d9cb-469f-a165-70867728950e";
  int refusals = 0;
  // The manager does not know this battle, so the backend is asked, and only the false answer is
  // counted.
  battles.JoinCombat(id, /*observer=*/true, 0, SimBridge::SIMCTXT_None,
                     [&](bool isThere) { refusals += isThere ? 0 : 1; });
  EXPECT_TRUE(Until([&] { return refusals == 1; }));
  EXPECT_TRUE(battles.ActiveBattleKnobId().empty());

  const auto battle = std::make_shared<CombatInstanceData>();  // a battle between other players
  battle->BattleKnobId = id;
  battles.AddCombat(battle);
  // The battle is in the list now, so JoinCombat enters it before returning and there is nothing
  // to wait for.
  battles.JoinCombat(id, /*observer=*/true, 0);
  EXPECT_EQ(battles.ActiveBattleKnobId(), id);
}

TEST_F(CombatManagerJoinTest, PlayersAreToldIfTheyCannotEnterABattle) {
  LogIn();
  FloatingTextManager::Initialize();
  ASSERT_TRUE(Until([] { return FloatingTextManager::Instance(); }));
  const engine::SceneObject& texts = *FloatingTextManager::Instance()->GetContainer();
  auto& battles = *hub().GetManager<CombatManager>();
  // Without a callback the player is told by a floating text. This id has to be fetched first, so
  // the text comes later.
  battles.JoinCombat("K-1", /*observer=*/true, 0);
  EXPECT_TRUE(Until([&] { return texts.ChildCount() == 1; }));
  // An empty id is refused within the call, so the second text can be checked at once.
  battles.JoinCombat("", /*observer=*/true, 0);
  EXPECT_EQ(texts.ChildCount(), 2);
}

TEST_F(CombatManagerJoinTest, BattleCanBeJoinedAfterAFailedRequest) {
  LogIn();
  auto& battles = *hub().GetManager<CombatManager>();
  const std::string id = "0f8fad5b-d9cb-469f-a165-70867728950e";
  // The replies are used in this order: an error for the first join, the battle for the second.
  for (const char* reply : {R"({"err": "^Busy.", "result": {"fatal": false}})",
                            R"({"err": null, "result": {"BattleKnobId": "0f8fad5b-d9cb-469f-a165-70867728950e"}})"}) {
    backend.AddFault({.route = "/combat/fetchCombat", .reply = Hux::JSON::Parse(reply)});
  }
  std::vector<bool> answers;
  const auto join = [&] {
    // Waiting for more answers than before keeps the second join from passing on the answer to the
    // first.
    const std::size_t before = answers.size();
    battles.JoinCombat(id, /*observer=*/true, 0, SimBridge::SIMCTXT_None,
                       [&](bool isThere) { answers.push_back(isThere); });
    return Until([&] { return answers.size() > before; });
  };
  ASSERT_TRUE(join());
  // Succeeds because JoinCombat forgets the failed fetch. A remembered failure would be answered
  // without a new request.
  ASSERT_TRUE(join());
  EXPECT_EQ(answers, (std::vector{false, true}));
}

TEST_F(CombatManagerJoinTest, PlayersWhoHaveGoneElsewhereAreNotTakenToTheBattle) {
  using WylGameplay::GameModeCog;
  LogIn();
  auto& battles = *hub().GetManager<CombatManager>();
  // The delay lets the mode change below happen before the reply arrives.
  backend.AddFault({.route = "/combat/fetchCombat",
                    .reply = Hux::JSON::Parse(R"({"err": null, "result": {"BattleKnobId": "duel"}})"),
                    .delayMS = 1000});
  bool isThere = false;
  battles.JoinCombat("duel", /*observer=*/true, 0, SimBridge::SIMCTXT_None, [&](bool isFound) { isThere = isFound; });
  GameModeCog::GetInstance()->TransitionTo(GameModeCog::MODE_MODE_SELECT, {}, WylGameplay::TransitionType::None);
  // The callback says true because the battle was found, although the player is not taken there.
  ASSERT_TRUE(Until([&] { return isThere; }));
  EXPECT_EQ(battles.ActiveBattleKnobId(), "");
}

TEST_F(CombatManagerJoinTest, PlayersWhoHaveBegunAnotherBattleStayInIt) {
  LogIn();
  auto& battles = *hub().GetManager<CombatManager>();
  backend.AddFault({.route = "/combat/fetchCombat",
                    .reply = Hux::JSON::Parse(R"({"err": null, "result": {"BattleKnobId": "duel"}})")});
  bool isThere = false;
  battles.JoinCombat("duel", /*observer=*/true, 0, SimBridge::SIMCTXT_None, [&](bool isFound) { isThere = isFound; });
  const auto init = std::make_shared<WylGameplay::CombatModeInit>();
  init->combatData = std::make_shared<CombatInstanceData>();
  const auto newBattle = std::make_shared<WylGameplay::CombatLordContext>(init);
  // Takes the place of a battle begun during the wait. The game mode stays the same, so only the
  // comparison of contexts can keep the player out of the duel.
  battles.CachedCombatContext = newBattle;
  ASSERT_TRUE(Until([&] { return isThere; }));
  EXPECT_EQ(battles.ActiveBattleKnobId(), "");
  // Cleared before Dispose, so that the manager does not hold a disposed context for the tests
  // that follow.
  battles.CachedCombatContext = nullptr;
  newBattle->Dispose();
}

TEST_F(CombatManagerJoinTest, PlayersReturnToTheirBattleAsItWas) {
  LogIn();
  const std::int64_t me = LocalPlayerUtils::uid();
  struct Case {
    std::vector<std::int64_t> uids;
    bool isOnBackend;
    SimBridge::enSimContextTypes type;
  };
  // The first case is also on the server and still gives Fray, because teams are checked before
  // the server state. In the last case the local player is missing from the uids, which makes them
  // an observer.
  for (const Case& it : {Case{{1, 2, 3, 4, 5, me, 0}, true, SimBridge::SIMCTXT_Combat_Fray},
                         {{me, 2, 0}, true, SimBridge::SIMCTXT_Combat_SimClient},
                         {{me, 1, 0}, false, SimBridge::SIMCTXT_Combat_Local},
                         {{3, 2, 0}, true, SimBridge::SIMCTXT_Combat_SimObserver}}) {
    CombatInstanceData battle;
    for (const std::int64_t uid : it.uids) battle.Players.emplace_back().Uid = uid;
    if (it.isOnBackend) {
      battle.SimState = CombatInstanceData::ServerSimState::Established;
    } else {
      battle.WorldData.emplace().combatType = WorldCombatType::LocalPVE;
    }
    // The request is empty, so the type follows from the battle alone.
    EXPECT_EQ(CombatManager::ContextTypeOf(battle, {}), it.type);
  }
}

}  // namespace
