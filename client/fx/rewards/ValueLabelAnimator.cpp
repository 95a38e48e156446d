/*
 * Counts a number in a label over time. The static Animate calls find or add the animator on the
 * label's object, so a new count replaces a running one, and set its start state. OnUpdate then
 * waits out the delay, advances the time and computes the value. Redraw turns that into text, with
 * the custom formatter if there is one, and calls the tick callback.
 */
#include "client/fx/rewards/ValueLabelAnimator.h"

#include <cmath>
#include <utility>

#include "client/core/text/Culture.h"
#include "client/core/text/Localizer.h"
#include "client/session/TimeUtils.h"
#include "client/ui/kit/StyleGuide.h"
#include "engine/core/Format.h"
#include "engine/core/Saturate.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/text/Label.h"

REGISTER_CLASS(ValueLabelAnimator, engine::Component);

using Hux::Localizer;

void ValueLabelAnimator::Animate(toolkit::Label& label, float from, float to, float duration, float tickDelay,
                                 float delay, Hux::Action<> onTick) {
  label.Owner().GetOrAdd<ValueLabelAnimator>().Animate(from, to, duration, tickDelay, Format::Decimal, delay,
                                                       std::move(onTick));
}

void ValueLabelAnimator::Animate(toolkit::Label& label, std::int32_t from, std::int32_t to, float duration,
                                 float tickDelay, float delay, Hux::Action<> onTick) {
  label.Owner().GetOrAdd<ValueLabelAnimator>().Animate(from, to, duration, tickDelay, Format::Integer, delay,
                                                       std::move(onTick));
}

void ValueLabelAnimator::Animate(toolkit::Label& label, double from, double to, float duration, Format format) {
  label.Owner().GetOrAdd<ValueLabelAnimator>().Animate(from, to, duration, 0, format);
}

void ValueLabelAnimator::Animate(double from, double to, float duration, float tickDelay, Format format, float delay,
                                 Hux::Action<> onTick) {
  m_from = m_current = from;
  m_to = to;
  m_duration = duration;
  m_tickDelay = tickDelay;
  m_format = format;
  m_animationDelay = delay;
  m_onTick = std::move(onTick);
  // With no tick delay left, the first frame that counts draws at once. Until then the label keeps
  // its old text.
  m_elapsed = m_tickDelayLeft = 0;
}

std::int32_t ValueLabelAnimator::GetCurrentInt() const { return engine::Saturate<std::int32_t>(m_current); }

void ValueLabelAnimator::SetCurrent(double value, Format format) {
  m_from = m_to = m_current = value;
  // Equal times make IsAnimating false, which ends a running count.
  m_duration = m_elapsed = 0;
  m_format = format;
  Redraw();
}

void ValueLabelAnimator::SetFormatter(FormatValue formatter, engine::Value data) {
  m_formatter = std::move(formatter);
  m_formatData = std::move(data);
}

void ValueLabelAnimator::OnUpdate() {
  const float frameTime = engine::time::FrameTime();
  if (m_animationDelay > 0) {
    m_animationDelay -= frameTime;
    return;
  }
  // Also keeps a duration of 0 from reaching the division below.
  if (!IsAnimating()) return;
  m_elapsed += frameTime;
  m_tickDelayLeft -= frameTime;
  // Once the duration is over, the tick delay is ignored, so that the final value is not held back
  // or lost.
  if (m_tickDelayLeft > 0 && IsAnimating()) return;
  // Added rather than set, so that a late frame does not shift the later ticks. With frames of 0.1
  // s and a tick delay of 0.3 s, the first frame leaves 0 - 0.1 + 0.3 = 0.2 s, and the ticks fall
  // at 0.1, 0.4 and 0.7 s.
  m_tickDelayLeft += m_tickDelay;
  // The last frame may overshoot the duration; clamped to 1, lerp returns exactly m_to.
  m_current = std::lerp(m_from, m_to, engine::Clamp01(m_elapsed / m_duration));
  Redraw();
}

void ValueLabelAnimator::Redraw() {
  Owner().Get<toolkit::Label>()->SetText(m_formatter ? m_formatter(m_current, m_formatData) : Text());
  // Comes after SetText, so that the callback finds the new text in the label.
  if (m_onTick) m_onTick();
}

// ---- Texts

std::string ValueLabelAnimator::Text() const {
  const auto localized = [this](std::string number) {
    return Localizer::Substitute(LocFormatter, {{"number", std::move(number)}});
  };
  switch (m_format) {
    case Format::Decimal: return FormatDecimal(m_current);
    case Format::IntegerPercent: return FormatIntegerPercent(m_current);
    case Format::IntegerPercentIncrease: return FormatIntegerPercentIncrease(m_current);
    case Format::Clock: return FormatClockNotation(m_current);
    case Format::LocFormatter: return localized(FormatDecimal(m_current));
    case Format::LocFormatterInt: return localized(FormatInteger(m_current));
    case Format::IntegerAbbreviate:
      // Truncates where FormatInteger rounds: 999.9 is passed on as 999.
      return StyleGuide::FormatInt(engine::Saturate<std::int32_t>(std::trunc(m_current)), /*abbreviate=*/true);
    default: return FormatInteger(m_current);
  }
}

std::string ValueLabelAnimator::FormatDecimal(double value) {
  return Localizer::GetCultureInfo().FormatNumber(value, "0.##");
}

std::string ValueLabelAnimator::FormatInteger(double value) {
  // In the default rounding mode, nearbyint takes halves to the even neighbor: 2.5 gives 2, and
  // 3.5 gives 4.
  return StyleGuide::FormatInt(engine::Saturate<std::int32_t>(std::nearbyint(value)));
}

std::string ValueLabelAnimator::FormatIntegerPercent(double value) {
  return engine::Format("{0}%", engine::Saturate<std::int32_t>(std::nearbyint(value * 100)));
}

std::string ValueLabelAnimator::FormatClockNotation(double value) {
  return TimeUtils::CombatFormatSeconds(static_cast<std::int64_t>(value));
}
