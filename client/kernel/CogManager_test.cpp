/*
 * Exercises the cog life cycle, background ticking, the labor pool and the recursive lock, with a
 * small root object in place of the real client. Recording cogs append short marks to one shared
 * string, so a single comparison checks both which calls happened and their order. The threaded
 * tests wait on atomic counters before they check results, and they read plain fields only once
 * the other thread has stopped.
 */
#include "client/kernel/CogManager.h"

#include <gtest/gtest.h>

#include "client/kernel/ApparatusForTest.h"
#include "client/kernel/AppFlowEvents.h"
#include "client/kernel/CogRegistry_Apparatus.h"
#include "client/kernel/LaborPoolCog.h"
#include "engine/core/LogForTest.h"
#include "engine/core/Thread.h"

namespace WylCommon {
namespace {

// Acts as both the apparatus and the simulation hooks, so lookups reach its own manager and the
// lock calls only move a counter. A balanced sequence of acquire and release brings the counter
// back to 0.
struct Root : ApparatusForTest, ISimLogicHooks {
  CogManager cogs{*this};
  int thinkLocks = 0;
  ICog* Apparatus_FindModule(Wyl::CCDT::CogId id) override { return cogs.CogMgr_FindCog(id); }
  ISimLogicHooks* Apparatus_GetSimLogicHooks() override { return this; }
  void SimLogic_AcquireCombatSimThinkLock() override { ++thinkLocks; }
  void SimLogic_ReleaseCombatSimThinkLock() override { --thinkLocks; }
};

// Records the calls it receives.
struct RecordingCog : ICog {
  // The marks are p for prepare, f for finish and t for tick, each followed by the id and a space.
  RecordingCog(int id, std::string& calls) : id(id), calls(calls) {}
  Wyl::CCDT::CogId Cog_GetId() const override { return id; }
  void Cog_Prepare(CogManager&) override { calls += fmt::format("p{} ", id); }
  void Cog_Finish(CogManager&) override { calls += fmt::format("f{} ", id); }
  void Cog_UpdateTickMain(CogManager& cogs, float) override {
    calls += fmt::format("t{} ", id);
    if (onTick) onTick(cogs);
  }
  const int id;
  std::string& calls;
  std::function<void(CogManager&)> onTick;
};

struct CogsTest : testing::Test {
  const engine::LogForTest log;
  Root root;
  std::string calls;
  // This cog is present in every test but leaves no marks in `calls`. The background test uses it
  // to start and stop the thread.
  CogsTest() { root.cogs.CogMgr_RegisterCog<DrudgeManager>(WANT_None); }
};

TEST_F(CogsTest, ArePreparedInOrderAndFinishedInReverse) {
  const auto first = std::make_shared<RecordingCog>(1, calls);
  root.cogs.CogMgr_RegisterCog(first, WANT_MainUpdates);
  root.cogs.CogMgr_RegisterCog(std::make_shared<RecordingCog>(2, calls), WANT_None);
  root.cogs.CogMgr_RegisterCog(std::make_shared<RecordingCog>(1, calls), WANT_MainUpdates);  // ignored: the id is taken
  // The same cog again is turned away as well, so it is not ticked twice per frame.
  root.cogs.CogMgr_RegisterCog(first, WANT_MainUpdates);
  // It runs in both frames, but the second attempt finds id 3 taken and adds nothing.
  first->onTick = [&](CogManager& cogs) {
    cogs.CogMgr_RegisterCog(std::make_shared<RecordingCog>(3, calls), WANT_MainUpdates);
  };

  root.cogs.PrepareCogs();
  root.cogs.UpdateCogs_PostRender(0.1f);  // the cog registered in this frame must wait for the next one
  root.cogs.UpdateCogs_PostRender(0.1f);
  root.cogs.FinishCogs();
  // Cog 3 has no p because it arrived after PrepareCogs, and its first t comes in the second
  // frame. It is finished first because it was registered last.
  EXPECT_EQ(calls, "p1 p2 t1 t1 t3 f3 f2 f1 ");
  // Finished cogs can still be found; only AbandonCampaign takes them out of the lookup.
  EXPECT_EQ(root.cogs.CogMgr_GetCog<RecordingCog>(1), first.get());
  EXPECT_EQ(root.cogs.CogMgr_GetCog<DrudgeManager>(1), nullptr);
  root.cogs.AbandonCampaign();
  EXPECT_THROW(root.cogs.CogMgr_FindCog(1), std::out_of_range);
}

// The manager holds the only references, and the three cogs cover the main updates, the background
// updates and neither. If one of those lists kept its reference, that cog's mark would be missing
// or out of order.
TEST_F(CogsTest, AreDestroyedInReverse) {
  struct DestructionRecorder : RecordingCog {
    using RecordingCog::RecordingCog;
    ~DestructionRecorder() override { calls += fmt::format("-{} ", id); }
  };
  root.cogs.CogMgr_RegisterCog(std::make_shared<DestructionRecorder>(1, calls), WANT_MainUpdates);
  root.cogs.CogMgr_RegisterCog(std::make_shared<DestructionRecorder>(2, calls), WANT_BackmanUpdates);
  root.cogs.CogMgr_RegisterCog(std::make_shared<DestructionRecorder>(3, calls), WANT_None);
  root.cogs.AbandonCampaign();
  EXPECT_EQ(calls, "-3 -2 -1 ");
}

TEST_F(CogsTest, ExceptionSkipsRemainingCogsAndReachesCaller) {
  const auto first = std::make_shared<RecordingCog>(1, calls);
  first->onTick = [](CogManager&) { throw std::runtime_error("no"); };
  root.cogs.CogMgr_RegisterCog(first, WANT_MainUpdates);
  root.cogs.CogMgr_RegisterCog(std::make_shared<RecordingCog>(2, calls), WANT_MainUpdates);
  EXPECT_THROW(root.cogs.UpdateCogs_PostRender(0.1f), std::runtime_error);
  EXPECT_EQ(calls, "t1 ");
}

// The tag carries the class name without its namespace. The tick's mark stands between < and >,
// which shows that the sample encloses the call.
TEST_F(CogsTest, AreProfiledUnderTheirClassNames) {
  struct Profiler : IProfiler {
    explicit Profiler(std::string& calls) : calls(calls) {}
    void BeginSample(std::string_view message, bool) override { calls += fmt::format("<{} ", message); }
    void EndSample() override { calls += ">"; }
    bool IsEnabled() const override { return true; }
    std::string& calls;
  };
  CogManager cogs(root, std::make_unique<Profiler>(calls));
  cogs.CogMgr_RegisterCog(std::make_shared<RecordingCog>(1, calls), WANT_MainUpdates);
  cogs.UpdateCogs_PostRender(0.1f);
  EXPECT_EQ(calls, "<RecordingCog.Cog_UpdateTickMain t1 >");
}

// Each listener adds the lock count it sees, so 1 means that it was called once under a single
// lock. The final 0 shows that the lock is released although both listeners throw.
TEST_F(CogsTest, ReceiveAppEventsWhileSimulationIsLocked) {
  struct Ear : IAppFlowEarlobe {
    explicit Ear(Root& root) : root(root) {}
    void AppFlow_Event(enAppFlowEvent) override {
      locksSeen += root.thinkLocks;
      throw std::runtime_error("no");  // must not affect the next listener
    }
    Root& root;
    int locksSeen = 0;
  } first(root), second(root);
  AppFlowEvents events;
  events.Cog_Prepare(root.cogs);
  events.AttachEarlobe(&first);
  events.AttachEarlobe(&second);
  events.ShoutEvent(APPFLOW_AppPausing);
  EXPECT_EQ(first.locksSeen, 1);
  EXPECT_EQ(second.locksSeen, 1);
  EXPECT_EQ(root.thinkLocks, 0);
}

// The manager silently ignores a cog whose id is taken, so two cogs with the same id would make
// the count fall below 45. A separate root keeps the fixture's own cog out of the count.
TEST_F(CogsTest, ClientRegisters45WithUniqueIds) {
  Root client;
  client.cogs.IncludeThisRegistry(std::make_unique<WylApp::CogRegistry_Apparatus>());
  EXPECT_EQ(client.cogs.CogCount(), 45u);
}

// A cog that counts its background ticks, and fails in the first.
struct BackgroundCog : Cog<BackgroundCog> {
  // Atomic because the main thread polls it while the background thread ticks. The other fields
  // are read only after the thread has been stopped.
  std::atomic<int> ticks = 0;
  std::string thread;
  std::vector<float> steps;
  void Cog_UpdateTickCogBackman(CogManager&, float dt) override {
    thread = engine::ThreadName();
    steps.push_back(dt);
    // The tick is recorded before the throw. The test waits for further ticks, so it can only pass
    // if the failure does not end the thread.
    if (++ticks == 1) throw std::runtime_error("no");
  }
};

TEST_F(CogsTest, TickOnTheBackgroundThreadBetweenCommenceAndConclude) {
  const auto cog = std::make_shared<BackgroundCog>();
  root.cogs.CogMgr_RegisterCog(cog, WANT_BackmanUpdates);
  // All instances of this class share one id, so the manager would ignore these two. They are
  // handed to the background manager directly.
  const auto arriving = std::make_shared<BackgroundCog>();
  const auto leaving = std::make_shared<BackgroundCog>();
  for (const auto& later : {arriving, leaving}) root.cogs.GetBackman().DeferForAttach(later);
  // Flagged before the thread starts, so this cog must never get a tick, while the arriving one
  // must get some.
  root.cogs.GetBackman().FlagForDetach(leaving);
  root.cogs.PrepareCogs();
  auto& drudges = *root.cogs.CogMgr_GetCog<DrudgeManager>();
  // The rounds wait for at least 2 and then at least 4 ticks in total, and the thread is started
  // and stopped in each.
  for (int round = 1; round <= 2; ++round) {
    drudges.ShoutCommence();
    while (cog->ticks < 2 * round) std::this_thread::yield();
    drudges.ShoutConclude();
    const int ticks = cog->ticks;
    // A thread that went on after ShoutConclude would have time to raise the count here.
    std::this_thread::sleep_for(std::chrono::milliseconds(60));
    EXPECT_EQ(cog->ticks, ticks);
  }
  root.cogs.FinishCogs();
  EXPECT_GT(arriving->ticks, 0);
  EXPECT_EQ(leaving->ticks, 0);
  EXPECT_EQ(cog->thread, "BackmanThread");
  EXPECT_EQ(cog->steps[0], 0);
  // The longest step is 0.05 s, although the ticking was interrupted for at least 60 ms between
  // the rounds.
  EXPECT_FLOAT_EQ(*std::ranges::max_element(cog->steps), 0.05f);
}

struct Task : ILabor {
  explicit Task(
      std::function<void()> run, std::function<void()> complete = [] {})
      : run(run), complete(complete) {}
  // The last reference must be dropped on the thread that created the task, so a worker may not be
  // the one that destroys it.
  ~Task() override { EXPECT_EQ(std::this_thread::get_id(), home); }
  void Labor_Run() override { run(); }
  void Labor_Complete() override { complete(); }
  std::function<void()> run, complete;
  const std::thread::id home = std::this_thread::get_id();
};

// Of the 200 tasks, the 20 with i % 10 == 0 fail while running and are never completed, which
// leaves 180 for the loop to wait for. Another 20 throw on completion, but only after they are
// counted, so they belong to the 180.
TEST_F(CogsTest, TasksRunOnWorkersAndCompleteOnMainThread) {
  LaborPoolCog pool;
  pool.Cog_Prepare(root.cogs);
  std::atomic<int> ran = 0;
  int completed = 0;
  constexpr int kTasks = 200;
  for (int i = 0; i < kTasks; ++i) {
    pool.QueueLaborTask(std::make_shared<Task>(
        [&, i] {
          ++ran;
          // More failures than workers: if a failure ended its worker, this test would never end.
          if (i % 10 == 0) throw std::runtime_error("no");
        },
        [&, i] {
          ++completed;
          if (i % 10 == 1) throw std::runtime_error("no");
        }));
  }
  while (completed < kTasks * 9 / 10) pool.Cog_UpdateTickMain(root.cogs, 0);
  EXPECT_EQ(ran, kTasks);

  // These 2000 tasks of 20 ms are 40 s of work in total, so some should still be unstarted when
  // the pool is finished.
  std::atomic<int> slow = 0;
  for (int i = 0; i < kTasks * 10; ++i) {
    pool.QueueLaborTask(
        std::make_shared<Task>([&] { std::this_thread::sleep_for(std::chrono::milliseconds(20)), ++slow; }));
  }
  pool.Cog_Finish(root.cogs);  // drops queued tasks, and waits for running ones
  const int done = slow;
  EXPECT_LT(done, kTasks * 10);
  // One more tick after the finish must not run any leftover task.
  pool.Cog_UpdateTickMain(root.cogs, 0);
  EXPECT_EQ(slow, done);
}

// The waiter holds the lock twice when it waits. If Wait gave up only one level, the main thread
// could never lock and the test would hang.
TEST(CritProtect, WaitReleasesEveryLevel) {
  CritProtect lock("Test");
  std::atomic<bool> ready = false;
  bool nudged = false;
  std::thread waiter([&] {
    lock.Lock();
    lock.Lock();
    // Set while the lock is held, so the main thread can get the lock only once the waiter is
    // inside Wait, and the nudge cannot come too early.
    ready = true;
    while (!nudged) lock.Wait();
    lock.Unlock();
    lock.Unlock();
  });
  while (!ready) std::this_thread::yield();
  lock.Lock();
  // A plain bool is enough, because both threads touch it only under the lock.
  nudged = true;
  lock.Nudge();
  lock.Unlock();
  waiter.join();
}

}  // namespace
}  // namespace WylCommon
