/*
 * Works out the phase of the world's day from the current time alone, so nothing is advanced or
 * stored between calls.
 */
#include "client/modes/clock/VerdanceClock.h"

#include <cmath>

#include "client/core/runtime/Time.h"
#include "engine/scene/SceneObject.h"

REGISTER_CLASS(VerdanceClock, engine::Component);

static engine::Ref<VerdanceClock> verdanceClock;

VerdanceClock* VerdanceClock::Instance() { return verdanceClock.Get(); }

void VerdanceClock::OnCreate() {
  verdanceClock = this;
  Owner().KeepAcrossScenes();
}

DayPhase VerdanceClock::DayPhaseUTC() const {
  constexpr int kSecondsPerDay = 24 * 60 * 60;
  const float day =
      static_cast<float>(kSecondsPerDay) / static_cast<float>(verdanceDaysPerDay);  // of the world, in seconds
  // The remainder is taken in whole milliseconds before the conversion, because a float is too
  // coarse for a full timestamp.
  const float seconds = static_cast<float>(Hux::Time::NowMS() % (kSecondsPerDay * 1000)) / 1000;
  const float passed = std::fmod(seconds, day) / day;
  // Tests run from the latest phase to the earliest. With the defaults a day lasts 86400 / 1440 =
  // 60 seconds: dawn begins at 13, day at 18, dusk at 46 and night at 51, and the time before dawn
  // is night too.
  if (passed >= nightStartUTC) return DayPhase::Night;
  if (passed >= nightStartUTC - duskDuration / day) return DayPhase::Dusk;
  if (passed >= dayStartUTC) return DayPhase::Day;
  return passed >= dayStartUTC - dawnDuration / day ? DayPhase::Dawn : DayPhase::Night;
}
