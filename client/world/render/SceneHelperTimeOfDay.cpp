/*
 * Chooses the lighting values for the current time. With a clock, its darkness blends the day and
 * night settings, and an override is then mixed in by its strength. Without a clock, a single
 * record is used as it is. The override belongs to the current helper and is removed by the first
 * lookup after its fade-out has ended.
 */
#include <cmath>

#include "client/world/render/SceneHelper.h"
#include "client/world/render/VerdanceClock.h"
#include "engine/core/Time.h"
#include "engine/render/Globals.h"
#include "engine/render/QualitySettings.h"

namespace {

using Record = engine::Held<TimeOfDaySettings>;

// Blends day and night; if one of them is missing, the other is used for both.
std::optional<TimeOfDayValues> MixRecords(const Record& day, const Record& night, float darkness) {
  if (!day && !night) return {};
  // At either end the record is returned as it is, without blending.
  if (!night || (day && darkness <= 0)) return *day;
  if (!day || darkness >= 1) return *night;
  return SceneHelper::GetTodOverrideSettings(day, night, darkness);
}

}  // namespace

bool SceneHelper::IsTimeOfDayUsesUTC() { return VerdanceClock::Instance() != nullptr; }

std::optional<TimeOfDayValues> SceneHelper::GetTodOverrideSettings(const Record& start, const Record& end, float lerp) {
  if (!start || !end) return {};
  return TimeOfDayValues::Lerp(*start, *end, lerp);
}

std::optional<TimeOfDayValues> SceneHelper::GetTodSettingsEditor() const {
  const Record& record = timeOfDayOverride ? timeOfDayOverride : todEditorIsDay ? DaySettingsUTC : NightSettingsUTC;
  if (!record) return {};
  return *record;
}

std::optional<TimeOfDayValues> SceneHelper::GetTodSettingsUTC() {
  static const int timeOfDay = engine::Property("_timeOfDay").Id();
  constexpr float kSteps = 40;  // steps from day to night; each one redraws all cached objects
  // The clock must exist; UpdateShaders checks this before it calls.
  float darkness = VerdanceClock::Instance()->Darkness();
  // A darkness of 0.51 becomes round(20.4) / 40 = 0.5, so cached objects see no change until the
  // next step.
  if (engine::QualitySettings::Instance().CachesStaticObjects()) darkness = std::round(darkness * kSteps) / kSteps;
  engine::render::Globals().SetFloat(timeOfDay, darkness);
  const auto base = MixRecords(DaySettingsUTC, NightSettingsUTC, darkness);
  if (!override_) return base;
  const float strength = override_->Strength();
  // A strength of 0 alone isn't enough to end the override, because one that has just begun to
  // fade in has it too.
  if (strength <= 0 && override_->isFadingOut) CleanupTodOverride();
  if (strength <= 0) return base;
  // Settings that the override lacks come from the scene.
  const auto other = MixRecords(override_->day ? override_->day : DaySettingsUTC,
                                override_->night ? override_->night : NightSettingsUTC, darkness);
  // If the scene has no settings of its own, there is nothing to fade from, and the override
  // applies in full.
  return base && other && strength < 1 ? TimeOfDayValues::Lerp(*base, *other, strength) : other;
}

float SceneHelper::TodOverride::Strength() const {
  const float secondsLeft = fadeStart + crossFadeDuration - engine::time::Game();
  // A duration of 0 leaves no seconds, so it is never used as a divisor, and the change is
  // immediate. Half a second into a fade of one second, the fraction is 0.5 in both directions.
  const float fraction = secondsLeft > 0 ? secondsLeft / crossFadeDuration : 0;
  return isFadingOut ? fraction : 1 - fraction;
}

void SceneHelper::SetTodOverride(const engine::Ref<TimeOfDaySettings>& day, const engine::Ref<TimeOfDaySettings>& night,
                                 float crossFadeDuration) {
  SceneHelper* helper = Instance();
  if (!helper || helper->override_) return;
  helper->override_ = {day, night, engine::time::Game(), crossFadeDuration};
}

void SceneHelper::ExitTodOverride(float crossFadeDuration) {
  SceneHelper* helper = Instance();
  if (!helper || !helper->override_) return;
  helper->override_->fadeStart = engine::time::Game();
  helper->override_->crossFadeDuration = crossFadeDuration;
  helper->override_->isFadingOut = true;
}
