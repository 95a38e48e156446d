/*
 * Tests the clock by setting the device's time, feeding backend times to SetNow and comparing the
 * results with a fixed UTC midnight. The offset, the valid flag and the battle adjustment are
 * static and outlive each test, so tests that depend on them first bring them to a known value.
 */
#include "client/core/runtime/Time.h"

#include <gtest/gtest.h>

#include "client/core/runtime/HubLink.h"

namespace Hux {
namespace {

using std::chrono::milliseconds;

struct TimeTest : testing::Test {
  // A hub whose time zone the tests can change between cases.
  struct Hub : HubLink {
    int timezone = 0;
    bool IsConnected() const override { return true; }
    int LocalUserTimezone() const override { return timezone; }
  };
  Hub hub;

  ~TimeTest() override { engine::SetUtcNow({}); }
  // `kMonday` is a whole number of days, hence a UTC midnight. Its value, 1728000000, still fits
  // an int with the hours added below.
  static constexpr int kDay = 86400, kHour = 3600, kMonday = 20000 * kDay;
  static void SetDevice(std::int64_t seconds, int ms = 0) {
    engine::SetUtcNow(engine::DateTime(milliseconds(seconds * 1000 + ms)));
  }
  // Sets the backend's time to the device's, so that the offset becomes 0.
  static void Reset() { Time::SetNow(Time::ToPosixTime(engine::UtcNow())); }
};

TEST_F(TimeTest, FollowsTheBackendButNotItsSlowReplies) {
  // The 999 ms show that Now drops the fraction while NowMS keeps it.
  SetDevice(kMonday, 999);
  // An offset of 0 is accepted from any state, since no other is closer to the device's clock.
  Reset();
  // Each call starts from the offset that the previous one left, so the order of the expectations
  // below matters.
  const auto offsetAfter = [](int candidate) {
    Time::SetNow(kMonday + candidate);
    return Time::Now() - kMonday;
  };
  EXPECT_EQ(offsetAfter(kHour), kHour);
  EXPECT_TRUE(Time::Valid());
  EXPECT_EQ(Time::NowMS(), (kMonday + kHour) * 1000LL + 999);
  EXPECT_EQ(offsetAfter(3), 3);
  EXPECT_EQ(offsetAfter(7), 3);
  EXPECT_EQ(offsetAfter(9), 9);
  EXPECT_EQ(offsetAfter(8), 8);
  EXPECT_EQ(offsetAfter(3), 3);
  // Accepted although it is only 5 away from 3, because its distance from 0 is 2 instead of 3.
  EXPECT_EQ(offsetAfter(-2), -2);
  // The offset is now -2, so 12 seconds before midnight is 10 seconds ago, and midnight itself is
  // still to come and gives 0.
  EXPECT_EQ(Time::Since(kMonday - 12), 10);
  EXPECT_EQ(Time::Since(kMonday), 0);
}

TEST_F(TimeTest, ComputesThePlayersDay) {
  HubLink::Install(&hub);
  // Times are relative to `kMonday`. At UTC-5 and 02:00 UTC it is 21:00 on the day before, so the
  // player's day runs from -19 to 5 hours and the UTC date is one ahead. At UTC+14 and 10:00 UTC
  // the player's day starts that very second, so both midnights equal now.
  const struct {
    int timezone = 0, now, previous, next, difference = 0;
  } cases[] = {
      {.now = 5, .previous = 0, .next = kDay},
      {.now = 0, .previous = 0, .next = 0},
      {.timezone = kHour, .now = 23 * kHour + 1800, .previous = 23 * kHour, .next = 47 * kHour, .difference = -1},
      {.timezone = -5 * kHour, .now = 2 * kHour, .previous = -19 * kHour, .next = 5 * kHour, .difference = 1},
      {.timezone = 14 * kHour, .now = 9 * kHour, .previous = -14 * kHour, .next = 10 * kHour},
      {.timezone = 14 * kHour, .now = 10 * kHour, .previous = 10 * kHour, .next = 10 * kHour, .difference = -1},
  };
  for (const auto& [timezone, now, previous, next, difference] : cases) {
    SCOPED_TRACE(testing::Message() << timezone << " at " << now);
    hub.timezone = timezone;
    SetDevice(kMonday + now);
    Reset();
    EXPECT_EQ(Time::PreviousMidnightLocalTimeZone(), kMonday + previous);
    EXPECT_EQ(Time::NextMidnightLocalTimeZone(), kMonday + next);
    EXPECT_EQ(Time::DayDifference(), difference);
    EXPECT_EQ(Time::Midnight(), kMonday);
    EXPECT_EQ(Time::GetMidnightTZ(), kMonday - timezone);
    EXPECT_EQ(Time::NowLocal(), kMonday + now + timezone);
  }
  SetDevice(kMonday - kHour);  // a device clock that is an hour slow still gives the right day
  Time::SetNow(kMonday + 60);
  EXPECT_EQ(Time::Midnight(), kMonday);
}

TEST_F(TimeTest, ConvertsPosixTimes) {
  using engine::DateTime;
  EXPECT_EQ(Time::ToPosixTime(DateTime(milliseconds(999))), 0);
  // The conversion truncates towards zero, so half a second before 1970 gives 0 and not -1.
  EXPECT_EQ(Time::ToPosixTime(DateTime(milliseconds(-500))), 0);
  EXPECT_EQ(Time::ToPosixTimeMS(DateTime(milliseconds(-500))), -500);
  // 36500 days are 3153600000 seconds, too many for an int, so the result is clamped.
  EXPECT_EQ(Time::ToPosixTime(DateTime(std::chrono::hours(24 * 365 * 100))), std::numeric_limits<int>::max());
  EXPECT_EQ(Time::ToPosixTime(Time::FromPosixTime(-123456789)), -123456789);
  EXPECT_EQ(Time::Since(engine::LocalNow() - std::chrono::seconds(90)), 90);
}

TEST_F(TimeTest, BattlesHaveTheirOwnClock) {
  SetDevice(kMonday, 250);
  Time::SetNow(kMonday + kHour);
  Time::AdjustCombatTimeOffset(250, /*forceExplicit=*/true);
  Time::AdjustCombatTimeOffset(250, /*forceExplicit=*/false);
  // 250 ms from the device plus 250 and 250 of adjustment; the backend's extra hour must not
  // appear.
  EXPECT_EQ(Time::NowCombatMS(), kMonday * 1000LL + 750);
  // Also clears the adjustment for whatever test runs next.
  Time::AdjustCombatTimeOffset(0, /*forceExplicit=*/true);
  EXPECT_EQ(Time::CombatTimeAdjustment(), 0);
}

}  // namespace
}  // namespace Hux
