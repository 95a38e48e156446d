/*
 * Maps the real time of day to a short world day and derives its phase from that. Each update
 * computes everything anew from the clock and debugOffset, so no error accumulates, and the warps
 * merely change the offset. The getters return what the last update stored, while a change of the
 * offset or the flags shows after the next one.
 */
#include "client/world/render/VerdanceClock.h"

#include <cmath>
#include <utility>

#include "client/world/render/DeveloperSettings.h"
#include "engine/core/Enum.h"
#include "engine/core/Format.h"
#include "engine/core/NotifyAll.h"
#include "engine/scene/SceneObject.h"

REGISTER_CLASS(VerdanceClock, engine::Component);

static engine::Ref<VerdanceClock> verdanceClock;

VerdanceClock* VerdanceClock::Instance() { return verdanceClock.Get(); }

void VerdanceClock::OnCreate() {
  verdanceClock = this;
  Owner().KeepAcrossScenes();
  CheckSettings();
}

void VerdanceClock::CheckSettings() const {
  if (SecondsPerVerdanceDay() < dawnDuration + duskDuration) {
    engine::log::Error("Transitions take longer than the total day/night cycle");
  }
  if (DawnStartUTC() < 0) {
    engine::log::Error(
        "Dawn start, based on given duration and start of day is happening in negative time. Reduce the dawnDuration "
        "and/or push out the dayStart amount");
  }
}

void VerdanceClock::OnUpdate() {
  const double day = SecondsPerVerdanceDay();
  const double secondsToday =
      static_cast<double>(Hux::Time::NowMS() % (Hux::Time::kSecondsPerDay * 1000)) / 1000 + debugOffset;
  verdanceDayPercent_ = static_cast<float>(std::fmod(std::fmod(secondsToday, Hux::Time::kSecondsPerDay), day) / day);
  // FindPhase() reads verdanceDayPercent_, so that must be set first. The old phase is kept to
  // notice the start of a night. It is Dawn initially, so a clock whose first update falls in the
  // night notifies at once.
  const DayPhase before = std::exchange(dayPhaseUTC_, FindPhase());
  // With the default settings, dawn lasts from second 13 to 18 of 60, so second 14 gives 0.2. A
  // transition without duration can't divide by zero, because its phase never occurs.
  const auto passedSince = [&](float start, float end) { return (verdanceDayPercent_ - start) / (end - start); };
  dawnLerpUTC_ = dayPhaseUTC_ == DayPhase::Dawn ? passedSince(DawnStartUTC(), dayStartUTC) : 0;
  duskLerpUTC_ = dayPhaseUTC_ == DayPhase::Dusk ? passedSince(DuskStartUTC(), nightStartUTC) : 0;
  if (dayPhaseUTC_ == DayPhase::Night && before != DayPhase::Night) {
    engine::NotifyAll("VerdanceClock.NightHasStarted", NightHasStarted);
  }
}

// Forced phases come before the time, and forced day wins over forced night. Each phase includes
// its start but not its end: exactly at dayStartUTC it is Day. Night wraps around the end of the
// day, hence the two conditions.
DayPhase VerdanceClock::FindPhase() const {
  using Override = DeveloperSettings::DayPhaseOverride;
  const Override phaseOverride = DeveloperSettings::Instance().dayPhaseOverride;
  if (IsAlwaysSunny || phaseOverride == Override::AlwaysDay) return DayPhase::Day;
  if (IsAlwaysNight || phaseOverride == Override::AlwaysNight) return DayPhase::Night;
  if (verdanceDayPercent_ < DawnStartUTC() || verdanceDayPercent_ >= nightStartUTC) return DayPhase::Night;
  if (verdanceDayPercent_ < dayStartUTC) return DayPhase::Dawn;
  return verdanceDayPercent_ < DuskStartUTC() ? DayPhase::Day : DayPhase::Dusk;
}

float VerdanceClock::Darkness() const {
  switch (dayPhaseUTC_) {
    case DayPhase::Dawn: return 1 - dawnLerpUTC_;
    case DayPhase::Day: return 0;
    case DayPhase::Dusk: return duskLerpUTC_;
    default: return 1;
  }
}

float VerdanceClock::GetTimeLeftInCurrentPhase() const {
  if (dayPhaseUTC_ == DayPhase::Dawn || dayPhaseUTC_ == DayPhase::Dusk) return 0;
  float dayFractionLeft = (dayPhaseUTC_ == DayPhase::Day ? DuskStartUTC() : DawnStartUTC()) - verdanceDayPercent_;
  // The next dawn belongs to the next day. At second 55 of 60, 0.217 - 0.917 + 1 = 0.3 of a day is
  // left, or 18 seconds.
  if (dayPhaseUTC_ == DayPhase::Night && verdanceDayPercent_ > nightStartUTC) dayFractionLeft += 1;
  return dayFractionLeft * SecondsPerVerdanceDay();
}

// The phase stays the same until the next update, so a second call before that would add the time
// again.
void VerdanceClock::WarpToNextPhase() { debugOffset += GetTimeLeftInCurrentPhase(); }

// The flags must be cleared first, or FindPhase() would return the forced phase. dayPhaseUTC_
// can't be used here, as it may still hold that phase. A start that has already passed is reached
// in the next day: from 0.9 to 0.767 the clock advances by 0.867 of a day.
void VerdanceClock::WarpTo(DayPhase phase, float start) {
  IsAlwaysSunny = IsAlwaysNight = false;
  if (FindPhase() == phase) return;
  const float dayFraction = start - verdanceDayPercent_;
  debugOffset += (dayFraction < 0 ? dayFraction + 1 : dayFraction) * SecondsPerVerdanceDay();
}

std::string VerdanceClock::GetClockString() const {
  const int seconds = static_cast<int>(VerdanceHours() * 3600);
  const std::string lerp = dayPhaseUTC_ == DayPhase::Dawn   ? engine::Format("{0}", dawnLerpUTC_)
                           : dayPhaseUTC_ == DayPhase::Dusk ? engine::Format("{0}", duskLerpUTC_)
                                                            : "";
  return engine::Format("{0:00}:{1:00}:{2:00} dayPhase={3}, {4}", seconds / 3600, seconds / 60 % 60, seconds % 60,
                        engine::EnumName(dayPhaseUTC_), lerp);
}
