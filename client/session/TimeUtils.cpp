/*
 * Turns durations into text, builds timestamps, finds the player's next daily refresh and counts
 * pauses. The duration functions end in ClockNotationForDuration, apart from times under a minute
 * in ShortFormatDuration. It splits the milliseconds into a Span and prints that either with
 * localized unit letters or as a clock. The pause count is the only state kept here.
 */
#include "client/session/TimeUtils.h"

#include <fmt/format.h>

#include <algorithm>
#include <chrono>
#include <cmath>

#include "client/core/runtime/HubLink.h"
#include "client/core/runtime/Time.h"
#include "client/core/text/Culture.h"
#include "client/core/text/Localizer.h"
#include "engine/core/Log.h"

// Atomic because IsPaused may be read on other threads. Pause changes and checks it in several
// steps, so it still belongs on the main thread.
std::atomic<int> TimeUtils::m_sPauseCount = 0;

namespace {

using Hux::Localizer;

// Days are unlimited, while the other parts wrap: 90'000'000 ms is 1 day, 1 hour, 0 minutes and 0
// seconds. Division rounds toward zero, so a negative duration gives parts that are negative or
// zero.
struct Span {
  std::int64_t days, hours, minutes, seconds;

  explicit Span(std::int64_t ms)
      : days(ms / 86'400'000), hours(ms / 3'600'000 % 24), minutes(ms / 60'000 % 60), seconds(ms / 1000 % 60) {}
};

// Takes the seconds as text, because they may be a fraction. An empty text means that there are no
// seconds to show.
std::string FormatWithLetters(const Span& span, const std::string& seconds, bool ignoreInsignificant) {
  std::string text;
  int units = 0;  // units shown so far; stays 0 if their number is unlimited
  // Skips units below 1 without counting them. With the limit, 1 day and 9 seconds therefore
  // becomes "1d 9s", and 1 day, 1 hour and 1 minute stops at "1d 1h".
  const auto add = [&](const char* id, std::int64_t number) {
    if (number < 1 || units >= 2) return;
    text += Localizer::Substitute(id, "number", number) + " ";
    units = ignoreInsignificant ? units + 1 : 0;
  };
  add("ID_TIME_DAYS", span.days);
  add("ID_TIME_HOURS", span.hours);
  add("ID_TIME_MINS", span.minutes);
  if (!seconds.empty() && units < 2) text += Localizer::Substitute("ID_TIME_SECS", "number", seconds);
  // Without this, a duration of zero would give an empty text. Negative durations don't get here,
  // because their sum isn't 0.
  if (seconds.empty() && span.days + span.hours + span.minutes + span.seconds == 0) {
    text += Localizer::Substitute("ID_TIME_SECS", "number", 0);
  }
  while (text.ends_with(' ')) text.pop_back();
  return text;
}

}  // namespace

std::string TimeUtils::GameFormatSeconds(std::int64_t seconds) { return ShortFormatDuration(seconds); }

// Drops the fraction of a second: 1999 ms is shown as 1 second.
std::string TimeUtils::GameFormatMS(std::int64_t ms) { return GameFormatSeconds(ms / 1000); }

std::string TimeUtils::ShortFormatDuration(std::int64_t seconds) {
  // Handles short times directly, which also gives negative ones a text: -5 becomes "-5s", where
  // the path below would return nothing.
  if (seconds < 60) return Localizer::Substitute("ID_TIME_SECS", "number", seconds);
  return ClockNotationForDuration(seconds * 1000, /*offsetForCountdown=*/false, /*usingLetters=*/true,
                                  /*ignoreInsignificant=*/true, /*floatingPointSeconds=*/false);
}

std::string TimeUtils::CombatFormatMS(std::int64_t ms) {
  return ClockNotationForDuration(ms, /*offsetForCountdown=*/false, /*usingLetters=*/true,
                                  /*ignoreInsignificant=*/false, /*floatingPointSeconds=*/false);
}

std::string TimeUtils::ClockNotationCounterForDuration(std::int64_t durationMS) {
  return ClockNotationForDuration(durationMS, /*offsetForCountdown=*/true, /*usingLetters=*/false,
                                  /*ignoreInsignificant=*/false, /*floatingPointSeconds=*/false);
}

std::string TimeUtils::ClockNotationForDuration(std::int64_t durationMS, bool offsetForCountdown, bool usingLetters,
                                                bool ignoreInsignificant, bool floatingPointSeconds) {
  constexpr int kCountdownOffsetMS = 400;
  // Moves the change of the display by 0.4 seconds: 59'600 ms becomes 60'000 and shows "01:00",
  // and 599 ms becomes 999 and still shows "00:00".
  if (offsetForCountdown) durationMS += kCountdownOffsetMS;
  // A clock can't show negative parts, so an expired countdown stays at "00:00". Texts with
  // letters keep the sign, and their negative units are left out later.
  if (!usingLetters) durationMS = std::max<std::int64_t>(durationMS, 0);
  const Span span(durationMS);
  if (usingLetters) {
    std::string seconds;
    // Formats the whole duration as seconds, with at most two decimals: 1500 gives "1.5" and 2000
    // gives "2".
    if (floatingPointSeconds && durationMS > 0) {
      seconds = Hux::Localizer::GetCultureInfo().FormatNumber(static_cast<double>(durationMS) / 1000, "0.##");
    } else if (!floatingPointSeconds && span.seconds > 0) {
      seconds = std::to_string(span.seconds);
    }
    return FormatWithLetters(span, seconds, ignoreInsignificant);
  }
  const std::string clock = fmt::format("{:02}:{:02}", span.minutes, span.seconds);
  // Once there are days, the hours are shown even if they are 0, so the fields keep their meaning.
  if (span.days >= 1) return fmt::format("{:02}:{:02}:{}", span.days, span.hours, clock);
  return span.hours >= 1 ? fmt::format("{:02}:{}", span.hours, clock) : clock;
}

std::string TimeUtils::TimestampCompact(bool dense) {
  const auto now = engine::ToLocal(engine::DateTime(std::chrono::milliseconds(Hux::Time::NowMS())));
  // Local midnight. The difference to `now` is the time of day, which Span can split like any
  // duration.
  const auto day = std::chrono::floor<std::chrono::days>(now);
  const std::chrono::year_month_day date(day);
  const std::int64_t ms = std::chrono::duration_cast<std::chrono::milliseconds>(now - day).count();
  const Span time(ms);
  const std::int64_t hour = time.hours % 12 == 0 ? 12 : time.hours % 12;
  return fmt::format(
      fmt::runtime(dense ? "{:04}{:02}{:02}{:02}{:02}{:02}{:03}" : "{:04}{:02}{:02}_{:02}{:02}{:02}.{:03}"),
      static_cast<int>(date.year()), static_cast<unsigned>(date.month()), static_cast<unsigned>(date.day()), hour,
      time.minutes, time.seconds, ms % 1000);
}

// Goes back to the player's last midnight and adds a day. With a timezone of 3600 and a time of
// 864'005, (864'005 + 3600) % 86'400 is 3605, so the result is 946'800, an hour before midnight
// UTC. A time exactly at midnight gives the following midnight. Without a hub, the timezone counts
// as 0.
std::int64_t TimeUtils::GetNextRefreshTimeUTC(std::int64_t lastTimeCollected, std::int64_t localOffset) {
  const Hux::HubLink* hub = Hux::HubLink::Instance();
  const int timezone = hub ? hub->LocalUserTimezone() : 0;
  return lastTimeCollected + localOffset + Hux::Time::kSecondsPerDay -
         (lastTimeCollected + timezone) % Hux::Time::kSecondsPerDay;
}

void TimeUtils::Pause(bool pause) {
  constexpr int kMaxPlausibleCount = 50;
  m_sPauseCount += pause ? 1 : -1;
  // Only reports the high count. The pause still applies and needs its Pause(false).
  if (pause && m_sPauseCount > kMaxPlausibleCount) engine::log::Error("TimeUtils pause count gone too high");
  if (m_sPauseCount >= 0) return;
  // Starts again from 0, so that a surplus Pause(false) doesn't cancel the next Pause(true).
  m_sPauseCount = 0;
  engine::log::Error("TimeUtils pause count gone negative");
}
