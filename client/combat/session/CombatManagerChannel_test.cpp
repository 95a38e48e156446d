/*
 * Feeds messages to the channel's handlers as the battle server would, and checks what reaches the
 * simulation. The fixture sets up a battle between two players, with the local one at index 0, and
 * replaces the library's tap function with one that writes each tap down as text. Helpers wrap a
 * payload, a command or a snapshot into a message and report whether handling it threw. The tests
 * cover filtering of deploys, spectators, snapshot limits and large numbers sent as text; one
 * separate test checks the desync event log.
 */
#include "client/combat/session/CombatManagerChannel.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <cmath>
#include <set>

#include "client/combat/channel/PortalCombatConnector.h"
#include "client/combat/scene/EventManager.h"
#include "client/combat/session/CombatDesyncDetection.h"
#include "client/combat/session/CombatLordCog.h"
#include "client/combat/session/DeployBarManager.h"
#include "client/combat/session/DesyncDebugEventLogData.h"
#include "client/combat/session/EntityDeployManager.h"
#include "client/combat/session/PlayerManager.h"
#include "client/combat/sim/FrameFables.h"
#include "client/combat/sim/InputBridge.h"
#include "client/combat/sim/RuntimeForTest.h"
#include "client/core/simulation/BufferedNetworkData.h"
#include "client/rules/data/DataForTest.h"
#include "engine/core/LogForTest.h"

namespace WylCombatSim {
namespace {

using engine::Json;
using Taps = std::vector<std::string>;

// A battle that a server runs, between this player and another one.
struct BattleMessagesTest : testing::Test, RuntimeForTest {
  // The members, including the knob and the channel, are already built when this body runs. It
  // adds what the handlers look up later: the cogs, the connector and the players.
  explicit BattleMessagesTest(SimBridge::enSimContextTypes type = SimBridge::SIMCTXT_Combat_SimClient) : type(type) {
    cogs.CogMgr_RegisterCog<WylApp::FrameFables>(WylCommon::WANT_None);
    cogs.CogMgr_RegisterCog<WylApp::CombatDesyncDetection>(WylCommon::WANT_None);
    cogs.CogMgr_RegisterCog<WylGameplay::CombatLordCog>(WylCommon::WANT_None);
    cogs.CogMgr_RegisterCog<WylGameplay::DeployBarManager>(WylCommon::WANT_None);
    cogs.CogMgr_RegisterCog<WylGameplay::EntityDeployManager>(WylCommon::WANT_None);
    cogs.CogMgr_RegisterCog<WylGameplay::EventManager>(WylCommon::WANT_None);
    cogs.CogMgr_RegisterCog<WylGameplay::PlayerManager>(WylCommon::WANT_None);
    cogs.CogMgr_RegisterCog<WylGameplay::PortalCombat>(WylCommon::WANT_None);
    connector = WylGameplay::PortalCombatConnector::Create();
    auto& players = *cogs.CogMgr_GetCog<WylGameplay::PlayerManager>();
    players.AddPlayer(knob, 1001, 1, WylGameplay::PlayerManager::PLAYER_TYPE_HUMAN, SimBridge::Side_0);
    players.AddPlayer(knob, 1002, 2, WylGameplay::PlayerManager::PLAYER_TYPE_HUMAN, SimBridge::Side_1);
    // Makes player 0 the local one, so commands of player 1 count as coming from the other device.
    players.SetLocalPlayerIndex(0);
    knob.combatSimAppId = "app";
    // The knob keeps a pointer to the fixture's own frame, which therefore has to live as long as
    // the battle uses it.
    knob.userData.deployBarInfo.cachedRef_lastAppliedLogicFrame = &frame;
    // The list is static, because the replacement function captures nothing, and would otherwise
    // still hold the taps of the previous test.
    taps = {};
    SimBridge::InputBridge::LibrarySimHandleTapInput.Replace(
        [](std::int32_t, std::int32_t slot, const Vec3*, std::int32_t player, std::int32_t frame) {
          taps.push_back(fmt::format("card {} of {} at {}", slot, player, frame));
          return 1;
        });
  }
  ~BattleMessagesTest() override {
    // The replacement is global, so it has to be taken out here, or it would stay in place for
    // later tests.
    SimBridge::InputBridge::LibrarySimHandleTapInput.Replace(nullptr);
    connector->Dispose();
  }

  // Delivers a message; returns false if it is rejected.
  bool Receive(const char* type, const Json& payload) {
    // Turns the message into text and bytes, so that each test also covers parsing, as with real
    // network data.
    const std::string text = Json::Table({{"payload", payload}}).ToText();
    try {
      connector->combatComms.HandleMessage(
          Hux::Zentro::ProdderMessage({{"messageType", type}}, {engine::Bytes(text.begin(), text.end())}));
      return true;
    } catch (const std::exception&) {
      return false;
    }
  }
  // Builds the part that identifies the battle and the run. The default matches the combatSimAppId
  // set in the constructor; another value stands for a different run.
  Json About(std::string_view simApp = "app") const {
    return Json::Table({{"uuidBattleKnobId", knob.GetFriendlyIdent().PackToString()}, {"uuidCombatSimApp", simApp}});
  }
  // Takes `about` by value, so the caller's table stays unchanged and can be used again. The
  // arguments are packed as text, which the handler parses a second time.
  bool ReceiveCommand(Json about, const char* name, const Json& data) {
    about.Set("knobCommand", name);
    about.Set("dataAiLogic", data.ToText());
    return Receive("CombatEventReflect", Json::Table({{"msgContent", about}}));
  }
  // Only the length of the text follows `size`; the stated compressed size is always 10. The
  // content can't be unpacked, which doesn't matter as long as a test only queues it.
  bool ReceiveSnapshot(Json about, int frameNumber, int size) {
    about.Set("gameData", Json::Table({{"snapshotOskelVersion", FablerInfo::SIMBLOB_VERSION},
                                       {"logicFrameNumber", frameNumber},
                                       {"snapPackSizeCompressed", 10},
                                       {"gameAiLogicSnapshot", std::string(static_cast<std::size_t>(size), 'x')}}));
    return Receive("CombatSnapshot", Json::Table({{"msgSubType", "SnapshotFull"}, {"msgContent", about}}));
  }

  const engine::LogForTest log;
  static inline Taps taps;
  const SimBridge::enSimContextTypes type;
  const DataForTest data{{"client_config.json", "{}"}};
  SimLogicFrame frame;
  // Uses `type`, which therefore has to be declared earlier.
  SimContextKnob& knob = *depot().CreateSimContext(this, std::make_shared<CombatInstanceData>(), type, nullptr);
  std::shared_ptr<WylGameplay::PortalCombatConnector> connector;
  // Declared last, so it is destroyed first and detaches its handlers while the knob still exists.
  // It is also built before the connector, which works because handlers are attached through a
  // static function.
  const CombatManagerChannel channel;
};

TEST_F(BattleMessagesTest, AppliesOnlyValidDeploysOfOtherPlayers) {
  // The slot is 64 bits wide so that a test can send a value that doesn't fit into 32.
  const auto deploy = [](int player, std::int64_t slot, int atFrame, float x) {
    return Json::Table({{"playerIdx", player},
                        {"deployBarIndex", slot},
                        {"frame", atFrame},
                        {"position", WylGameplay::BufferedNetworkData::Serialize({x, 0, 1})}});
  };
  constexpr const char* kName = "LibSimHandleTapInput";
  EXPECT_TRUE(ReceiveCommand(About(), kName, deploy(1, 2, 40, 5)));
  // Takes the recorded taps out, so the final check proves that none of the later messages added
  // one.
  EXPECT_EQ(std::exchange(taps, {}), Taps{"card 2 of 1 at 40"});
  ReceiveCommand(About(), kName, deploy(0, 2, 40, 5));  // this client's own command
  // One past the last index, as there are just the players 0 and 1.
  ReceiveCommand(About(), kName, deploy(2, 2, 40, 5));
  ReceiveCommand(About(), kName, deploy(1, 8, 40, 5));
  // The lower 32 bits of this number are all zero, so simply cutting it off would turn it into
  // slot 0 and deploy a card.
  ReceiveCommand(About(), kName, deploy(1, 1LL << 32, 40, 5));
  ReceiveCommand(About(), kName, deploy(1, 2, -1, 5));
  ReceiveCommand(About(), kName, deploy(1, 2, 40, NAN));
  EXPECT_FALSE(ReceiveCommand(About(), kName, Json::Table({{"playerIdx", 1}, {"frame", 40}, {"position", "here"}})));
  // Throws in CheckSimApp, whereas the message about another battle further down is accepted and
  // ignored, so it returns true.
  EXPECT_FALSE(ReceiveCommand(About("another app"), kName, deploy(1, 2, 40, 5)));
  EXPECT_FALSE(ReceiveCommand(About(), "LibSimUnheardOf", Json::Table()));
  Json elsewhere = About();
  elsewhere.Set("uuidBattleKnobId", "0f8fad5b-d9cb-469f-a165-70867728950e");
  EXPECT_TRUE(ReceiveCommand(elsewhere, kName, deploy(1, 2, 40, 5)));
  EXPECT_EQ(taps, Taps{});
}

struct WatchedBattleTest : BattleMessagesTest {
  WatchedBattleTest() : BattleMessagesTest(SimBridge::SIMCTXT_Combat_SimObserver) {}
};

// Player 0 is the local index here too, but a spectator's isLocal is false. Without that
// exception, the first card would be taken for a confirmation and be missing from the list.
TEST_F(WatchedBattleTest, SpectatorsSeeTheCardsOfBothPlayers) {
  for (const int player : {0, 1}) {
    ReceiveCommand(About(), "LibSimHandleTapInput",
                   Json::Table({{"playerIdx", player},
                                {"deployBarIndex", 2},
                                {"frame", 40},
                                {"position", WylGameplay::BufferedNetworkData::Serialize({5, 0, 1})}}));
  }
  EXPECT_EQ(taps, (Taps{"card 2 of 0 at 40", "card 2 of 1 at 40"}));
}

// Only frame 30 has both a text and a discard, so its text is wrapped in the mark. The empty text
// of frame 31 and the discard of frame 32, which has no log, leave no entry.
TEST(DesyncDebugEventLogDataTest, MarksRecomputedFrames) {
  DesyncDebugEventLogData logs;
  logs.AccumulateEventLogs(30, "a tower fell");
  logs.AccumulateEventLogs(31, "");
  logs.PizzaDiscardFrameNumber(30);
  logs.PizzaDiscardFrameNumber(32);
  EXPECT_EQ(logs.GetAccumEventLogsJson(true), R"({"30":"PIZZA_DISCARDED { a tower fell }"})");
  EXPECT_EQ(logs.GetAccumEventLogsJson(false), "{}");
}

TEST_F(BattleMessagesTest, IgnoresForeignAndOversizedSnapshots) {
  constexpr int kMaximum = FablerInfo::SIZE_SYMBIOTE - 2;
  EXPECT_FALSE(ReceiveSnapshot(About("another app"), 30, 100));
  // One character over the limit. The handler doesn't throw, so the message counts as accepted,
  // but the flag below shows that the snapshot was not kept.
  EXPECT_TRUE(ReceiveSnapshot(About(), 31, kMaximum + 1));
  EXPECT_FALSE(knob.pendingFableState.haveReceivedAtLeastOneSnapshot);
  // Exactly the limit, which must still be kept. Together with the previous size, this pins the
  // boundary on both sides.
  EXPECT_TRUE(ReceiveSnapshot(About(), 32, kMaximum));
  EXPECT_TRUE(knob.pendingFableState.haveReceivedAtLeastOneSnapshot);
  EXPECT_EQ(knob.roadblockInfo.lastSnapshotFrame, 32);
}

TEST_F(BattleMessagesTest, LargeNumbersMayComeAsText) {
  Json about = About();
  // Both values come as strings, and the checksum lies between 2147483647 and 4294967295, so it
  // survives only if it is read as a wider type and then stored unsigned. The other fields are
  // absent, which the handler tolerates.
  about.Set("gameData", Json::Table({{"snapshotOskelVersion", std::to_string(FablerInfo::SIMBLOB_VERSION)},
                                     {"snapPackCrc32", "4000000000"}}));
  EXPECT_TRUE(Receive("CombatSnapshot", Json::Table({{"msgSubType", "SnapshotFull"}, {"msgContent", about}})));
  const auto snapshot = knob.pendingFableState.GetSuitableFableIfAvailable(knob, frame);
  ASSERT_TRUE(snapshot);
  EXPECT_EQ(snapshot->oskelFromSnapshot, FablerInfo::SIMBLOB_VERSION);
  EXPECT_EQ(snapshot->crcSnapDataCompressed, 4000000000u);

  auto& deploy = SimBridge::InputBridge::LibrarySimDebugDeployInput;
  // Reuses the list of taps to write down the unit's id, the only argument of interest here.
  deploy.Replace([](std::int32_t, std::uint32_t unit, const Vec3*, std::int32_t, std::int32_t, std::int32_t) {
    taps.push_back(std::to_string(unit));
    return 1;
  });
  // Sent for player 1, since the handler skips debug deploys of the local player.
  ReceiveCommand(About(), "LibSimDebugDeploy",
                 Json::Table({{"playerIdx", 1},
                              {"uniqId", "4000000001"},
                              {"position", WylGameplay::BufferedNetworkData::Serialize({5, 0, 1})}}));
  // The fixture's destructor only resets the tap function, so this one is reset by hand.
  deploy.Replace(nullptr);
  EXPECT_EQ(taps, Taps{"4000000001"});
}

}  // namespace
}  // namespace WylCombatSim
