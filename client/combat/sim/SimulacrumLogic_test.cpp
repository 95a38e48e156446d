/*
 * Checks how the frames of a simulated battle get from the thread that makes them to the listeners
 * that show them. Begin starts a battle, the thread fills a queue ahead of time, and Tick moves
 * the game clock and hands the due frames to the listeners, here the fixture itself. Several tests
 * call WaitForFullQueue first, because the thread runs at its own pace. The last two tests use a
 * queue directly, without any thread.
 */
#include <gmock/gmock.h>

#include "client/combat/sim/KnobEpochBasis.h"
#include "client/combat/sim/RuntimeForTest.h"
#include "client/core/runtime/Time.h"
#include "client/rules/data/DataForTest.h"
#include "client/session/TimeUtils.h"
#include "engine/core/CountAllocations.h"
#include "engine/core/DateTime.h"
#include "engine/core/LogForTest.h"

namespace WylCombatSim {
namespace {

using testing::ElementsAre;

// The simulation's runtime with a stub in place of the library. Records which frames are shown.
struct SimulationTest : testing::Test, RuntimeForTest, IApplySimLogic {
  SimulationTest() { admin().AttachEarlobe(this); }

  void SimLogic_ApplyForeLogicSnapshot(SimContextKnob&, const SimLogicFrame& frame) override {
    applied.push_back(frame.simBlob.tickInfo.tickFrame);
    EXPECT_EQ(frame.simBlob.entitiesSnapshot.m_numEntityInfos, EntitiesSnapshot::MAX_ENTITIES);
  }
  // Runs an engine frame that lasts `seconds`, and returns the simulation frames that were shown.
  std::vector<int> Tick(float seconds) {
    // The exchange leaves an empty list behind, so each call returns just the frames of its own
    // tick.
    admin().Cog_UpdateTickMain(cogs, seconds);
    return std::exchange(applied, {});
  }

  const DataForTest data{
      {"client_config.json",
       R"({"CombatJitterMill": 50, "CombatTrailingMill": 200, "AMFastForwardFrameThresholdSecs": 1})"}};
  std::vector<int> applied;
  engine::LogForTest log;
};

TEST_F(SimulationTest, FramesAreShownWhenTheyAreDue) {
  SimContextKnob& knob = Begin();
  EXPECT_EQ(assemblies, 3) << "the assembly must be repeated until the simulation is ready";
  EXPECT_THAT(Tick(0), ElementsAre());
  EXPECT_THAT(Tick(kFrame), ElementsAre(1));
  EXPECT_THAT(Tick(kFrame / 2), ElementsAre());
  // The clock now stands at 1 + 0.5 + 8 = 9.5 frames, so frames 2 to 9 are due. The limit of five
  // leaves 7, 8 and 9 to the next tick, which shows them although no time passes.
  EXPECT_THAT(Tick(8 * kFrame), ElementsAre(2, 3, 4, 5, 6)) << "one tick must show at most five frames";
  EXPECT_THAT(Tick(0), ElementsAre(7, 8, 9));
  EXPECT_TRUE(WaitForFullQueue());
  EXPECT_EQ(knob.frameInfoNextLogic.frameNumber, 15);
  EXPECT_EQ(depot().framesPool.NumUsed(), 7) << "seven frames must be in use: five waiting, two on the screen";
}

TEST_F(SimulationTest, EndedBattleReleasesEverythingAndAnotherCanBegin) {
  for (int i = 0; i < 10; ++i) {
    // This reference keeps the knob alive past DestroyContext, so that the count at the end of the
    // round can show that nobody else still holds it.
    const std::shared_ptr<SimContextKnob> knob = Begin().shared_from_this();
    EXPECT_EQ(depot().CreateSimContext(this, knob->combatInitData, knob->simContextType, nullptr), nullptr);
    EXPECT_THAT(Tick(2 * kFrame), ElementsAre(1, 2));
    EXPECT_EQ(depot().GetKnobById(knob->GetFriendlyIdent()), knob);
    depot().DestroyContext();
    EXPECT_EQ(depot().GetCurrentKnob(), nullptr);
    EXPECT_EQ(depot().framesPool.NumUsed(), 0);
    EXPECT_EQ(knob.use_count(), 1);
  }
  EXPECT_EQ(depot().framesPool.NumFree(), DepotFramePool::SNAP_POOL_SIZE);
}

TEST_F(SimulationTest, FastForwardSkipsFramesAndRoadblockStopsTheClock) {
  SimContextKnob& knob = Begin();
  ASSERT_TRUE(WaitForFullQueue());
  // The clock jumps to 20 seconds, which makes the five waiting frames due at once. At 30 frames
  // per second the next one made is 20 * 30 = 600, and those between are not shown.
  knob.epochInfo.SetFastForwarding(20);
  EXPECT_THAT(Tick(0), ElementsAre(1, 2, 3, 4, 5));
  EXPECT_THAT(Tick(kFrame), ElementsAre(600));
  EXPECT_THAT(Tick(kFrame), ElementsAre(601));

  knob.roadblockInfo.EnableRoadblocking(true);
  const float time = knob.epochInfo.gameTimePerEngine;
  Tick(1);
  EXPECT_EQ(knob.epochInfo.gameTimePerEngine, time);
}

TEST_F(SimulationTest, PauseStopsTheClock) {
  Begin();
  Tick(kFrame);
  ASSERT_TRUE(WaitForFullQueue());
  TimeUtils::Pause(true);
  EXPECT_THAT(Tick(60), ElementsAre());
  TimeUtils::Pause(false);
  // The 60 seconds of the pause must not be made up: the next tick goes on with frame 2.
  EXPECT_THAT(Tick(kFrame), ElementsAre(2));
}

TEST_F(SimulationTest, FailedStepEndsOnlyItsBattle) {
  frameThatFails = 4;
  SimContextKnob& knob = Begin();
  EXPECT_TRUE(Until([&] { return knob.hasFailed.load(); }));
  EXPECT_THAT(log.TakeText(), testing::AllOf(testing::HasSubstr("Pizza #4 - Burned in Oven"),
                                             testing::HasSubstr("ThinkThread Exception")));
  // Ten frames are due, but only the three made before the failure can be shown.
  EXPECT_THAT(Tick(10 * kFrame), ElementsAre(1, 2, 3));
  depot().DestroyContext();
  EXPECT_EQ(depot().framesPool.NumUsed(), 0);
  frameThatFails = -1;
  Begin();
  EXPECT_THAT(Tick(kFrame), ElementsAre(1));
}

TEST_F(SimulationTest, InjectedWorkWaitsForABattle) {
  struct Work : ILogicExecutor {
    Wyl::CCDT::SimContextId LogicExec_PertainsToSimContextId() const override { return 1; }
    void LogicExec_Runner() override { ++runs; }
    void LogicExec_NoticeDiscarded() override { ++discarded; }
    std::atomic<int> runs = 0, discarded = 0;
  };
  const auto work = std::make_shared<Work>();
  const auto lateWork = std::make_shared<Work>();
  thread().InjectTransientExecutor(work);
  Begin();
  // The notice comes after the run, so once it has arrived the count of runs can be read without
  // waiting.
  EXPECT_TRUE(Until([&] { return work->discarded == 1; }));
  EXPECT_EQ(work->runs, 1);
  depot().DestroyContext();
  thread().InjectTransientExecutor(lateWork);
  Begin();
  EXPECT_TRUE(Until([&] { return lateWork->discarded == 1; }));
  EXPECT_EQ(lateWork->runs, 1);
}

TEST_F(SimulationTest, FailingListenerDoesNotAffectOthers) {
  struct Broken final : IApplySimLogic {
    void SimLogic_ApplyForeLogicSnapshot(SimContextKnob&, const SimLogicFrame&) override {
      throw std::runtime_error("this listener always fails");
    }
  } broken;
  // The fixture attached itself in its constructor, so it is moved behind the broken listener,
  // whose exception then comes before its turn.
  admin().DetachEarlobe(this);
  admin().AttachEarlobe(&broken);
  admin().AttachEarlobe(this);
  Begin();
  EXPECT_THAT(Tick(kFrame), ElementsAre(1));
  EXPECT_THAT(log.TakeText(), testing::HasSubstr("Broken.SimLogic_ApplyForeLogicSnapshot"));
  // The listener lives on the stack and must be detached before the test returns.
  admin().DetachEarlobe(&broken);
}

TEST_F(SimulationTest, ShowingFramesDoesNotAllocate) {
  SimContextKnob& knob = Begin();
  Tick(5 * kFrame);
  // Tick swaps in a new list without capacity, so the space is reserved after it, and the loop
  // calls the runtime directly. Otherwise the recording of the frames would itself allocate.
  applied.reserve(100);
  EXPECT_EQ(engine::CountAllocations([&] {
              for (int i = 0; i < 50; ++i) admin().Cog_UpdateTickMain(cogs, kFrame);
            }),
            0);
  EXPECT_GT(knob.frameInfoGameplay.frameNumber, 50);
}

TEST_F(SimulationTest, LateJoinerFastForwards) {
  SimContextKnob& knob = Begin(SimBridge::SIMCTXT_Combat_SimClient);
  thread().StopThread();
  SimContextKnob late(nullptr, depot().framesPool, 9, knob.combatInitData, knob.simContextType, nullptr);
  late.epochInfo.PrepareForBattle(true);
  engine::SetUtcNow(engine::UtcNow());
  const std::int64_t now = Hux::Time::NowCombatMS();
  // Frame 300 is worth 10 seconds, and the clock starts just short of that. The time passed in
  // lies 20.25 seconds back, so the first update moves the clock on to about 20 seconds, which is
  // frame 600.
  late.epochInfo.SnapshotReceived(300, now - 20250);
  EXPECT_FLOAT_EQ(late.epochInfo.gameTimePerEngine, 9.9f);
  late.epochInfo.MarchGameTime(0);
  EXPECT_NEAR(late.epochInfo.gameTimePerEngine, 20, 1);
  EXPECT_NEAR(late.epochInfo.GetFastForwardFrame(true), 600, 30);

  SimContextKnob alone(nullptr, depot().framesPool, 10, knob.combatInitData, SimBridge::SIMCTXT_Combat_Local, nullptr);
  alone.epochInfo.PrepareForBattle(true);
  engine::SetUtcNow(engine::UtcNow() + std::chrono::seconds(20));
  alone.epochInfo.MarchGameTime(0);
  EXPECT_NEAR(alone.epochInfo.GetFastForwardFrame(true), 600, 30) << "a local battle gets no snapshot";
  // The time that was set is global and would otherwise carry over into later tests.
  engine::SetUtcNow({});
}

TEST_F(SimulationTest, SnapshotsSetClocksThatFollowTheDevice) {
  KnobEpoch& epoch = Begin().epochInfo;
  ModeFirstSnapBasis first(epoch);
  ModeShiftingBasisSolo shifting(epoch);
  // The update of zero length lets the mode bring the shared epoch up to date before it is read.
  // 3000 frames are 100 seconds, and 6000 are 200.
  const auto timeAfter = [&epoch](IEpochMode& mode, int snapshot) {
    mode.MODE_ReceivedSnapshot(snapshot, 0);
    mode.MODE_EngineUpdate(0);
    return epoch.gameTimePerEngine.load();
  };
  first.MODE_Init();
  EXPECT_NEAR(timeAfter(first, 3000), 100, 5);
  EXPECT_NEAR(timeAfter(first, 6000), 100, 5) << "only the first snapshot may set the clock";
  shifting.MODE_Init();
  EXPECT_NEAR(timeAfter(shifting, 3000), 100, 5);
  EXPECT_NEAR(timeAfter(shifting, 6000), 200, 5);
}

TEST_F(SimulationTest, SnapshotWaitsIfItsFrameIsNear) {
  SimContextKnob& knob = Begin();
  thread().StopThread();  // so that it does not take the snapshot
  SimLogicFrame frame;
  const auto isTakenAt = [&](int snapshot, int tickFrame) {
    auto fable = std::make_shared<PendingFable>();
    fable->idxSnapshotFrameNumber = snapshot;
    knob.pendingFableState.QueueFableSnapshot(fable);
    frame.simBlob.tickInfo.tickFrame = tickFrame;
    return knob.pendingFableState.GetSuitableFableIfAvailable(knob, frame) == fable;
  };
  EXPECT_TRUE(isTakenAt(100, 90)) << "the first snapshot must be taken immediately";
  // After the first one, a snapshot 34 frames ahead is taken, one 33 frames ahead or at the
  // current frame waits, and one that lies behind is taken.
  EXPECT_TRUE(isTakenAt(120, 86));
  EXPECT_FALSE(isTakenAt(120, 87));
  EXPECT_FALSE(isTakenAt(120, 120));
  EXPECT_TRUE(isTakenAt(120, 121));
  // The two snapshots that had to wait were replaced by later ones, so none is left.
  EXPECT_EQ(knob.pendingFableState.GetSuitableFableIfAvailable(knob, frame), nullptr);
}

TEST(KnobFutureActionQueue, RunsDueActionsInOrder) {
  struct Note : IFutureAction {
    Note(std::string& notes, char name) : notes(notes), name(name) {}
    void FAction_DoAction(SimContextKnob&, int) override { notes += name; }
    std::string& notes;
    char name;
  };
  DepotFramePool pool;
  SimContextKnob knob(nullptr, pool, 0, nullptr, SimBridge::SIMCTXT_Combat_Local, nullptr);
  std::string notes;
  const auto add = [&](int frame, char name) {
    knob.QueueFutureAction(frame, std::make_shared<Note>(notes, name), /*postTick=*/true);
  };
  add(50, 'a');
  add(51, 'b');
  add(50, 'c');
  add(40, 'd');
  knob.actionQueue.ProcessUnsafeActionsForPostTick(knob, 50);
  // Actions up to frame 50 are due and run in the order in which they were added, so 'd' comes
  // last though its frame is the earliest.
  EXPECT_EQ(notes, "acd");
  knob.actionQueue.ProcessUnsafeActionsForPostTick(knob, 50);
  add(61, 'e');
  // Removes 'b' of frame 51, which was still waiting, and keeps 'e' of frame 61.
  knob.actionQueue.PurgeFutureActionsUpToFrameNumber(60);
  knob.actionQueue.ProcessUnsafeActionsForPostTick(knob, 61);
  EXPECT_EQ(notes, "acde");
}

TEST(KnobFrameQueue, PurgesFramesFromAGivenNumberOn) {
  DepotFramePool pool;
  KnobFrameQueue queue(5);
  for (int i = 10; i < 15; ++i) {
    SimLogicFrame& frame = pool.AcquireItem();
    frame.simBlob.tickInfo = {i, static_cast<float>(i)};
    queue.AppendLogicFutureFrame(frame);
  }
  // Frames 12, 13 and 14 go back to the pool. 10 and 11 stay, so the queue of five has room again.
  queue.PurgeFrames(12);
  EXPECT_EQ(pool.NumUsed(), 2);
  EXPECT_TRUE(queue.IsLogicFrameNeeded());
  EXPECT_EQ(queue.PeekTimeOfFrontmostFrame(), 10);
  EXPECT_EQ(queue.RetrieveFrontmostFrame()->simBlob.tickInfo.tickFrame, 10);
  // Every frame number here is above -1, so this empties the queue, which then gives a null frame
  // and the time -1.
  queue.PurgeFrames(-1);
  EXPECT_EQ(queue.RetrieveFrontmostFrame(), nullptr);
  EXPECT_EQ(queue.PeekTimeOfFrontmostFrame(), -1);
}

}  // namespace
}  // namespace WylCombatSim
