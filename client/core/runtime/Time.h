#pragma once

#include <cstdint>

#include "engine/core/DateTime.h"

namespace Hux {

// The game's one clock. It follows the backend's clock, by an offset learned from the backend's replies. Times are
// whole seconds since 1970 in UTC, or milliseconds where the name says MS. The player's time zone is the logged-in
// user's; UTC if nobody is logged in. Only the main thread may set the clock and call functions that depend on the
// player's time zone; any thread may call the others.
class Time {
 public:
  static constexpr int kSecondsPerHour = 3'600, kSecondsPerDay = 86'400;

  static int Now();
  static int GetNow() { return Now(); }
  static std::int64_t NowMS();
  static std::int64_t GetNowMS() { return NowMS(); }
  // Sets the clock to the backend's time, from a reply. Replies are sometimes slow, so a change of up to 5 seconds is
  // accepted only if it brings this clock closer to the device's.
  static void SetNow(int value);
  static bool Valid();  // whether the backend has ever told its time

  // ---- Days
  static int Midnight();                       // start of the current UTC day
  static int GetMidnightTZ();                  // midnight in the player's time zone on the current UTC date
  static int PreviousMidnightLocalTimeZone();  // start of the player's current day
  static int NextMidnightLocalTimeZone();      // start of the player's next day; now, if it starts this second
  static int NowLocal();                       // the player's local time, encoded as if it were UTC
  static int ShiftToTimeZone(int utcTime);     // reads `utcTime` as the player's local time and returns it in UTC
  static int DayDifference();                  // the UTC date minus the player's: -1, 0 or 1
  static int GetMidnight() { return Midnight(); }

  // ---- The calendar
  static int ToPosixTime(engine::DateTime time);
  static std::int64_t ToPosixTimeMS(engine::DateTime time);
  static engine::DateTime FromPosixTime(int time);

  static int Since(int t);                // the seconds that have passed, never below 0
  static int Since(engine::DateTime dt);  // the same for a local date and time of this device

  // ---- The frame's clock
  static float deltaTime();
  static float timeScale();
  static void SetTimeScale(float scale);
  static float realtimeSinceStartup();

  // ---- Battle time
  static std::int64_t NowCombatMS();  // the device's clock plus the adjustment
  static std::int64_t GetCombatTimeMS() { return NowCombatMS(); }
  static std::int64_t CombatTimeAdjustment();
  // Replaces the adjustment if `forceExplicit`, otherwise adds to it.
  static void AdjustCombatTimeOffset(std::int64_t adjustment, bool forceExplicit);
};

}  // namespace Hux
