#pragma once

#include <atomic>
#include <cstdint>
#include <string>

// Formats durations for the player, and pauses the game. Main thread only, except for IsPaused.
struct TimeUtils {
  static constexpr int LogicFramesPerSecond = 30;  // frame rate of the battle simulation

  // Returns the two largest nonzero units: "2d 5h", "59s".
  static std::string GameFormatSeconds(std::int64_t seconds);
  static std::string GameFormatMS(std::int64_t ms);
  static std::string ShortFormatDuration(std::int64_t seconds);
  // Returns all nonzero units.
  static std::string CombatFormatSeconds(std::int64_t seconds) { return CombatFormatMS(seconds * 1000); }
  static std::string CombatFormatMS(std::int64_t ms);
  // Returns a text such as "01:05", for countdowns. Adds 0.4 seconds, so that 00:00 doesn't appear a whole second too
  // early.
  static std::string ClockNotationCounterForDuration(std::int64_t durationMS);
  // Returns a text such as "01:02:05" or, with `usingLetters`, "1h 2m 5s". The last two parameters require
  // `usingLetters`: `ignoreInsignificant` limits the text to two units, and `floatingPointSeconds` shows fractions,
  // such as "1.5s". Use `floatingPointSeconds` only for durations under a minute, because its seconds include the
  // minutes.
  static std::string ClockNotationForDuration(std::int64_t durationMS, bool offsetForCountdown, bool usingLetters,
                                              bool ignoreInsignificant, bool floatingPointSeconds);
  static std::string TimestampCompact(bool dense);  // the current time, for file names

  // Returns the player's next midnight after `lastTimeCollected`, plus `localOffset` seconds.
  static std::int64_t GetNextRefreshTimeUTC(std::int64_t lastTimeCollected, std::int64_t localOffset);

  // Stops battles and the ticks of NoxTimeManager. Each Pause(true) needs its own Pause(false).
  static void Pause(bool pause);
  static bool IsPaused() { return m_sPauseCount > 0; }

 private:
  static std::atomic<int> m_sPauseCount;
};

struct EpochMath {
  // Checks `lower` first, which matters if it is above `upper`.
  template <class Number>
  static Number ClampIt(Number value, Number lower, Number upper) {
    return value < lower ? lower : value > upper ? upper : value;
  }
};
