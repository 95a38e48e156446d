/*
 * Runs battles in the real simulation library and checks the code that connects it to the client.
 * RealBattle sets up a battle, steps it and ends it, so the first two tests need only send input
 * and compare results. The later tests cover event relays, startup files, log messages and
 * snapshots. The snapshot tests do without a library step: they call the relay's two halves around
 * a frame and look at what it put there.
 */
#include <gmock/gmock.h>

#include <array>
#include <atomic>
#include <cstring>
#include <thread>

#include "client/combat/sim/CombatStateManagerBridge.h"
#include "client/combat/sim/InitBridge.h"
#include "client/combat/sim/InputBridge.h"
#include "client/combat/sim/KnobTickerBridge.h"
#include "client/combat/sim/LifeNoticesRelayBridge.h"
#include "client/combat/sim/MapManagerBridge.h"
#include "client/combat/sim/MemberManager.h"
#include "client/combat/sim/PlayerManagerBridge.h"
#include "client/combat/sim/SimChassis.h"
#include "client/combat/sim/SimContextKnob.h"
#include "client/combat/sim/SimFablerRelay.h"
#include "client/combat/sim/WylLoggingPiper.h"
#include "client/core/data/JSON.h"
#include "client/kernel/ApparatusForTest.h"
#include "client/kernel/WylPlatformUtils.h"
#include "engine/core/LogForTest.h"
#include "engine/core/Stream.h"

namespace WylCombatSim {
namespace {

using namespace SimBridge;
using testing::ElementsAre;
using WylCommon::HashUtils;

// A battle in the real library, with the rules of the game.
struct RealBattle {
  // The library starts in four stages with settings between them: seed and rules after the first,
  // map and energy after the second, players after the third, loadouts after the fourth. The id is
  // already valid here, because members are initialized before this body runs.
  RealBattle() {
    EXPECT_TRUE(InitBridge::LibraryInit(id, 1));
    // The same seed in every battle lets two of them be compared step by step.
    CombatStateManagerBridge::LibraryCombatStateManagerSetRandomSeed(id, 5);
    CombatStateManagerBridge::LibraryCombatStateManagerSetConfig(id, HashUtils::sGenHash("quick"));
    EXPECT_TRUE(InitBridge::LibraryInit(id, 2));
    MapManagerBridge::LibraryMapManagerSetMapName(id, "PlainsA");
    CombatStateManagerBridge::LibraryCombatStateManagerEnableEnergy(id, 1);
    EXPECT_TRUE(InitBridge::LibraryInit(id, 3));
    for (const std::int32_t side : {0, 1}) {
      const char* team = side == 0 ? TeamData::TeamName_0 : TeamData::TeamName_1;
      PlayerManagerBridge::LibraryPlayerManagerAddPlayer(id, HashUtils::sGenHash(team), 100 + side, side);
    }
    EXPECT_TRUE(InitBridge::LibraryInit(id, 4));
    for (const std::int32_t player : {0, 1}) {
      PlayerManagerBridge::LibraryPlayerManagerInitLoadout(id, player, 0, 4, "tl_unit_thornspear|1,tl_unit_reedbow|1",
                                                           0);
      PlayerManagerBridge::LibraryPlayerManagerSetCommander(id, player, "lay_tl_camp", nullptr, 1, 0);
      PlayerManagerBridge::LibraryPlayerManagerPostInitPlayer(id, player);
    }
  }
  ~RealBattle() { SimChassisBridge::LibrarySimContextSpinDown(id); }

  const SimLogicStruct& Step(int number) {
    // One frame serves all steps, so it is cleared first, and the returned reference shows the
    // latest step only. Step 150 is at 150 / 30 = 5 seconds.
    frame.Resetenizer();
    frame.tickInfo = {number, static_cast<float>(number) / 30};
    frame.timeWarpInfo.fastForwardFrame = -1;
    KnobTickerBridge::SimTicker_LogicContextProcess(id, 1.0f / 30, &frame, &fabler);
    return frame;
  }

  const Wyl::CCDT::SimContextId id =
      SimChassisBridge::LibrarySimContextSpinUp(SIMCTXT_Combat_Local, nullptr, "content/rules");
  SimLogicStruct frame;
  FablerInfo fabler;
};

TEST(SimulationLibrary, RunsSeveralBattlesAtOnce) {
  RealBattle battle, same;
  const Vec3 near{-20, 0, 0}, far{1e9f, 0, 0};
  EXPECT_TRUE(InputBridge::LibSimHandleTapInput(battle.id, 0, near, 0, 60));
  EXPECT_TRUE(InputBridge::LibSimHandleTapInput(battle.id, 1, near, 0, 60));
  EXPECT_TRUE(InputBridge::LibSimHandleTapInput(same.id, 1, near, 0, 60));  // the same cards in another order
  EXPECT_TRUE(InputBridge::LibSimHandleTapInput(same.id, 0, near, 0, 60));
  // The refused taps go to one battle only, so the equal hashes below also show that they leave no
  // trace in the state.
  EXPECT_FALSE(InputBridge::LibSimHandleTapInput(battle.id, 0, far, 0, 60));
  EXPECT_FALSE(InputBridge::LibSimHandleTapInput(battle.id, 99, near, 0, 60));

  auto& hashOf = *NativeLibrary().Function<decltype(LibrarySimStateHash)>("LibrarySimStateHash");
  int buildings = 0, maxCount = 0;
  for (int i = 1; i <= 150; ++i) {
    const int count = battle.Step(i).entitiesSnapshot.m_numEntityInfos;
    // The taps are meant for frame 60, so the count of the first frame is the base that deployed
    // units must exceed later.
    if (i == 1) buildings = count;
    maxCount = std::max(maxCount, count);
    same.Step(i);
    ASSERT_EQ(hashOf(battle.id), hashOf(same.id)) << "two battles with the same input must match in frame #" << i;
  }
  EXPECT_GT(buildings, 0);
  EXPECT_GT(maxCount, buildings);
  EXPECT_EQ(PlayerManagerBridge::LibraryPlayerManagerGetEnergy(battle.id, 0),
            battle.frame.playerFrameDataInfo.m_players[0].Energy);

  std::int32_t width = 0, height = 0;
  MapManagerBridge::LibrarySimGetGridDims(battle.id, &width, &height);
  EXPECT_GT(width * height, 0);
  // Both variables still hold the real size, so the product can only be 0 if the call overwrites
  // at least one of them.
  MapManagerBridge::LibrarySimGetGridDims(-1, &width, &height);
  EXPECT_EQ(width * height, 0) << "an unknown battle must have no grid";
  EXPECT_TRUE(SimChassisBridge().DEV_CheckHashAlgo());
}

// Makes the calls of a client whose player drags a card, while another thread runs the simulation.
TEST(SimulationLibrary, AnswersDuringSteps) {
  RealBattle battle;
  std::atomic<int> frame = 0, previews = 0;
  std::thread simulation([&] {
    while (frame < 900) {
      battle.Step(++frame);
      if (frame == 450) previews.wait(0);  // otherwise a busy machine could finish before the first preview
    }
  });
  const Vec3 position{-15, 0, 5};
  std::array<Vec3, 3> units;
  std::array<std::int32_t, 3> cover;
  std::array<std::uint64_t, 50> threats;
  Vec3 landing;
  SimChassisBridge bridge;
  while (frame < 900) {
    // A preview without success adds 0, and the waiting thread then stays asleep despite the
    // notification, because it waits for a value other than 0.
    previews += bridge.LibSimGetDeployPreview(battle.id, units, cover, landing, position, 0, 0);
    previews.notify_one();
    bridge.LibSimGetDeployThreats(battle.id, threats, position, 0, 0);
    EXPECT_GE(PlayerManagerBridge::LibraryPlayerManagerGetEnergy(battle.id, 0), 0);
    // The result of the tap is not checked, because the simulation may change the state between
    // the two calls. A tap made at frame 10 is meant for frame 910, after the 900 steps of this
    // test.
    if (InputBridge::LibSimValidForDeploy(battle.id, 0, 0, position)) {
      InputBridge::LibSimHandleTapInput(battle.id, 0, position, 0, frame + 900);  // never late
    }
  }
  // The thread uses the battle, so it must end before the battle's destructor shuts the simulation
  // down.
  simulation.join();
}

TEST(SimulationLibrary, ReceivesEventsOfTheApplication) {
  using namespace WylCommon;
  // Static, so that the lambda can reach it without a capture. It is cleared because its contents
  // would outlast one run of the test.
  static std::vector<std::int32_t> events;
  events.clear();
  const auto onEvent = [](std::int32_t event) { events.push_back(event); };
  LifeNoticesRelayBridge::AppFlowEventRelay.Replace(onEvent);
  LifeNoticesRelayBridge::GameFlowEventRelay.Replace(onEvent);
  LifeNoticesRelayBridge::SceneFlowEventRelay.Replace(onEvent);
  LifeNoticesRelayBridge bridge;
  for (int i = 0; i < 5; ++i) bridge.SendAppFlowEventRelay(static_cast<enAppFlowEvent>(i));
  for (const int i : {0, 1, 5, 6, 16}) bridge.SendGameFlowEventRelay(static_cast<enGameFlowEvent>(i));
  for (const int i : {0, 3, 4}) bridge.SendSceneFlowEventRelay(static_cast<enSceneFlowEvent>(i));
  // Events without a number of their own arrive as 0, such as the game events 0, 6 and 16. The
  // application events 3 and 4 share 1004.
  EXPECT_THAT(events, ElementsAre(1003, 1001, 1002, 1004, 1004, 0, 2001, 2005, 0, 0, 3001, 3004, 0));
  // The relays are static, so the callbacks would otherwise stay in place for later tests.
  LifeNoticesRelayBridge::AppFlowEventRelay.Replace(nullptr);
  LifeNoticesRelayBridge::GameFlowEventRelay.Replace(nullptr);
  LifeNoticesRelayBridge::SceneFlowEventRelay.Replace(nullptr);
}

TEST(SimulationLibrary, FindsItsFilesOnTheDevice) {
  const std::string saveDir = WylCommon::WylPlatformUtils::GetPerisistentSaveDir_Private();
  // Files left by an earlier run would hide a failure to create them.
  std::filesystem::remove_all(saveDir + "/Baseline");
  SimChassis::SeedBaselineFiles();
  EXPECT_FALSE(engine::ReadFile(SimChassis::GetPathToBootConfig() + SimChassis::BASENAME_BOOT_CONFIG).empty());
  const engine::Json params = Hux::JSON::Parse(SimChassis::GenerateStartupParamsJson());
  EXPECT_EQ(params["RuntimePathRoots"]["DirGameRuleConfig"].Text(), saveDir + "/Config");
  EXPECT_EQ(params["LocaleInfo"]["UtcOffset"].Text().size() % 9, 8u) << "the UTC offset must read like 02:00:00";
}

TEST(SimulationLibrary, ErrorsFromAnyThreadReachTheLog) {
  engine::LogForTest log;
  std::thread([] {
    WylLoggingPiper::ForwardedLogMessages(3, "a warning", 9);
    WylLoggingPiper::ForwardedLogMessages(4, "an error", 8);
  }).join();
  // Nothing is written until the queue is processed, and the second call finds it empty, so the
  // error appears once. The warning does not enter the queue at all.
  EXPECT_THAT(log.Take(), testing::IsEmpty());
  WylLoggingPiper::ProcessQueuedMessages();
  WylLoggingPiper::ProcessQueuedMessages();
  EXPECT_THAT(log.Take(), ElementsAre(testing::HasSubstr("an error")));
}

TEST(SimFablerRelay, LoadsSnapshotInsteadOfRunningAStep) {
  WylCommon::ApparatusForTest client;
  MemberManager members(client);
  DepotFramePool pool;
  SimContextKnob knob(nullptr, pool, 1, std::make_shared<CombatInstanceData>(), SIMCTXT_Combat_SimClient, nullptr);
  SimFablerRelay relay;
  // The library's own step is left out between the two calls, so the frame shows just what the
  // relay does.
  const auto produce = [&]() -> const SimLogicFrame& {
    SimLogicFrame& frame = knob.PRODUCING_GetEmptyFrameForLogicProcessing(-1);
    relay.ComSimMember_LogicThinkPrepFrame(members, 0, knob, frame);
    relay.ComSimMember_LogicThinkPostFrame(members, 0, knob, frame);
    return frame;
  };

  EXPECT_EQ(produce().simBlobFable.flagsJsonDesires, 0u);
  EXPECT_FALSE(knob.snapshotApplied);

  const auto snapshot = std::make_shared<PendingFable>();
  snapshot->idxSnapshotFrameNumber = 900;
  snapshot->strSnapshotPackedData = std::string(FablerInfo::SIZE_SYMBIOTE + 5, 'x');  // more than fits
  snapshot->strSnapEncodeFormat = "z64";
  knob.pendingFableState.QueueFableSnapshot(snapshot);
  const SimLogicFrame& loadedFrame = produce();
  EXPECT_EQ(loadedFrame.simBlob.tickInfo.tickFrame, 900);
  EXPECT_EQ(loadedFrame.simBlob.headerInfo.bytKnobContextServerIdGuid, knob.GetFriendlyIdent().PackToString());
  EXPECT_EQ(loadedFrame.simBlobFable.flagsJsonDesires, FablerInfo::SNAPACT_LoadFromJson);
  // The buffer keeps one byte for the terminating zero, so the text is cut to SIZE_SYMBIOTE - 1
  // characters.
  EXPECT_EQ(loadedFrame.simBlobFable.numSnapBufBytesUsed, FablerInfo::SIZE_SYMBIOTE - 1);
  EXPECT_EQ(std::strlen(static_cast<const char*>(loadedFrame.simBlobFable.ptrSymbioteBuffer)),
            FablerInfo::SIZE_SYMBIOTE - 1u);
  EXPECT_STREQ(loadedFrame.simBlobFable.bytSnapEncodeModeLabel, "z64");
  EXPECT_TRUE(knob.snapshotApplied);
  // The numbering goes on from the snapshot's frame 900, not from the battle's earlier count.
  EXPECT_EQ(produce().simBlob.tickInfo.tickFrame, 901);
}

TEST(SimFablerRelay, KeepsASnapshotOfTheRequestedBattle) {
  WylCommon::ApparatusForTest client;
  MemberManager members(client);
  DepotFramePool pool;
  // Both knobs share the same battle data, so the data cannot tell whose snapshot was requested.
  const auto battle = std::make_shared<CombatInstanceData>();
  SimContextKnob knob(nullptr, pool, 1, battle, SIMCTXT_Combat_Local, nullptr);
  SimContextKnob other(nullptr, pool, 2, battle, SIMCTXT_Combat_Local, nullptr);
  SimFablerRelay relay;
  const auto step = [&](SimContextKnob& stepped) {
    SimLogicFrame& frame = stepped.PRODUCING_GetEmptyFrameForLogicProcessing(-1);
    relay.ComSimMember_LogicThinkPrepFrame(members, 0, stepped, frame);
    FablerInfo& fabler = frame.simBlobFable;
    if (fabler.flagsJsonDesires & FablerInfo::SNAPACT_GenerateJson) {  // as the library does
      // The text is copied without a terminating zero, so the relay has to go by the number of
      // bytes.
      fabler.numSnapBufBytesUsed = 5;
      std::memcpy(fabler.ptrSymbioteBuffer, "state", 5);
    }
    relay.ComSimMember_LogicThinkPostFrame(members, 0, stepped, frame);
    return frame.simBlob.tickInfo.tickFrame;
  };
  step(knob);
  SnapshotKeeper::Request(knob);
  step(other);
  EXPECT_EQ(SnapshotKeeper::Take(), nullptr);
  // The snapshot belongs to the first step after the request, and the step that follows must not
  // replace it. Taking it leaves nothing for a second call.
  const int frame = step(knob);
  step(knob);
  const auto fable = SnapshotKeeper::Take();
  ASSERT_TRUE(fable);
  EXPECT_EQ(fable->idxSnapshotFrameNumber, frame);
  EXPECT_EQ(fable->strSnapshotPackedData, "state");
  EXPECT_EQ(SnapshotKeeper::Take(), nullptr);
}

}  // namespace
}  // namespace WylCombatSim
