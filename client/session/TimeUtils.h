#pragma once

#include <atomic>
#include <cstdint>
#include <string>

// Durations as the player reads them, and the pause of the game's clock. Main thread; any may ask for the pause.
struct TimeUtils {
  static constexpr int LogicFramesPerSecond = 30;  // of battles

  // The two largest parts: "2d 5h", "59s".
  static std::string GameFormatSeconds(std::int64_t seconds);
  static std::string GameFormatMS(std::int64_t ms);
  static std::string ShortFormatDuration(std::int64_t seconds);
  // All parts.
  static std::string CombatFormatSeconds(std::int64_t seconds) { return CombatFormatMS(seconds * 1000); }
  static std::string CombatFormatMS(std::int64_t ms);
  // "01:05". It shows a second for its whole length, so that 00:01 is not gone at once.
  static std::string ClockNotationCounterForDuration(std::int64_t durationMS);
  // `ignoreInsignificant`: two parts at most. `floatingPointSeconds` shows all of the duration in seconds.
  static std::string ClockNotationForDuration(std::int64_t durationMS, bool offsetForCountdown, bool usingLetters,
                                              bool ignoreInsignificant, bool floatingPointSeconds);
  static std::string TimestampCompact(bool dense);  // now, for the names of files

  // The player's next midnight after a moment, and so many seconds more.
  static std::int64_t GetNextRefreshTimeUTC(std::int64_t lastTimeCollected, std::int64_t localOffset);

  // Each pause needs an end of its own.
  static void Pause(bool pause);
  static bool IsPaused() { return m_sPauseCount > 0; }

 private:
  static std::atomic<int> m_sPauseCount;
};

struct EpochMath {
  // `lower` goes first where the limits contradict each other.
  template <class Number>
  static Number ClampIt(Number value, Number lower, Number upper) {
    return value < lower ? lower : value > upper ? upper : value;
  }
};
