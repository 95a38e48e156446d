/*
 * Derives the game's times from the device's clock plus two independent offsets. SetNow learns the
 * backend offset, which Now and NowMS add; the day functions start from Now and apply the player's
 * time zone. Battle time adds its own adjustment instead and ignores the backend offset, so a
 * reply can't make it jump. Sums are formed in 64 bits and then clamped to int by ToSeconds.
 */
#include "client/core/runtime/Time.h"

#include <algorithm>
#include <atomic>
#include <cstdlib>

#include "client/core/runtime/HubLink.h"
#include "engine/core/Saturate.h"
#include "engine/core/Time.h"

namespace Hux {
namespace {

using std::chrono::duration_cast;
using std::chrono::milliseconds;
using std::chrono::seconds;

constexpr int kMaxOffsetDivergence = 5;  // in seconds

std::atomic<int> _offset = 0;  // the backend's clock minus this device's, in seconds
std::atomic<bool> isValid = false;
std::atomic<std::int64_t> combatTimeAdjustment = 0;

// The detour through double loses nothing that matters, because a double holds each int value
// exactly.
int ToSeconds(std::int64_t value) { return engine::Saturate<int>(static_cast<double>(value)); }

std::int64_t Timezone() {  // returns the player's time zone, in seconds east of UTC
  const HubLink* hub = HubLink::Instance();
  return hub ? hub->LocalUserTimezone() : 0;
}

// Rounds down for times before 1970 too. C++ remainders keep the sign of the dividend: for -1 the
// remainder is -1, and -1 + 1 - 86400 gives -86400, not 0.
std::int64_t StartOfDay(std::int64_t time) {
  const std::int64_t secondsIntoDay = time % Time::kSecondsPerDay;
  return time - secondsIntoDay - (secondsIntoDay < 0 ? Time::kSecondsPerDay : 0);
}

}  // namespace

int Time::Now() { return ToSeconds(std::int64_t{ToPosixTime(engine::UtcNow())} + _offset); }
// Widened before multiplying, because an offset of more than about 24 days in milliseconds
// overflows an int.
std::int64_t Time::NowMS() { return ToPosixTimeMS(engine::UtcNow()) + std::int64_t{_offset} * 1000; }
bool Time::Valid() { return isValid; }

void Time::SetNow(int value) {
  const int candidate = ToSeconds(std::int64_t{value} - ToPosixTime(engine::UtcNow()));
  const std::int64_t divergence = std::int64_t{candidate} - _offset;
  const bool isCloser = std::abs(std::int64_t{candidate}) < std::abs(std::int64_t{_offset});
  // With an offset of 3, a candidate of 7 is ignored: it is 4 away and further from 0. A candidate
  // of 9 is 6 away and accepted, and 8 is then accepted because it is closer to 0.
  if (!isValid || isCloser || std::abs(divergence) > kMaxOffsetDivergence) _offset = candidate;
  isValid = true;
}

int Time::Midnight() { return ToSeconds(StartOfDay(Now())); }
int Time::GetMidnightTZ() { return ShiftToTimeZone(Midnight()); }

int Time::PreviousMidnightLocalTimeZone() {
  const std::int64_t zone = Timezone();
  // Rounds in local time, then shifts back. For UTC+1 at 84600 (23:30), 88200 rounds down to
  // 86400, and minus 3600 gives 82800, which is 23:00 UTC.
  return ToSeconds(StartOfDay(Now() + zone) - zone);
}

int Time::NextMidnightLocalTimeZone() {
  const std::int64_t zone = Timezone();
  // Adding a day less one second turns rounding down into rounding up, so an exact midnight stays
  // as it is.
  return ToSeconds(StartOfDay(Now() + zone + kSecondsPerDay - 1) - zone);
}

int Time::NowLocal() { return ToSeconds(Now() + Timezone()); }
int Time::ShiftToTimeZone(int utcTime) { return ToSeconds(utcTime - Timezone()); }

int Time::DayDifference() {
  // Read once, so that both dates belong to the same moment.
  const int now = Now();
  return static_cast<int>((StartOfDay(now) - StartOfDay(now + Timezone())) / kSecondsPerDay);
}

int Time::ToPosixTime(engine::DateTime time) {
  return ToSeconds(duration_cast<seconds>(time.time_since_epoch()).count());
}
std::int64_t Time::ToPosixTimeMS(engine::DateTime time) {
  return duration_cast<milliseconds>(time.time_since_epoch()).count();
}
engine::DateTime Time::FromPosixTime(int time) { return engine::DateTime(seconds(time)); }

int Time::Since(int t) { return ToSeconds(std::max<std::int64_t>(std::int64_t{Now()} - t, 0)); }
int Time::Since(engine::DateTime dt) {
  // Compares with the device's local clock, so the backend offset plays no part here.
  return ToSeconds(std::max<std::int64_t>(duration_cast<seconds>(engine::LocalNow() - dt).count(), 0));
}

float Time::deltaTime() { return engine::time::FrameTime(); }
float Time::timeScale() { return engine::time::Scale(); }
void Time::SetTimeScale(float scale) { engine::time::SetScale(scale); }
float Time::realtimeSinceStartup() { return engine::time::Real(); }

std::int64_t Time::NowCombatMS() { return ToPosixTimeMS(engine::UtcNow()) + combatTimeAdjustment; }
std::int64_t Time::CombatTimeAdjustment() { return combatTimeAdjustment; }
void Time::AdjustCombatTimeOffset(std::int64_t adjustment, bool forceExplicit) {
  combatTimeAdjustment = forceExplicit ? adjustment : combatTimeAdjustment + adjustment;
}

}  // namespace Hux
