#pragma once

#include <cstdint>

#include "engine/core/DateTime.h"

namespace Hux {

// The game's one clock. It follows the backend's, by an offset that it learns from the backend's replies. Moments are
// whole seconds since 1970 in UTC, or milliseconds where a name says MS. The main thread sets it and asks for what
// depends on the player's zone; any thread may read the rest.
class Time {
 public:
  static int Now();
  static std::int64_t NowMS();
  // A reply says that the backend's clock shows `value`. While that differs by up to 5 seconds from what this clock
  // shows, it counts only when it is nearer to this device's clock: replies are slow now and then.
  static void SetNow(int value);
  static bool Valid();  // whether the backend has ever told its time

  // ---- Days. The player's time zone is the logged-in user's; without one it is UTC.
  static int Midnight();                       // when the present UTC day began
  static int GetMidnightTZ();                  // midnight in the player's zone on the date that UTC has
  static int PreviousMidnightLocalTimeZone();  // when the player's present day began
  static int NextMidnightLocalTimeZone();      // when the next one begins; now, when that is at this very second
  static int NowLocal();                       // what the player's clock shows, read as if it were UTC
  static int ShiftToTimeZone(int utcTime);     // when the player's clock shows what `utcTime` is in UTC
  static int DayDifference();                  // the UTC date minus the player's: -1, 0 or 1

  // ---- The calendar
  static int ToPosixTime(engine::DateTime time);
  static std::int64_t ToPosixTimeMS(engine::DateTime time);
  static engine::DateTime FromPosixTime(int time);

  static int Since(int t);                // the seconds that have passed, never below 0
  static int Since(engine::DateTime dt);  // likewise, from a local date and time of this device

  // ---- The frame's clock
  static float deltaTime();
  static float timeScale();
  static void SetTimeScale(float scale);
  static float realtimeSinceStartup();

  // ---- The clock of battles: this device's, with an adjustment of its own
  static std::int64_t NowCombatMS();
  static std::int64_t CombatTimeAdjustment();
  static void AdjustCombatTimeOffset(std::int64_t adjustment, bool forceExplicit);  // in its place, or else on top
};

}  // namespace Hux
