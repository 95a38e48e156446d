/*
 * Drives the counter with a fixed time step, so that each frame has a known duration and the
 * totals can be worked out by hand.
 */
#include "client/sdk/services/FPSCounter.h"

#include <gtest/gtest.h>

#include "engine/core/Time.h"

namespace Hux::Zentro {
namespace {

struct FPSCounterTest : testing::Test {
  // The step set by Frames outlives the fixture, so it goes back to 0 for later tests.
  ~FPSCounterTest() override { engine::time::SetFixedStep(0); }
  void Frames(int count, float seconds) {
    engine::time::SetFixedStep(seconds);
    for (; count > 0; --count) {
      engine::time::BeginFrame();
      counter.Update();
    }
  }
  FPSCounter counter;
};

TEST_F(FPSCounterTest, SortsFramesByDuration) {
  EXPECT_EQ(counter.GetCurrentFPS(), -1);
  counter.ResetAndStartCounter();
  Frames(60, 1 / 60.0f);
  EXPECT_NEAR(counter.GetCurrentFPS(), 60, 0.1);
  Frames(2, 1 / 12.0f);
  Frames(3, 1 / 10.0f);
  // 60 + 2 + 3 frames, all shorter than a third of a second, so none is ignored.
  EXPECT_EQ(counter.GetTotalFrames(), 65);
  EXPECT_EQ(counter.GetCurrentFrameBuckets().front(), 3);
  EXPECT_EQ(counter.GetCurrentFrameBuckets()[1], 2);
  EXPECT_EQ(counter.GetCurrentFrameBuckets().back(), 60);
  counter.PauseCounter();
  Frames(100, 1);
  EXPECT_EQ(counter.GetTotalFrames(), 65);
}

TEST_F(FPSCounterTest, IgnoresLongFramesUnlessTheyGoOn) {
  Frames(20, 1 / 60.0f);
  Frames(30, 0.5f);
  EXPECT_EQ(counter.GetTotalFrames(), 20);
  Frames(1, 0.5f);
  EXPECT_EQ(counter.GetTotalFrames(), 21);
  Frames(1, 1 / 60.0f);
  counter.ResetAndStartCounter();
  Frames(1, 0.5f);
  Frames(1, 1 / 60.0f);
  Frames(30, 0.5f);
  // The lone long frame leaves the count at 1, so only 29 of the next 30 are ignored. The short
  // frame and the last long one make 2.
  EXPECT_EQ(counter.GetTotalFrames(), 2) << "a single long frame must count toward the next series";
}

}  // namespace
}  // namespace Hux::Zentro
