/*
 * Shows VerdanceClock as a dial and an optional label. Each tick of NoxTimeManager sets the arcs
 * anew from the clock's settings, then turns their container by the current time. Without a clock
 * the display stays as it is.
 */
#include "client/world/render/VerdanceClockUI.h"

#include <algorithm>

#include "client/session/NoxTimeManager.h"
#include "client/world/render/VerdanceClock.h"
#include "engine/core/Format.h"

REGISTER_CLASS(VerdanceClockUI, engine::Component);

// The first update needn't wait for a tick. OnDestroy must remove the same pair of object and
// method.
void VerdanceClockUI::OnStart() {
  NoxTimeManager::Instance().OnHuxTick += {this, &VerdanceClockUI::UpdateClock};
  UpdateClock();
}

void VerdanceClockUI::OnDestroy() { NoxTimeManager::Instance().OnHuxTick -= {this, &VerdanceClockUI::UpdateClock}; }

// Rotates clockwise, by a fraction of a full turn.
static void TurnDial(engine::Component* part, float turn) {
  if (part) part->Owner().SetLocalRotation(engine::AngleAxis(turn * -360, {0, 0, 1}));
}

static void ShowArc(toolkit::Sprite* sprite, float start, float fraction) {
  if (!sprite) return;
  TurnDial(sprite, start);
  sprite->SetFillAmount(fraction);
}

void VerdanceClockUI::UpdateClock() {
  // Keeps short transitions visible: 5 seconds are less than this share once a day exceeds 250
  // seconds.
  constexpr float kMinFraction = 0.02f;
  const VerdanceClock* clock = VerdanceClock::Instance();
  if (!clock) return;
  const float day = clock->SecondsPerVerdanceDay();
  const float now = clock->VerdanceDayPercent();
  ShowArc(DawnPhase.Get(), clock->DawnStartUTC(), std::max(kMinFraction, clock->dawnDuration / day));
  ShowArc(DayPhase.Get(), clock->dayStartUTC, clock->DayDuration() / day);
  ShowArc(DuskPhase.Get(), clock->DuskStartUTC(), std::max(kMinFraction, clock->duskDuration / day));
  ShowArc(NightPhase.Get(), clock->nightStartUTC, clock->NightDuration() / day);
  // Turns against the arcs: at 0.25 the container's 90 degrees cancel the -90 of an arc that
  // starts there.
  TurnDial(PhaseContainer.Get(), -now);
  if (!TimeLabel) return;
  TimeLabel->Owner().SetActive(ShowTimeLabel);
  // Rounds down to a quarter of an hour: 0.7 of a day is about 1008 minutes, shown as 16:45.
  const int minutes = static_cast<int>(now * 24 * 60) / 15 * 15;
  if (ShowTimeLabel) TimeLabel->SetText(engine::Format("{0:00}:{1:00}", minutes / 60, minutes % 60));
}
