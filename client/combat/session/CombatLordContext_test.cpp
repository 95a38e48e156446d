/*
 * Tests how a battle session starts, ends and reports its results, first without a server and then
 * against a small WebSocket server. The first fixture collects players and settings in init, and
 * Make builds the context from them, so a test has to fill init before it calls Make. ResultsAfter
 * plays the part of the simulation by setting the victory state and the winner, and returns the
 * results that the context derives from them. The second fixture adds the server and a clock that
 * is moved by hand.
 */
#include "client/combat/session/CombatLordContext.h"

#include <gmock/gmock.h>

#include <optional>
#include <thread>

#include "client/combat/channel/CombatSubscriber.h"
#include "client/combat/channel/PortalCombat.h"
#include "client/combat/hud/CombatResultsWidgetInfo.h"
#include "client/combat/session/CombatLordCog.h"
#include "client/combat/session/CombatManager.h"
#include "client/combat/session/PlayerManager.h"
#include "client/combat/sim/RuntimeForTest.h"
#include "client/kernel/GameFlowEvents.h"
#include "client/progression/levelups/WorldCombatRewardsManager.h"
#include "client/rules/CombatConfigManager.h"
#include "client/rules/data/DataForTest.h"
#include "client/rules/world/CombatCommands.h"
#include "client/sdk/hub/FixedRepliesTest.h"
#include "engine/core/DateTime.h"
#include "standins/backend/ServerWebSocket.h"

namespace WylGameplay {
namespace {

using WylCombatSim::PlayerFrameDataInfo;

// The local player's uid is 7.
struct CombatLordContextTest : Hux::Zentro::FixedRepliesTest {
  CombatLordContextTest() {
    config.GameComponents = {Hux::Zentro::CreateManager<CombatManager>};
    runtime.cogs.CogMgr_RegisterCog<PlayerManager>(WylCommon::WANT_None);
    runtime.cogs.CogMgr_RegisterCog<CombatLordCog>(WylCommon::WANT_None);
    runtime.cogs.CogMgr_RegisterCog<PortalCombat>(WylCommon::WANT_None);
    runtime.cogs.CogMgr_RegisterCog<WylCommon::GameFlowEvents>(WylCommon::WANT_None);
    init->CombatType = SimBridge::SIMCTXT_Combat_Local;
    init->combatData = std::make_shared<CombatInstanceData>();
    init->combatData->AttackerUid = 7;
    Login();
  }
  ~CombatLordContextTest() override {
    // context is null in a test that never calls Make. Destroy runs in the destructor body, while
    // runtime and the other members still exist.
    if (context) context->Destroy();
  }

  // Adds a player. Players alternate between the two sides.
  void AddFighter(std::int64_t uid, std::vector<std::string> actionTags = {}) {
    auto& players = init->combatData->Players;
    CombatInstanceData::Player& player = players.emplace_back();
    player.Uid = uid;
    player.ArmyId = std::to_string(uid);
    player.CommanderLevel = 4;
    // The side follows from the position in the list: the first player gets side 0, the second
    // side 1 and the third side 0 again.
    player.Side = (static_cast<int>(players.size()) - 1) % 2;
    player.ActionTags = std::move(actionTags);
  }
  // Enters the players in PlayerManager in the order of combatData, so that an index means the
  // same player in both. AddPlayer must append to playerManagerInfos, because the line after it
  // fills in the last entry. A context without simKnob is returned as it is.
  CombatLordContext& Make() {
    context = std::make_shared<CombatLordContext>(init);
    if (!context->simKnob) return *context;
    PlayerManager& players = *PlayerManager::GetInstance();
    for (const auto& player : init->combatData->Players) {
      players.AddPlayer(*context->simKnob, player.Uid, 0, 100, static_cast<SimBridge::Side>(player.Side));
      context->simKnob->userData.playerManagerInfos.back().m_combatInstanceDataPlayer = player;
    }
    return *context;
  }
  // winner is a player index, or -1 for a tie. GetCombatResults may replace the winner in the
  // context and write to frame, so tests also check these after the call.
  CombatResultsWidgetInfo ResultsAfter(SimBridge::eVictoryState state, int winner) {
    context->victoryState = state;
    context->victoryWinningPlayer = winner;
    return context->GetCombatResults(frame);
  }

  const DataForTest data{{"combatRewards.json", "{}"},
                         {"global_values.json", R"({"CombatNoSnapshotTimeout": 5})"},
                         {"client_config.json", R"({"PortalCombatCommsRequestTimeout": 5})"}};
  WylCombatSim::RuntimeForTest runtime;
  std::shared_ptr<CombatModeInit> init = std::make_shared<CombatModeInit>();
  std::shared_ptr<CombatLordContext> context;
  PlayerFrameDataInfo frame;
};

// The local player, uid 7, is not in this battle. Uid 5 is the attacker, so the view is that of
// uid 8. Uid 8 has no known army power and must get the 1200 of uid 5.
TEST_F(CombatLordContextTest, SpectatorsSideWithTheDefender) {
  AddFighter(5);
  AddFighter(8);
  init->combatData->AttackerUid = 5;
  init->combatData->WorldData.emplace().armyPowers["5"] = 1200;
  const CombatLordContext& battle = Make();
  EXPECT_EQ(init->GetSides().me->Uid, 8);
  EXPECT_FALSE(battle.IsLocalPlayerInvolved());
  EXPECT_EQ(battle.m_myArmyPower, 1200) << "an army of unknown power must count as strong as its opponent";
  EXPECT_THAT(battle.m_opponentTowerLevels, testing::ElementsAre(0, 4, 4));
  EXPECT_EQ(battle.GetMapName(), "GroundA13");
}

TEST_F(CombatLordContextTest, BattleWithoutDataCannotBegin) {
  EXPECT_THROW(CombatLordContext(std::make_shared<CombatModeInit>()), std::invalid_argument);
}

TEST_F(CombatLordContextTest, BattleWithoutOpponentShowsAnError) {
  AddFighter(7);
  const CombatLordContext& battle = Make();
  EXPECT_TRUE(battle.HasError());
  EXPECT_EQ(battle.lordState, enLordState::LORD_ErrorDialogPrompt);
}

// The first pass has to move on to LORD_KnobFinishBegin. The second quits again from
// LORD_KnobFinishAwait and must stay there, since going back would run the teardown twice.
TEST_F(CombatLordContextTest, QuittingEndsTheBattleOnceAndWithoutResults) {
  AddFighter(7);
  AddFighter(8);
  CombatLordContext& battle = Make();
  const auto shownFrame = std::make_unique<WylCombatSim::SimLogicFrame>();
  for (const enLordState next : {enLordState::LORD_KnobFinishBegin, enLordState::LORD_KnobFinishAwait}) {
    battle.EndGame(EndGameType::kEndGame_Quit);
    battle.SimLogic_ApplyForeLogicSnapshot(*battle.simKnob, *shownFrame);
    EXPECT_EQ(battle.lordState, next);
    EXPECT_FALSE(battle.IsCombatComplete());
    battle.lordState = enLordState::LORD_KnobFinishAwait;  // later frames must not restart the teardown
  }
}

// Uid 7 has index 0, so a win by player 1 is a loss, which is reported as kVS_None. Once results
// are fetched, the simulated tie with winner -1 must give way to a victory of player 0. Uid 8 lost
// ten buildings, of which the frame keeps eight.
TEST_F(CombatLordContextTest, ServerResultsOverrideTheSimulation) {
  AddFighter(7);
  AddFighter(8);
  Make();
  EXPECT_EQ(ResultsAfter(SimBridge::kVS_PlayerWon, 0).victoryState, SimBridge::kVS_PlayerWon);
  EXPECT_EQ(ResultsAfter(SimBridge::kVS_PlayerWon, 1).victoryState, SimBridge::kVS_None);

  auto fetchedResults = std::make_shared<WorldShared::FetchCombatResultsResponse>();
  fetchedResults->combatParticipantResultData[7].outcome = CombatOutcome::Victory;
  fetchedResults->combatParticipantResultData[8].outcome = CombatOutcome::Defeat;
  fetchedResults->combatParticipantResultData[8].armyResult.persistentBuildingsLost = {100, 101, 1, 2, 3,
                                                                                       4,   5,   6, 7, 8};
  fetchedResults->combatParticipantResultData[99].outcome = CombatOutcome::Victory;  // not in this battle
  context->combatSubscriber->FetchedCombatResults = fetchedResults;
  const CombatResultsWidgetInfo results = ResultsAfter(SimBridge::kVS_PlayersTied, -1);
  EXPECT_EQ(results.victoryState, SimBridge::kVS_PlayerWon);
  EXPECT_EQ(context->victoryWinningPlayer, 0);
  EXPECT_TRUE(results.rightMidDead);
  EXPECT_EQ(frame.m_players[1].NumPersistentBuildingsDestroyed, 8) << "losses must be capped at what a frame holds";
}

// The uids 5, 8, 7 and 9 get the sides 0, 1, 0 and 1, so uid 7 fights beside uid 5. A win by
// player 0 therefore counts for uid 7, although its own index is 2.
TEST_F(CombatLordContextTest, PlayersWinAndLoseWithTheirTeam) {
  for (const std::int64_t uid : {5, 8, 7, 9}) AddFighter(uid);
  const CombatLordContext& battle = Make();
  EXPECT_TRUE(battle.IsLocalPlayerInvolved());
  EXPECT_EQ(init->GetSides().opponent->Uid, 8);
  frame.m_players[0].PersistentBuildingsDestroyed[0] = 101;  // the first player of each side owns its base
  frame.m_players[0].NumPersistentBuildingsDestroyed = 1;
  const CombatResultsWidgetInfo wonResults = ResultsAfter(SimBridge::kVS_PlayerWon, 0);
  EXPECT_EQ(wonResults.victoryState, SimBridge::kVS_PlayerWon);
  EXPECT_TRUE(wonResults.leftTopDead || wonResults.leftBotDead);
  EXPECT_EQ(ResultsAfter(SimBridge::kVS_PlayerWon, 1).victoryState, SimBridge::kVS_None);
}

// The simulation names player 0 as the winner, but the event reports a defeat of the local player,
// so the win must pass to player 1.
TEST_F(CombatLordContextTest, OutcomeFromTheBackendOverridesTheSimulation) {
  init->combatData->BattleKnobId = "3f2504e0-4f89-41d3-9a0c-0305e82c3301";
  AddFighter(7);
  AddFighter(8);
  Make();
  WorldCombatRewardsManager::Init();
  CombatOutcomeEvent event;
  event.battleKnobId = init->combatData->BattleKnobId;
  event.outcome = CombatOutcome::Defeat;
  Hux::Zentro::Hub::Find<CombatManager>()->CombatOutcome(event);
  EXPECT_EQ(ResultsAfter(SimBridge::kVS_PlayerWon, 0).victoryState, SimBridge::kVS_None);
  EXPECT_EQ(context->victoryWinningPlayer, 1);
}

// The fixture also sets the local player as AttackerUid, so the win shows that the action tags
// decide who defends. The tie itself stays visible in victoryStateOriginal.
TEST_F(CombatLordContextTest, DefenderWinsATie) {
  AddFighter(8, {"attacking"});
  AddFighter(7, {"defending"});
  Make();
  frame.m_players[1].PersistentBuildingsDestroyed[0] = 101;
  frame.m_players[1].NumPersistentBuildingsDestroyed = 1;
  const CombatResultsWidgetInfo results = ResultsAfter(SimBridge::kVS_PlayersTied, -1);
  EXPECT_EQ(results.victoryStateOriginal, SimBridge::kVS_PlayersTied);
  EXPECT_EQ(results.victoryState, SimBridge::kVS_PlayerWon);
  EXPECT_TRUE(results.leftTopDead && !results.leftBotDead) << "the towers of a player on side 1 must be swapped";
  EXPECT_EQ(results.rightPlayerName, "No Name");
}

// The army powers 300 and 100 give a ratio of 3, which reaches the row for ratio 2 with the value
// 0.5. A tower worth 10 therefore pays 10 * 0.5 = 5.
TEST_F(CombatLordContextTest, TowersOfWeakOpponentsPayLess) {
  const DataForTest rules{
      {"combatRewards.json",
       R"({"RewardCollections": [{"CombatTags": ["victory"],
                                                    "SentryTower": {"1": [{"type": "inv", "data": "sc", "quantity": 10}]}}]})"},
      {"commanderRewards.json",
       R"({"CombatLoot": {"Multipliers": {"sc": {"Data": [{"ArmyPowerRatio": 2, "Value": 0.5}]}}}})"},
      {"global_values.json", "{}"},
      {"client_config.json", "{}"}};
  AddFighter(7);
  AddFighter(8);
  auto& powers = init->combatData->WorldData.emplace().armyPowers;
  powers["7"] = 300;
  powers["8"] = 100;
  Make();
  EXPECT_EQ(RedeemerObject::ToRedeemerString(context->GetSentryRedeems()), "redeemer[inv:sc:5]");
}

TEST_F(CombatLordContextTest, ResultsMentionSuddenDeathOnceTheServerHasConfirmedTheEnd) {
  AddFighter(7);
  AddFighter(8);
  Make();
  // Hides the fixture's member of the same name. ResultsAfter still passes that member, so sudden
  // death can reach the results only through the context, which was given the overtime frame
  // before the summary frame.
  const auto frame = std::make_unique<WylCombatSim::SimLogicFrame>();
  for (const auto phase : {SimBridge::kCP_Overtime, SimBridge::kCP_Summary}) {
    frame->simBlob.simCombatState.phase = phase;
    context->SimLogic_ApplyForeLogicSnapshot(*context->simKnob, *frame);
  }
  EXPECT_TRUE(ResultsAfter(SimBridge::kVS_PlayerWon, 0).isSuddenDeath);
}

// A battle on a server that confirms every message, and does nothing else.
struct ServerBattleTest : CombatLordContextTest {
  ServerBattleTest() {
    Reply("/combat/combatPrepare", Json::Table({{"prepInfo", R"({"combatToken": "secret"})"}}));
    init->CombatType = SimBridge::SIMCTXT_Combat_SimClient;
    init->combatData->BattleKnobId = "3f2504e0-4f89-41d3-9a0c-0305e82c3301";
    AddFighter(7);
    AddFighter(8);
    StartServer();
    Make().simKnob->phaseStatus = WylCombatSim::PHASE_AssembleComplete;
  }
  // Undoes the clock changes made by Step. The server is a member of this struct, so it is gone
  // before the base destructor destroys the context.
  ~ServerBattleTest() override { engine::SetUtcNow({}); }

  void StartServer() {
    server.emplace([](const standins::HttpRequest& request, standins::HttpResponse& response) {
      std::optional<standins::ServerWebSocket> socket = standins::ServerWebSocket::Accept(request, response);
      while (const std::optional<std::string> message = socket->NextMessage()) {
        // A message is a header line followed by JSON, and the reply carries the same requestId. A
        // message without a line break is parsed whole, because npos + 1 wraps to 0.
        const Json data = Hux::JSON::Parse(std::string_view(*message).substr(message->find('\n') + 1));
        socket->Send({"portal\nrequestId=" + std::string(data["requestId"].Text()), "{}"});
      }
    });
    // Replaces the first four characters, the http of the URL, with ws and keeps the rest. This
    // runs at every start, since a new server may get another address.
    init->combatData->shardInfo.urlProdderr = "ws" + server->Url().substr(4) + "/battle";
  }
  // Moves the clock, then runs one round of the subscriber and of PortalCombat. The server sends
  // no snapshots, so the flag for the first one is set by hand.
  void Step(std::chrono::milliseconds passed) {
    engine::SetUtcNow(engine::UtcNow() + passed);
    context->simKnob->pendingFableState.haveReceivedAtLeastOneSnapshot = true;
    context->combatSubscriber->Update();
    runtime.cogs.CogMgr_GetCog<PortalCombat>()->Cog_UpdateTickMain(runtime.cogs, 0);
  }
  bool RunUntilSubscribed() {
    return Until(world, [&] {
      Step(std::chrono::milliseconds(1));
      return context->combatSubscriber->IsSubscribed();
    });
  }

  std::optional<standins::HttpServer> server;
};

// Waits in both phases until the epoch reports a late tick, as the server sends none. A single
// Update must then drop the subscription, and further steps must restore it.
TEST_F(ServerBattleTest, ReconnectsWhenTheServerFallsSilent) {
  ASSERT_TRUE(RunUntilSubscribed());
  context->lordState = enLordState::LORD_MayhemBloodAndGore;
  WylCombatSim::SimContextKnob& knob = *context->simKnob;
  knob.epochInfo.PrepareForBattle(true);
  // In kCP_Summary, this device already shows the end of the battle, but the server has not confirmed it.
  for (const auto phase : {SimBridge::kCP_Combat1, SimBridge::kCP_Summary}) {
    knob.userData.combatState.phase = phase;
    EXPECT_TRUE(Until(world, [&] {
      knob.epochInfo.MarchGameTime(0);
      return knob.epochInfo.SyncTickLate;
    })) << phase;
  }
  context->Update(0);
  EXPECT_FALSE(context->combatSubscriber->IsSubscribed());
  EXPECT_TRUE(RunUntilSubscribed());
}

// After the end of the session, the player may be playing the battle on another device, so this device must not hand it
// to the computer.
TEST_F(ServerBattleTest, ComputerTakesOverOnlyDuringASession) {
  config::CombatConfigManager::Init();
  WylCombatSim::SimContextKnob& knob = *context->simKnob;
  knob.phaseStatus = WylCombatSim::PHASE_DullOld;  // so the simulation is not called
  PlayerManager& players = *PlayerManager::GetInstance();
  bool wasHuman = false;
  EXPECT_TRUE(players.EndCombatForLocalPlayer(knob, wasHuman));
  EXPECT_FALSE(players.IsHumanControlled(knob, 0));
  // Undoes the takeover, so that the second half starts with a human player and its result does
  // not come from the first half.
  players.LocalPlayerReconnected(knob);
  Hux::Zentro::Hub::Instance()->Disconnect(false);
  EXPECT_FALSE(players.EndCombatForLocalPlayer(knob, wasHuman));
  EXPECT_TRUE(players.IsHumanControlled(knob, 0));
}

TEST_F(ServerBattleTest, SurvivesTwentySecondsOfSilence) {
  using namespace std::chrono_literals;
  ASSERT_TRUE(RunUntilSubscribed());
  context->combatSubscriber->Reconnect();
  server.reset();
  // 200 steps of 100 ms make 20 seconds on the test clock, but need only about 0.2 seconds of real
  // sleep.
  for (int i = 0; i < 200; ++i) {
    Step(100ms);
    std::this_thread::sleep_for(1ms);  // lets the socket's thread work
  }
  StartServer();
  EXPECT_TRUE(RunUntilSubscribed());
  EXPECT_FALSE(context->IsErrorShown());
}

}  // namespace
}  // namespace WylGameplay
