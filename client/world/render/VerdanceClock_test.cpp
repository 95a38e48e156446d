/*
 * Tests the clock with its default settings against the real time. TurnTo() sets the offset that
 * brings the clock to a chosen second, then updates it once. As real time goes on during a test,
 * checks of progress allow a tolerance.
 */
#include "client/world/render/VerdanceClock.h"

#include <gtest/gtest.h>

#include "client/core/runtime/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

namespace {

struct VerdanceClockTest : testing::Test {
  void TurnTo(float second) {  // `second`: within the world's day, which lasts a minute
    const auto secondsOfMinute = static_cast<float>(Hux::Time::NowMS() % 60'000) / 1000;
    // The added minute is one whole world day. It keeps the offset positive without changing the
    // phase: for second 5 at second 42 it is 23, and 65 is second 5 again.
    clock.debugOffset = second - secondsOfMinute + 60;
    world.Update();
  }

  engine::World world;
  VerdanceClock& clock = *engine::SceneObject::Create("Clock")->Add<VerdanceClock>();
};

TEST_F(VerdanceClockTest, GoesThroughAllPhasesInAMinute) {
  struct Case {
    float second;
    DayPhase phase;
    float dawn, dusk;
  };
  for (const Case& expected :
       {Case{5, DayPhase::Night, 0, 0}, Case{14, DayPhase::Dawn, 0.2f, 0}, Case{20, DayPhase::Day, 0, 0},
        Case{47, DayPhase::Dusk, 0, 0.2f}, Case{55, DayPhase::Night, 0, 0}}) {
    TurnTo(expected.second);
    EXPECT_EQ(clock.DayPhaseUTC(), expected.phase) << expected.second;
    EXPECT_NEAR(clock.DawnLerpUTC(), expected.dawn, 0.05);
    EXPECT_NEAR(clock.DuskLerpUTC(), expected.dusk, 0.05);
  }
  // Dawn starts at second 13 and night at 51, which leaves 38 seconds, and 22 for the night.
  EXPECT_NEAR(clock.DayDuration(), 38, 1e-3);
  EXPECT_NEAR(clock.NightDuration(), 22, 1e-3);
}

TEST_F(VerdanceClockTest, NotifiesOncePerNightAndWarpsToNextPhase) {
  int nights = 0;
  clock.NightHasStarted += [&] { ++nights; };
  clock.IsAlwaysSunny = true;
  TurnTo(55);
  EXPECT_EQ(clock.DayPhaseUTC(), DayPhase::Day);
  EXPECT_EQ(nights, 0);
  clock.IsAlwaysSunny = false;
  TurnTo(55);
  TurnTo(56);
  EXPECT_EQ(nights, 1);

  clock.WarpToNextPhase();
  // Steps past the boundary, where rounding could still yield Night.
  clock.debugOffset += 0.1f;
  world.Update();
  EXPECT_EQ(clock.DayPhaseUTC(), DayPhase::Dawn);
  EXPECT_EQ(clock.GetTimeLeftInCurrentPhase(), 0);
  TurnTo(40.01f);
  EXPECT_NEAR(clock.GetTimeLeftInCurrentPhase(), 6, 0.1);
  EXPECT_TRUE(clock.GetClockString().starts_with("16:00:")) << clock.GetClockString();

  clock.IsAlwaysNight = true;
  // The second Dusk covers a warp to the phase that already prevails, which must not move the
  // clock.
  for (const DayPhase phase : {DayPhase::Dawn, DayPhase::Dusk, DayPhase::Dusk}) {
    if (phase == DayPhase::Dawn) {
      clock.WarpToDawn();
    } else {
      clock.WarpToDusk();
    }
    clock.debugOffset += 0.1f;
    world.Update();
    EXPECT_EQ(clock.DayPhaseUTC(), phase);
  }
}

}  // namespace
