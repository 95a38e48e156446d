/*
 * Tests routines, mostly as components start them in a World that runs frames of fixed length. The
 * routines and their guards add texts to one shared list, and the tests compare that list to check
 * both what ran and in which order it was destroyed. The last test steps a routine without a
 * world.
 */
#include "engine/scene/Routine.h"

#include <gmock/gmock.h>

#include <stdexcept>

#include "engine/core/LogForTest.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

using testing::ElementsAre;

struct Host : Component {};

// Shared by all tests here, so the fixture clears it before each of its tests. TakeSteps also
// empties it, so that each check sees only what is new.
std::vector<std::string> steps;
std::vector<std::string> TakeSteps() { return std::exchange(steps, {}); }
void AddStep(std::string step) { steps.push_back(std::move(step)); }

// Adds a step when it is destroyed. Its name is long enough to need the heap, so that destroying it twice causes a
// memory error.
struct Guard {
  std::string name = "a guard with a name that needs memory";
  std::string last;
  explicit Guard(std::string last) : last(std::move(last)) {}
  Guard(Guard&&) = delete;
  ~Guard() { AddStep(last); }
};

struct RoutineTest : testing::Test {
  RoutineTest() {
    steps.clear();
    host = SceneObject::Create("Host")->Add<Host>();
  }
  // The scale is global and would otherwise stay changed for the next test.
  ~RoutineTest() override { time::SetScale(1); }
  // Runs frames until the routine has ended, at most 20, and returns their number.
  int FramesToEnd(const RoutineHandle& handle) {
    // A routine that has already ended gives 0. One that never ends gives 20 instead of hanging
    // the test.
    int frames = 0;
    while (handle.IsRunning() && frames < 20) world.RunFrame(), ++frames;
    return frames;
  }
  World world;
  Host* host;
  const time::FixedStep step{0.25f};
};

// The guard lives in the routine's frame, so its step appears both when the routine reaches its
// end and when it is stopped halfway.
Routine Frames(int count, std::string name) {
  const Guard guard(name + " ended");
  for (int i = 0; i < count; ++i) {
    AddStep(name + std::to_string(i));
    co_await NextFrame();
  }
}

TEST_F(RoutineTest, RunsItsFirstStepAtOnceAndOneMoreEachFrame) {
  // Without a wait, the routine ends within StartRoutine, and the handle is no longer running when
  // it is returned.
  EXPECT_FALSE(host->StartRoutine(Frames(0, "a")).IsRunning());
  EXPECT_THAT(TakeSteps(), ElementsAre("a ended"));
  const RoutineHandle handle = host->StartRoutine(Frames(2, "b"));
  host->SetEnabled(false);  // does not affect routines
  EXPECT_THAT(TakeSteps(), ElementsAre("b0"));
  world.ResumeRoutines();  // still the same frame
  EXPECT_THAT(TakeSteps(), ElementsAre());
  // The first frame adds b1, and the second leaves the loop and ends the routine.
  EXPECT_EQ(FramesToEnd(handle), 2);
  EXPECT_THAT(TakeSteps(), ElementsAre("b1", "b ended"));
}

struct Job : Operation {
  bool isDone = false;
  bool IsDone() const override { return isDone; }
};

TEST_F(RoutineTest, SupportsEveryKindOfWait) {
  const auto job = std::make_shared<Job>();
  const std::string text = "captured by a condition, and long enough for the heap";
  int frame = 0;
  struct Case {
    const char* name;
    std::function<Wait()> wait;
    int frames;
  };
  // Frames take 0.25 real seconds, or 0.125 of game time at half speed. So 0.5 game seconds take 4
  // frames, 0.4 real seconds take 2 because one frame is too short, and the timeout of 1 real
  // second takes 4. Waiting for an empty handle lasts one frame.
  const Case cases[] = {
      {"frame", NextFrame, 1},
      {"seconds", [] { return Seconds(0.5f); }, 4},  // at half speed
      {"real seconds", [] { return RealSeconds(0.4f); }, 2},
      {"until", [&, text] { return Until([&, text] { return !text.empty() && frame == 3; }); }, 3},
      {"until, timed out", [] { return Until([] { return false; }, 1); }, 4},
      {"end of frame", EndOfFrame, 1},
      {"operation", [&] { return Done(job); }, 5},
      {"handle", [&] { return Ended(host->StartRoutine(Frames(3, ""))); }, 3},
      {"nothing", [] { return Ended({}); }, 1},
  };
  time::SetScale(0.5f);
  for (const Case& it : cases) {
    job->isDone = false;
    const RoutineHandle handle = host->StartRoutine([wait = it.wait]() -> Routine { co_await wait(); });
    // The number is set before the frame runs, because the condition reads it and the job is done
    // in frame 5. A wait that never ends leaves 20 here, which matches no case.
    for (frame = 1; frame < 20; ++frame) {
      job->isDone = frame == 5;
      world.RunFrame();
      if (!handle.IsRunning()) break;
    }
    EXPECT_EQ(frame, it.frames) << it.name;
  }
}

Routine Failing(std::string why) {
  co_await NextFrame();
  throw std::runtime_error(why + ": a text that is long enough to need the heap");
}

Routine Outer() {
  const Guard guard("outer ended");
  co_await Frames(2, "inner");
  AddStep("between");
  try {
    co_await Failing("bad");
  } catch (const std::runtime_error& error) {
    AddStep(std::string(error.what()).substr(0, 3));
  }
  co_await Frames(0, "quick");
  co_await Frames(9, "long");
}

TEST_F(RoutineTest, ContinuesWhenANestedRoutineHasEnded) {
  // StartRoutine adds inner0, and frame 1 adds inner1. In frame 2 the inner routine ends, and
  // Outer goes on to its wait in Failing. Frame 3 throws there, passes the quick routine without
  // waiting, and enters the long one.
  const RoutineHandle handle = host->StartRoutine(Outer(), "Outer");
  world.RunFrames(3);
  EXPECT_THAT(TakeSteps(), ElementsAre("inner0", "inner1", "inner ended", "between", "bad", "quick ended", "long0"));
  // Routines are stopped by the name given to StartRoutine. No routine was started as "Inner", so
  // nothing happens.
  host->StopRoutine("Inner");
  EXPECT_TRUE(handle.IsRunning());
  host->StopRoutine("Outer");  // runs its destructors, innermost first
  EXPECT_THAT(TakeSteps(), ElementsAre("long ended", "outer ended"));
  EXPECT_FALSE(handle.IsRunning());
  // Stopping a routine that has ended, or an empty handle, must do nothing.
  host->StopRoutine(handle);
  host->StopRoutine(RoutineHandle());
}

TEST_F(RoutineTest, EndsWithItsObjectAndIsNotRevived) {
  SceneObject& object = host->Owner();
  const RoutineHandle first = host->StartRoutine(Frames(9, "a"));
  object.SetActive(false);
  // Activating the object again does not bring back the routine that ended when it was
  // deactivated.
  object.SetActive(true);
  EXPECT_FALSE(first.IsRunning());
  host->StartRoutine([this]() -> Routine {  // ends the object that it runs on
    const Guard guard("b ended");
    co_await NextFrame();
    // The routine is running while its object is destroyed, so its variables must last until it
    // waits again. Therefore "b ended" comes after the step that follows this call.
    DestroyNow(&host->Owner());
    AddStep("b goes on to its next wait");
    co_await NextFrame();
    AddStep("never");
  });
  world.RunFrame();
  world.RunFrame();
  EXPECT_THAT(TakeSteps(), ElementsAre("a0", "a ended", "b goes on to its next wait", "b ended"));
}

TEST_F(RoutineTest, MayBeStoppedByItsOwnCondition) {
  const auto wait = [](Host* host, std::string text) -> Routine {
    const Guard guard("ended");
    co_await Until([&] {
      // The condition refers to variables of the routine that it stops. They must stay until it
      // returns, since the next line still reads the text. Returning true must not continue the
      // routine, so "went on" is not expected.
      host->StopRoutine("Waiting");
      AddStep(text);
      return true;
    });
    AddStep("went on");
  };
  host->StartRoutine(wait(host, "a text that is long enough to need memory"), "Waiting");
  world.RunFrame();
  EXPECT_THAT(TakeSteps(), ElementsAre("a text that is long enough to need memory", "ended"));
}

TEST_F(RoutineTest, ExceptionIsLoggedAndEndsTheRoutine) {
  LogForTest log;
  const RoutineHandle handle = host->StartRoutine(Failing("bad"), "Work");
  // Runs in the same frame as the failing routine, and must reach its end in spite of the
  // exception.
  const RoutineHandle other = host->StartRoutine(Frames(1, "a"));
  EXPECT_EQ(FramesToEnd(handle), 1);
  EXPECT_THAT(log.Take(), ElementsAre(testing::StartsWith("Work of engine.Host on Host:")));
  EXPECT_FALSE(other.IsRunning());
}

Routine Count(int to) {
  for (int i = 1; i <= to; ++i) co_yield i;
}

TEST(Routine, CanBeSteppedByHand) {
  Routine counting = Count(2);
  EXPECT_TRUE(counting.Step());
  EXPECT_EQ(counting.Waiting().value.As<int>(), 1);
  EXPECT_TRUE(counting.Step());
  EXPECT_EQ(counting.Waiting().value.As<int>(), 2);
  EXPECT_FALSE(counting.Step());
  // Another step after the end returns false again and does not resume the ended coroutine.
  EXPECT_FALSE(counting.Step());
  EXPECT_TRUE(counting.IsDone());
}

}  // namespace
}  // namespace engine
