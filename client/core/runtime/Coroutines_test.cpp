/*
 * Steps a world by hand in frames of 0.1 s and counts callbacks, to pin down when each kind of
 * timer fires, pauses and ends.
 */
#include "client/core/runtime/Coroutines.h"

#include <gmock/gmock.h>

#include "engine/core/Time.h"
#include "engine/scene/World.h"

namespace Hux {
namespace {

struct CoroutinesTest : testing::Test {
  engine::World world;
  int calls = 0;
  Action<> count = [this] { ++calls; };

  // The time scale is global, and one test leaves it at 0.5.
  ~CoroutinesTest() override { engine::time::SetScale(1); }

  const engine::time::FixedStep step{0.1f};
};

TEST_F(CoroutinesTest, CallsEachFrameUntilCleared) {
  const auto handle = Coroutines::SetUpdate(count);
  EXPECT_EQ(calls, 1);
  world.RunFrames(3);
  EXPECT_EQ(calls, 4);
  Coroutines::ClearUpdate(handle);
  Coroutines::ClearUpdate(nullptr);
  world.RunFrames(3);
  EXPECT_EQ(calls, 4);
}

TEST_F(CoroutinesTest, CountsIntervalsInRealTimeAndTimeoutsInGameTime) {
  int timeouts = 0;
  engine::time::SetScale(0);
  const auto interval = Coroutines::SetInterval(count, 250);
  Coroutines::SetTimeout([&] { ++timeouts; }, 250);
  // Adds 100, so that a cleared timer that still fired would stand out.
  Coroutines::ClearTimeout(Coroutines::SetTimeout([&] { timeouts += 100; }, 250));
  // The interval is 0.25 s but frames come every 0.1 s, so calls fall at 0.3, 0.6, 0.9 and 1.2 s.
  // At scale 0 game time stands still, and no timeout fires.
  world.RunFrames(12);
  EXPECT_EQ(calls, 4);  // every third frame
  EXPECT_EQ(timeouts, 0);
  Coroutines::ClearInterval(interval);
  engine::time::SetScale(0.5f);
  // At half speed a frame adds 0.05 s of game time: four frames make 0.2 s, short of 0.25 s, and
  // two more make 0.3 s.
  world.RunFrames(4);
  EXPECT_EQ(timeouts, 0);
  world.RunFrames(2);
  EXPECT_EQ(timeouts, 1);
  EXPECT_EQ(calls, 4);

  Coroutines::SetInterval(count, 0);
  world.RunFrames(2);
  EXPECT_EQ(calls, 7);  // an interval of 0 calls now, and then in each frame
}

TEST_F(CoroutinesTest, WaitsForFrames) {
  Coroutines::WaitFrames(0, count);
  EXPECT_EQ(calls, 1);
  Coroutines::WaitFrames(2, count);
  // Stopped before its frame comes, so it must not count.
  Coroutines::Stop(Coroutines::NextFrame(count));
  Coroutines::Stop({});
  world.RunFrames(1);
  EXPECT_EQ(calls, 1);
  world.RunFrames(1);
  EXPECT_EQ(calls, 2);
  Coroutines::EndOfFrame(count);
  // Resuming the routines is not enough; the callback waits for EndFrame.
  world.ResumeRoutines();
  EXPECT_EQ(calls, 2);
  world.EndFrame();
  EXPECT_EQ(calls, 3);
}

struct Owner : engine::Component {};

engine::Routine CountFrames(int* frames) {
  while (true) {
    ++*frames;
    co_await engine::NextFrame();
  }
}

TEST_F(CoroutinesTest, RoutinesPauseAndEndWithTheirOwner) {
  engine::SceneObject* object = engine::SceneObject::Create("Owner");
  Owner* owner = object->Add<Owner>();
  // Disabled before Run, so that even the first step, which otherwise runs at once, is held back.
  owner->SetEnabled(false);
  const auto handle = Coroutines::Run(owner, CountFrames(&calls));
  world.RunFrames(2);
  EXPECT_EQ(calls, 0);
  owner->SetEnabled(true);
  world.RunFrames(2);
  EXPECT_EQ(calls, 2);
  object->SetActive(false);
  world.RunFrames(2);
  EXPECT_EQ(calls, 2);
  object->SetActive(true);
  world.RunFrames(1);
  EXPECT_EQ(calls, 3);
  engine::DestroyNow(object);
  // The host still resumes the wrapping routine, which finds its owner gone and ends.
  world.RunFrames(1);
  EXPECT_EQ(calls, 3);
  EXPECT_FALSE(handle.IsRunning());
}

TEST_F(CoroutinesTest, HostIsRecreatedIfDestroyed) {
  Coroutines::SetUpdate(count);
  engine::DestroyNow(world.Find("COROUTINES"));
  world.RunFrames(1);
  // The one call came from SetUpdate itself; the timer then went with its host.
  EXPECT_EQ(calls, 1);
  Coroutines::NextFrame(count);
  world.RunFrames(1);
  EXPECT_EQ(calls, 2);
}

}  // namespace
}  // namespace Hux
