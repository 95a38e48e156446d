#pragma once

#include "engine/scene/Component.h"

enum class DayPhase { Dawn, Day, Dusk, Night };

// The day and night of the game's world. They pass quickly, and at the same time for every player.
class VerdanceClock : public engine::Component {
 public:
  static VerdanceClock* Instance();  // null without one

  int verdanceDaysPerDay = 1440;
  // Seconds.
  float dawnDuration = 5;
  float duskDuration = 5;
  // When dawn and dusk are over, as shares of the world's day.
  float dayStartUTC = 0.3f;
  float nightStartUTC = 0.85f;

  DayPhase DayPhaseUTC() const;

  static void describe(auto& type) {
    type.field("verdanceDaysPerDay", &VerdanceClock::verdanceDaysPerDay);
    type.field("dawnDuration", &VerdanceClock::dawnDuration);
    type.field("duskDuration", &VerdanceClock::duskDuration);
    type.field("dayStartUTC", &VerdanceClock::dayStartUTC);
    type.field("nightStartUTC", &VerdanceClock::nightStartUTC);
  }

 protected:
  void OnCreate() override;
};
