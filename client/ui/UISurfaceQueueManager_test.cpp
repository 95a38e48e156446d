/*
 * Drives the surface queue frame by frame and checks which surfaces appear, in what order and
 * when. Add enqueues a surface whose show callback appends its name to `shown` and keeps the
 * callback that ends it in `finish`. Ticks runs frames of 0.05 seconds and returns the names that
 * appeared in them, so an expected "" means that the queue held everything back.
 */
#include "client/ui/UISurfaceQueueManager.h"

#include "client/kernel/ApparatusForTest.h"
#include "client/kernel/CogManager.h"
#include "client/startup/cinematics/CinematicStore.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/ui/window/WindowTest.h"
#include "engine/core/Time.h"

namespace {

using Trigger = UISurfaceQueueManager::TriggerFlags;
using Property = UISurfaceQueueManager::PropertyFlags;

struct SurfaceQueueTest : Hux::WindowTest, WylCommon::ApparatusForTest {
  SurfaceQueueTest() {
    ReactiveViewLayer::ViewStateTracker::Instance()->Push(ReactiveViewLayer::ViewState::GameMode::Region);
  }

  int Add(const std::string& name, float delay = 0, float timeout = 100, Trigger trigger = Trigger::None,
          Property property = Property::None) {
    const auto show = [this](const engine::Value& data, const engine::Action<>& done) {
      shown += data.As<std::string>();
      finish = done;
    };
    return queue.Add(show, delay, timeout, name, trigger, property);
  }
  std::string Ticks(int count) {  // returns what appears in these frames
    // Cleared on entry, so a surface that appeared between two calls would go unreported.
    for (shown.clear(); count > 0; --count) {
      game.RunFrames(1);
      queue.Cog_UpdateTickMain(cogs, 0);
    }
    return shown;
  }
  // Rounds because a quotient such as 0.3 / 0.05 may come out just below 6, and truncating it
  // would lose a frame.
  std::string Seconds(float seconds) { return Ticks(static_cast<int>(std::lround(seconds / 0.05f))); }

  WylCommon::CogManager cogs{*this};
  UISurfaceQueueManager queue;
  std::string shown;
  engine::Action<> finish;
  const engine::time::FixedStep step{0.05f};
};

TEST_F(SurfaceQueueTest, SurfacesAppearOneAfterTheOther) {
  const int first = Add("a");
  EXPECT_EQ(Add("b"), first + 1);
  const int third = Add("c");
  EXPECT_EQ(Ticks(1), "");
  EXPECT_EQ(Ticks(20), "a");
  // Ends a surface that is still waiting, which is why "c" is missing at the end.
  queue.Finish(third);
  finish();
  // `finish` still belongs to "a" here. Calling it again must not end "b", which has yet to
  // appear.
  finish();
  EXPECT_EQ(Ticks(1), "");
  EXPECT_TRUE(queue.IsQueueEmpty());  // the current surface does not count
  EXPECT_EQ(Ticks(20), "b");
  finish();
  EXPECT_EQ(Ticks(20), "");
}

TEST_F(SurfaceQueueTest, DelaysAndTimeoutsAreInSeconds) {
  const int cancelled = Add("a", 1);
  Ticks(2);
  queue.Finish(cancelled);
  // Appears between 0.9 and 1.2 seconds from here, and is still up at 2.9. By 3.3 its two seconds
  // are over, which lets "c" in.
  Add("b", 1, 2);
  Add("c");
  EXPECT_EQ(Seconds(0.9f), "");
  EXPECT_EQ(Seconds(0.3f), "b");
  EXPECT_EQ(Seconds(1.7f), "");
  EXPECT_EQ(Seconds(0.4f), "c");
}

TEST_F(SurfaceQueueTest, FirstSurfaceHoldsBackAllButImmediateOnes) {
  AddWindow("Modal", "Question");
  AddWindow("Popup", "Page");
  const auto question = Open("Modal", "Question");
  const auto page = Open("Popup", "Page");
  Settle();
  Add("idle", 0, 0, Trigger::WaitForIdleView | Trigger::WaitTillOutOfCombatMode);
  // Has no condition of its own, but waits behind "idle".
  Add("any", 0, 0);
  EXPECT_EQ(Ticks(9), "");
  Add("now", 0, 0, Trigger::Immediate);
  EXPECT_EQ(Ticks(9), "now");
  // Immediate surfaces pass the queue but still obey their other conditions. Closing the popup is
  // enough for this one, although the modal window stays open.
  Add("page", 0, 0, Trigger::Immediate | Trigger::WaitForPopupsToClose);
  EXPECT_EQ(Ticks(9), "");
  windows->CloseAll(Layer("Popup"));
  Settle();
  EXPECT_EQ(Ticks(9), "page");
  windows->CloseAll(Layer("Modal"));
  Settle();
  EXPECT_EQ(Ticks(9), "idleany");
}

TEST_F(SurfaceQueueTest, SurfaceAboutToAppearWaitsForCinematicsButNotForWindows) {
  using ReactiveViewLayer::Dispatcher;
  AddWindow("Popup", "Page");
  Add("a", 1, 100, Trigger::WaitForIdleView);
  EXPECT_EQ(Seconds(0.9f), "");
  Dispatcher::Dispatch(WylApp::CinematicStarted{"cinematic"});
  EXPECT_EQ(Seconds(2), "");
  Dispatcher::Dispatch(WylApp::ResetCinematicData());
  Ticks(1);
  Open("Popup", "Page");
  EXPECT_EQ(Seconds(0.3f), "a");
}

TEST_F(SurfaceQueueTest, PausedSurfaceKeepsItsRemainingTime) {
  Add("a", 0, 3);
  Add("b");
  EXPECT_EQ(Seconds(1), "a");
  const int outer = queue.PauseQueue(900);
  // The longer pause must outlast the shorter one inside it. Afterwards "a" has about two of its
  // three seconds left, so "b" appears between 1.5 and 2.5 seconds later.
  const int inner = queue.PauseQueue(1);
  EXPECT_EQ(inner, outer + 1);
  EXPECT_EQ(Seconds(20), "");
  queue.Finish(outer);
  EXPECT_EQ(Seconds(1.5f), "");
  EXPECT_EQ(Seconds(1), "b");
}

TEST_F(SurfaceQueueTest, BaseIsBlockedUntilTheSurfaceIsFinished) {
  EXPECT_FALSE(queue.HasPropertyFlag(Property::None));
  const int id = Add("a", 0, 100, Trigger::Immediate, Property::BlockRegionUI);
  // Blocked as soon as the surface is added, before the queue's first update.
  EXPECT_TRUE(UISurfaceQueueManager::IsRegionUIBlocked());
  Ticks(4);
  EXPECT_TRUE(UISurfaceQueueManager::IsRegionUIBlocked());
  queue.Finish(id);
  // A pause is an entry without properties, so None matches now, unlike in the empty queue above.
  queue.PauseQueue(1);
  EXPECT_FALSE(UISurfaceQueueManager::IsRegionUIBlocked());
  EXPECT_TRUE(queue.HasPropertyFlag(Property::None));
}

}  // namespace
