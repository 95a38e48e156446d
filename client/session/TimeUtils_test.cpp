/*
 * Checks duration texts, the daily refresh, nested pauses and the clock that stands still within a
 * frame. Localizer texts, pause count and time are shared by the whole process, so each test that
 * changes them puts them back at its end.
 */
#include "client/session/TimeUtils.h"

#include <gtest/gtest.h>

#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/session/ClientClock.h"
#include "engine/core/Bytes.h"
#include "engine/core/Time.h"

namespace {

constexpr std::int64_t kDay = 86400;

TEST(TimeUtils, FormatsDurations) {
  // The unit letters come from these texts, not from the formatting code.
  Hux::Localizer::LoadCSV(engine::AsBytes(
      "ID_TIME_SECS,{number}s\nID_TIME_MINS,{number}m\nID_TIME_HOURS,{number}h\nID_TIME_DAYS,{number}d\n"));
  // The last two pairs show the limit of two units: minutes and seconds are cut after "1d 1h", but
  // zero hours and minutes don't use up a place, so "9s" still fits.
  const std::pair<std::int64_t, const char*> inShort[] = {
      {0, "0s"}, {-5, "-5s"}, {59, "59s"}, {60, "1m"}, {3723, "1h 2m"}, {kDay + 3661, "1d 1h"}, {kDay + 9, "1d 9s"}};
  for (const auto& [seconds, text] : inShort) EXPECT_EQ(TimeUtils::ShortFormatDuration(seconds), text);
  EXPECT_EQ(TimeUtils::CombatFormatSeconds(kDay + 3661), "1d 1h 1m 1s");
  EXPECT_EQ(TimeUtils::CombatFormatMS(0), "0s");
  // Units below 1 are skipped, and "0s" is kept for a duration of exactly zero.
  EXPECT_EQ(TimeUtils::CombatFormatMS(-5000), "");
  EXPECT_EQ(TimeUtils::ClockNotationForDuration(1500, /*offsetForCountdown=*/false, /*usingLetters=*/true,
                                                /*ignoreInsignificant=*/false, /*floatingPointSeconds=*/true),
            "1.5s");
  EXPECT_EQ(TimeUtils::ClockNotationForDuration(2000, /*offsetForCountdown=*/false, /*usingLetters=*/true,
                                                /*ignoreInsignificant=*/false, /*floatingPointSeconds=*/true),
            "2s");

  // 59'600 reaches a full minute through the added 400 ms. -65'000 stays negative despite them and
  // is raised to 0.
  const std::pair<std::int64_t, const char*> counters[] = {
      {-65'000, "00:00"}, {0, "00:00"}, {59'600, "01:00"}, {3'600'000, "01:00:00"}, {90'000'000, "01:01:00:00"}};
  for (const auto& [ms, text] : counters) EXPECT_EQ(TimeUtils::ClockNotationCounterForDuration(ms), text);
  Hux::Localizer::Clear();
}

TEST(TimeUtils, NextRefreshIsAlwaysLater) {
  EXPECT_EQ(TimeUtils::GetNextRefreshTimeUTC(kDay * 10 + 5, 0), kDay * 11);
  // A time exactly at midnight must lead to the next day, not to itself. The offset of 60 seconds
  // is added on top.
  EXPECT_EQ(TimeUtils::GetNextRefreshTimeUTC(kDay * 10, 60), kDay * 11 + 60);
}

TEST(TimeUtils, PausesAddUp) {
  TimeUtils::Pause(true);
  TimeUtils::Pause(true);
  TimeUtils::Pause(false);
  EXPECT_TRUE(TimeUtils::IsPaused());
  // The second release brings the count back to 0.
  TimeUtils::Pause(false);
  EXPECT_FALSE(TimeUtils::IsPaused());
}

TEST(ClientClock, StandsStillWithinAFrame) {
  const engine::time::FixedStep step{1};
  const ClientClock clock;
  engine::time::BeginFrame();
  const std::int64_t now = clock.GetTime();
  // Moves the time ahead by 100 seconds in the middle of a frame, which the clock must not show
  // until the next frame begins.
  Hux::Time::SetNow(Hux::Time::Now() + 100);
  EXPECT_EQ(clock.GetTime(), now);
  engine::time::BeginFrame();
  // The clock counts milliseconds. The limit is 10 seconds below the full shift, so the check
  // doesn't depend on exact timing.
  EXPECT_GE(clock.GetTime(), now + 90'000);
  Hux::Time::SetNow(Hux::Time::Now() - 100);
}

}  // namespace
