#pragma once

#include <string>

#include "client/core/runtime/Action.h"
#include "client/core/runtime/Time.h"
#include "engine/scene/Component.h"

enum class DayPhase { Dawn, Day, Dusk, Night };

// The day and night of the game's world. They pass quickly, and at the same time for every player.
class VerdanceClock : public engine::Component {
 public:
  static VerdanceClock* Instance();  // may be null

  Hux::Action<> NightHasStarted;
  bool IsAlwaysSunny = false, IsAlwaysNight = false;  // fix the phase, regardless of the time

  int verdanceDaysPerDay = 1440;
  float dawnDuration = 5, duskDuration = 5;  // seconds
  // Ends of dawn and dusk, as fractions of the world's day.
  float dayStartUTC = 0.3f, nightStartUTC = 0.85f;
  float debugOffset = 0;  // seconds by which the clock is ahead

  DayPhase DayPhaseUTC() const { return dayPhaseUTC_; }
  float DawnLerpUTC() const { return dawnLerpUTC_; }  // progress of dawn from 0 to 1; 0 in other phases
  float DuskLerpUTC() const { return duskLerpUTC_; }
  float Darkness() const;                                           // from 0 by day to 1 at night
  float VerdanceDayPercent() const { return verdanceDayPercent_; }  // how much of the day has passed, from 0 to 1
  float VerdanceHours() const { return verdanceDayPercent_ * 24; }

  float SecondsPerVerdanceDay() const { return Hux::Time::kSecondsPerDay / static_cast<float>(verdanceDaysPerDay); }
  float DawnStartUTC() const { return dayStartUTC - dawnDuration / SecondsPerVerdanceDay(); }
  float DuskStartUTC() const { return nightStartUTC - duskDuration / SecondsPerVerdanceDay(); }
  // Returns the seconds from dawn to night.
  float DayDuration() const { return (nightStartUTC - DawnStartUTC()) * SecondsPerVerdanceDay(); }
  // Returns the seconds from night to the next dawn.
  float NightDuration() const { return SecondsPerVerdanceDay() - DayDuration(); }

  // ---- For developers
  float GetTimeLeftInCurrentPhase() const;  // 0 during dawn and dusk
  void WarpToNextPhase();                   // does nothing during dawn and dusk
  // Moves the clock forward to the start of dawn, unless it is dawn already. Resets IsAlwaysSunny and IsAlwaysNight.
  void WarpToDawn() { WarpTo(DayPhase::Dawn, DawnStartUTC()); }
  // Moves the clock forward to the start of dusk, and otherwise works like WarpToDawn.
  void WarpToDusk() { WarpTo(DayPhase::Dusk, DuskStartUTC()); }
  std::string GetClockString() const;

  static void describe(auto& type) {
    Fields<&VerdanceClock::verdanceDaysPerDay, &VerdanceClock::dawnDuration, &VerdanceClock::duskDuration,
           &VerdanceClock::dayStartUTC, &VerdanceClock::nightStartUTC, &VerdanceClock::debugOffset>(type);
  }

 protected:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  void CheckSettings() const;
  DayPhase FindPhase() const;
  void WarpTo(DayPhase phase, float start);

  DayPhase dayPhaseUTC_ = DayPhase::Dawn;
  float dawnLerpUTC_ = 0, duskLerpUTC_ = 0;
  float verdanceDayPercent_ = 0;
};
