/*
 * Drives the client's root object through a headless engine and checks what it leaves behind: the
 * one current root, the cogs, the order of life cycle events and the objects it creates.
 * WitnessedRoot and its cog write each step into a shared Diary, and the tests compare the notes
 * taken between actions. Adding the component already prepares the cogs, while resuming, threads
 * and ticks need frames to run. The fixture supplies a bare root object and the object
 * "WylAppCogs", without which the client does not start; the two Client tests build their own
 * engine instead.
 */
#include "client/kernel/WylApparatus.h"

#include <gtest/gtest.h>

#include "client/core/runtime/LoadTimeProfiler.h"
#include "client/kernel/GetComponent.h"
#include "client/kernel/SceneStacker.h"
#include "engine/app/Driver.h"
#include "engine/platform/Preferences.h"

namespace WylApp {
namespace {

using namespace WylCommon;

// A log of events from all threads, without immediate repeats.
class Diary {
 public:
  void Note(const std::string& what) {
    std::lock_guard lock(mutex_);
    // Merging repeats makes the log independent of how many threads report the same step: "threads
    // start" three times in a row leaves one note, while a, b, a stays three.
    if (notes_.empty() || notes_.back() != what) notes_.push_back(what);
  }
  std::vector<std::string> Take() {
    std::lock_guard lock(mutex_);
    // The swap happens under the lock, so a note from another thread lands either in this result
    // or in the next. The last note is forgotten too, so the same text can be recorded again right
    // after a Take.
    return std::exchange(notes_, {});
  }

 private:
  std::mutex mutex_;
  std::vector<std::string> notes_;
};

// A root object that logs every notification of its life cycle.
class WitnessedRoot : public WylApparatus, IAppFlowEarlobe, IDrudge {
 public:
  // Static, because the notes must outlive the root and its cog: "finish" is read after the object
  // has been destroyed.
  inline static Diary diary;

  void OnCreate() override {
    WylApparatus::OnCreate();
    // A second root is not the current apparatus after the base call. Without this return it would
    // attach itself to the first client's events and fill the diary, which SecondRootHasNoEffect
    // forbids.
    if (Apparatus() != this) return;
    GetCogManager().CogMgr_RegisterCog<Witness>(WANT_MainUpdates | WANT_BackmanUpdates);
    GetCog<AppFlowEvents>()->AttachEarlobe(this);
    GetCog<DrudgeManager>()->AttachEarlobe(this);
  }

 private:
  struct Witness : Cog<Witness> {
    void Cog_Prepare(CogManager&) override { diary.Note("prepare"); }
    void Cog_Finish(CogManager&) override { diary.Note("finish"); }
    void Cog_UpdateTickMain(CogManager&, float) override {
      // Only the first tick is noted, so the expected notes don't depend on how many frames a test
      // runs.
      if (++ticks == 1) diary.Note("first tick");
    }
    // Counted in an atomic and kept out of the diary, since the moment of a background tick
    // relative to the other steps is not fixed.
    void Cog_UpdateTickCogBackman(CogManager&, float) override { ++backgroundTicks; }
    int ticks = 0;
    std::atomic<int> backgroundTicks = 0;
  };

  void AppFlow_Event(enAppFlowEvent event) override {
    // Indexed by the event's value, so the order must follow enAppFlowEvent, starting with
    // construction at 0.
    constexpr const char* names[] = {"construction", "pausing", "resuming", "destruction"};
    diary.Note(names[event]);
  }
  void Drudge_CommenceThreading() override { diary.Note("threads start"); }
  void Drudge_ConcludeThreading() override { diary.Note("threads end"); }
};

struct ApparatusTest : testing::Test {
  // Members are initialized in this order: the engine must exist before the world is fetched and
  // the root object is created in it.
  engine::Headless game;
  engine::World& world = engine::World::Instance();
  engine::SceneObject* root = engine::SceneObject::Create("Root");

  ApparatusTest() {
    engine::SceneObject::Create("WylAppCogs");
    // The diary is shared by all tests of the process, so notes left by an earlier test's teardown
    // are dropped here.
    WitnessedRoot::diary.Take();
  }
};

TEST(Client, BeginsWithTheFirstSceneAndOutlivesIt) {
  struct Listener : ISceneFlow {
    std::vector<std::pair<int, int>> received;
    void SceneFlow_Event(enSceneTransitionNotices event, int scene) override { received.emplace_back(event, scene); }
  } listener;
  engine::Headless game({.scene = "Start"});
  // "Start" comes first in this list, which matches the scene number 0 that the listener is
  // expected to receive.
  engine::World::Instance().buildScenes = {"Start", "1_loader"};
  game.RunFrames(5);
  WylApparatus* client = WylApparatus::Apparatus();
  ASSERT_TRUE(client);
  EXPECT_EQ(client->GetCogManager().CogCount(), 45u);

  // Attached after the first scene has loaded, so the listener records just the queued load.
  SceneStacker::GetInstance()->AttachEarlobe(&listener);
  SceneStacker::GetInstance()->QueueSceneForLoading("Start");  // this scene contains another root object
  game.RunFrames(5);
  EXPECT_EQ(WylApparatus::Apparatus(), client);
  EXPECT_EQ(listener.received, (std::vector<std::pair<int, int>>{{SCENETRANS_RawLoadDone, 0}}));
}

TEST(Client, DoesNotStartWithoutObjectForCogs) {
  engine::Headless game;
  engine::SceneObject::Create("Root")->Add<WylApparatus>();
  game.RunFrames(2);
  EXPECT_EQ(AppFlowEvents::GetInstance(), nullptr);
}

using Notes = std::vector<std::string>;

TEST_F(ApparatusTest, LifeCycleStepsHappenOnceAndInOrder) {
  Diary& diary = WitnessedRoot::diary;
  root->Add<WitnessedRoot>();
  EXPECT_EQ(diary.Take(), (Notes{"prepare", "construction"}));
  game.RunFrames(3);  // the client starts paused, so its first frame is a resume
  EXPECT_EQ(diary.Take(), (Notes{"resuming", "threads start", "first tick"}));
  EXPECT_TRUE(LoadTimeProfiler::IsTrackingLoad("ColdBoot"));
  // The second call must change nothing. A repeated round would show, because the diary merges
  // only neighbouring repeats and "threads end" would follow "pausing".
  for (int i = 0; i < 2; ++i) world.Pause(true);
  EXPECT_EQ(diary.Take(), (Notes{"threads end", "pausing"}));
  EXPECT_FALSE(LoadTimeProfiler::IsTrackingLoad("ColdBoot"));  // otherwise the pause would count as loading time
  for (int i = 0; i < 2; ++i) world.Pause(false);
  game.RunFrames(200);
  EXPECT_EQ(diary.Take(), (Notes{"resuming", "threads start"}));
  engine::DestroyNow(root);
  // Threads are told to end before anything else is taken down, and the cogs finish last, after
  // listeners have heard of the destruction.
  EXPECT_EQ(diary.Take(), (Notes{"threads end", "pausing", "destruction", "finish"}));
  EXPECT_EQ(WylApparatus::GetCog<AppFlowEvents>(), nullptr);
}

TEST_F(ApparatusTest, PausedClientIsNotPausedAgainWhenDestroyed) {
  root->Add<WitnessedRoot>();
  game.RunFrames(1);
  world.Pause(true);
  WitnessedRoot::diary.Take();
  // Deactivating the object is enough to end the client. As it is already paused, neither "threads
  // end" nor "pausing" may appear a second time.
  root->SetActive(false);
  EXPECT_EQ(WitnessedRoot::diary.Take(), (Notes{"destruction", "finish"}));
}

TEST_F(ApparatusTest, SecondRootHasNoEffect) {
  // The first root is a plain WylApparatus, so any note in the diary could come only from the
  // second one.
  WylApparatus* first = root->Add<WylApparatus>();
  engine::SceneObject* second = engine::SceneObject::Create("Second");
  second->Add<WitnessedRoot>();
  game.RunFrames(2);
  engine::DestroyNow(second);
  EXPECT_EQ(WylApparatus::Apparatus(), first);
  EXPECT_EQ(WitnessedRoot::diary.Take(), Notes());
}

TEST_F(ApparatusTest, StoredRateAndOverrideControlCrashReports) {
  const struct {
    int rate, overridden;
    bool reports;
  } cases[] = {{0, 0, false}, {0, 1, true}, {1000, 0, true}};
  for (const auto& [rate, overridden, reports] : cases) {
    // Both preferences must be stored before the component is added, because adding it starts the
    // client.
    engine::preferences::SetInteger("bugsnag.sample.rate", rate);
    engine::preferences::SetInteger("bugsnag.client.override", overridden);
    engine::SceneObject* started = engine::SceneObject::Create("Started");
    started->Add<WylApparatus>();
    EXPECT_EQ(world.Find("Bugsnag") != nullptr, reports) << rate << ", " << overridden;
    engine::DestroyNow(started);
    // The "Bugsnag" object survives the client that created it. Left in place, it would be found
    // again by the next case.
    if (reports) engine::DestroyNow(world.Find("Bugsnag"));
  }
}

TEST_F(ApparatusTest, CogsAddComponentsToNamedObjects) {
  root->Add<WylApparatus>();
  CogGooeyTree& tree = *CogGooeyTree::GetInstance();
  engine::SceneObject* object = tree.CreateGooey("A:B:C");
  EXPECT_EQ(tree.CreateGooey("A:B:C"), object);
  EXPECT_EQ(tree.FindGooey("A:B"), object->Parent());
  EXPECT_EQ(tree.FindGooey("A:X:C"), nullptr);

  struct Helper : engine::Component {};
  tree.CreateGooey<Helper>("A:B:C");
  tree.CreateGooey<Helper>("A:B:C");
  // The search starts at the parent, so a second "C" carrying its own Helper would be counted as
  // well.
  EXPECT_EQ(GetComponent::All<Helper>(*object->Parent()).size(), 1u);

  EXPECT_FALSE(tree.RemoveGooey("A:Y:C"));
  // The last part of the path is not matched: "A:B:Renamed" removes "A:B" although B has no such
  // child, and A stays. The call above fails because A has no child Y.
  EXPECT_TRUE(tree.RemoveGooey("A:B:Renamed"));
  game.RunFrames(1);
  EXPECT_EQ(tree.FindGooey("A:B"), nullptr);
  EXPECT_NE(tree.FindGooey("A"), nullptr);
}

}  // namespace
}  // namespace WylApp
