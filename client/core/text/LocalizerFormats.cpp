/*
 * Fills placeholders and turns numbers, times, dates and colours into text for the player.
 * Patterns, unit names and the time separator come from GetString, while number symbols, short
 * dates and letter case come from GetCultureInfo. The language and its tables should therefore be
 * loaded first; otherwise ids show up in the results. The functions build on each other: counts in
 * durations pass through Substitute and FormatLong, and the variants for fractions of a second
 * extend the result of FormatTime.
 */
#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "client/core/data/StringBuilderPool.h"
#include "client/core/runtime/Time.h"
#include "client/core/text/Culture.h"
#include "client/core/text/Localizer.h"
#include "engine/core/Find.h"
#include "engine/core/Json.h"
#include "engine/core/Saturate.h"
#include "engine/core/Text.h"

namespace Hux {
namespace {

// Maximum length of a text. Values from outside may contain placeholders that expand to more placeholders.
constexpr std::size_t kMaxTextSize = 100'000;

// Searches the original text from left to right and collects the result in `filled`. Inserted
// values are not searched again for the same key, so a value that contains its own placeholder
// cannot cause an endless loop.
void ReplacePlaceholder(std::string& text, std::string_view key, std::string_view value) {
  // Doubled braces stand for literal ones: the key "num" gives "{num}".
  const std::string placeholder = fmt::format("{{{}}}", key);
  std::string filled;
  std::size_t copiedEnd = 0;  // text before this position is already in `filled`
  std::size_t remainingSize = kMaxTextSize - std::min(text.size(), kMaxTextSize);
  for (auto at = text.find(placeholder); at != std::string::npos; at = text.find(placeholder, copiedEnd)) {
    // Stops before the limit would be exceeded and leaves the remaining placeholders as they are.
    // With 10 characters left, "{num}" can take a value of up to 15 characters.
    if (value.size() > placeholder.size() + remainingSize) break;
    // The unsigned difference may wrap around, but the check above ensures that the sum is correct
    // and not below zero.
    remainingSize += placeholder.size() - value.size();
    filled.append(text, copiedEnd, at - copiedEnd).append(value);
    copiedEnd = at + placeholder.size();
  }
  if (copiedEnd > 0) text = filled.append(text, copiedEnd);
}

struct Unit {
  TimeUnits unit;
  std::int32_t seconds;
  std::string_view one, many;
};
// Must stay ordered from the largest unit to the smallest: FormatTimeAgo takes the first that
// fits, and FormatDuration passes the remainder on to the next.
constexpr Unit units[] = {
    {TimeUnits::Days, Localizer::SecondsInDay, "ID_ZENTRO_LOCALIZER_FORMAT_DURATION_DAY",
     "ID_ZENTRO_LOCALIZER_FORMAT_DURATION_DAYS"},
    {TimeUnits::Hours, Localizer::SecondsInHour, "ID_ZENTRO_LOCALIZER_FORMAT_DURATION_HOUR",
     "ID_ZENTRO_LOCALIZER_FORMAT_DURATION_HOURS"},
    {TimeUnits::Minutes, Localizer::SecondsInMin, "ID_ZENTRO_LOCALIZER_FORMAT_DURATION_MINUTE",
     "ID_ZENTRO_LOCALIZER_FORMAT_DURATION_MINUTES"},
    {TimeUnits::Seconds, 1, "ID_ZENTRO_LOCALIZER_FORMAT_DURATION_SECOND",
     "ID_ZENTRO_LOCALIZER_FORMAT_DURATION_SECONDS"},
};

std::string FormatCount(const Unit& unit, std::int32_t number) {
  return Localizer::Substitute(number == 1 ? unit.one : unit.many, "num", number);
}

// Expects a number that is not negative; one above 99 keeps all its digits.
void AppendTwoDigits(std::string& text, std::int32_t number) {
  if (number < 10) text += '0';
  text += std::to_string(number);
}

std::string TimeSeparator() { return Localizer::GetString("ID_ZENTRO_LOCALIZER_FORMAT_TIME_SEPARATOR"); }

}  // namespace

// ---- Texts with named placeholders

std::string Localizer::Substitute(std::string_view id, std::string_view replaceKey, std::string_view replaceValue) {
  std::string text = GetString(id);
  // While ids are shown, the text is the id itself and must stay unchanged.
  if (!ShowStringIds) ReplacePlaceholder(text, replaceKey, replaceValue);
  return text;
}

std::string Localizer::Substitute(std::string_view id, const Substitutions& substitutions) {
  std::string text = GetString(id);
  if (ShowStringIds) return text;
  for (const auto& [key, value] : substitutions) ReplacePlaceholder(text, key, value);
  return text;
}

std::string Localizer::Substitute(std::string_view id, const engine::Json& substitutions) {
  Substitutions texts;
  // Numbers from JSON do not pass through FormatLong, unlike those given to the overload for
  // integers.
  for (const auto& [key, value] : substitutions.Members()) texts.emplace_back(key, engine::Printable(value).ToText());
  return Substitute(id, texts);
}

void Localizer::SubstitutionHelper::Init(std::string_view id) {
  _id = id;
  _params.clear();
}

Localizer::SubstitutionHelper& Localizer::SubstitutionHelper::Param(std::string_view key, std::string_view val) {
  // The first value replaces all placeholders of its key, so a second one would normally have no
  // effect. Throwing reveals the mistake.
  if (engine::Contains(_params, key, &Substitutions::value_type::first)) {
    throw std::invalid_argument(fmt::format("{}: duplicate value for {}", _id, key));
  }
  _params.emplace_back(key, val);
  return *this;
}

// The text is looked up here and not in Init, so the language at the time of this call counts. The
// parameters are kept, and Build can be called again.
std::string Localizer::SubstitutionHelper::Build() const { return Localizer::Substitute(_id, _params); }

// ---- Numbers

std::string Localizer::FormatLong(std::int64_t value, bool separators) {
  return GetCultureInfo().FormatNumber(value, separators ? "N0" : "");
}

std::string Localizer::FormatDouble(double value, bool separators, bool floor) {
  // Rounds towards negative infinity: -1.5 becomes -2. A plain cast would be undefined for values
  // beyond 64 bits, hence Saturate.
  if (floor) return FormatLong(engine::Saturate<std::int64_t>(std::floor(value)), separators);
  return GetCultureInfo().FormatNumber(value, separators ? "N" : "");
}

std::string Localizer::FormatFloat(float value, bool separators, bool floor) {
  if (floor) return FormatDouble(value, separators, floor);
  // Passes the float itself, since a conversion to double would bring out extra digits: 0.1f is
  // about 0.10000000149.
  return GetCultureInfo().FormatNumber(value, separators ? "N" : "");
}

std::string Localizer::AbbreviateAndRoundInteger(std::int32_t value, bool millionsOnly, std::int32_t maxAllowedVal) {
  const Language language = Current();
  if (language == Language::ChineseSimplified || language == Language::ChineseTraditional ||
      language == Language::Korean) {
    return std::to_string(value);
  }
  const bool isMillions = value > 999'999;
  // With `millionsOnly`, 250,000 is still written in full.
  if (value <= maxAllowedVal || (millionsOnly && !isMillions)) return FormatInteger(value);
  // In a pattern, each comma directly before the decimal point divides by a thousand.
  const Culture& culture = GetCultureInfo();
  // Thousands are cut to full hundreds first: 12,345 becomes 12,300 and shows as 12.3. Without
  // this, 999,999 would be rounded to 1000 thousands instead of showing 999.9.
  return isMillions ? Substitute("ID_ABBREVIATION_MILLIONS", "value", culture.FormatNumber(value, "0,,.##"))
                    : Substitute("ID_ABBREVIATION_THOUSANDS", "value", culture.FormatNumber(value / 100 * 100, "0,.#"));
}

void Localizer::SplitIntegralAndFractional(float value, std::string& integralPart, std::string& fractionalPart,
                                           std::int32_t decimalPlaces) {
  const Culture& culture = GetCultureInfo();
  const std::string text = culture.FormatNumber(value, fmt::format("F{}", decimalPlaces));
  // Without decimal places there is no separator; the minimum then turns npos into the end of the
  // text, and the fractional part is empty. In German, 3.14 with two places gives "3" and ",14".
  const auto separator = std::min(text.find(culture.DecimalSeparator()), text.size());
  integralPart = text.substr(0, separator);
  fractionalPart = text.substr(separator);
}

// ---- Times and dates

std::string Localizer::FormatTime(std::int32_t totalSeconds, bool showSeconds, bool showDays) {
  totalSeconds = std::max(totalSeconds, 0);
  // Without days, the hours run past 24: 90,061 seconds are 1 day and 1:01:01, or else 25:01:01.
  const std::int32_t days = showDays ? totalSeconds / SecondsInDay : 0;
  const std::int32_t hours = (totalSeconds - days * SecondsInDay) / SecondsInHour;
  const std::int32_t minutes = totalSeconds % SecondsInHour / SecondsInMin;
  const std::string sep = TimeSeparator();

  std::string sb = StringBuilderPool::Acquire();
  if (days > 0) sb += std::to_string(days) + GetString("ID_ZENTRO_LOCALIZER_FORMAT_TIME_DAY") + " ";
  // After days, the hours are shown even if they are 0. Below one hour, the minutes lead and are
  // not padded: 65 seconds give "1:05" with seconds.
  if (days > 0 || hours >= 1) {
    sb += std::to_string(hours) + sep;
    AppendTwoDigits(sb, minutes);
  } else {
    sb += std::to_string(minutes);
  }
  if (showSeconds) {
    sb += sep;
    AppendTwoDigits(sb, totalSeconds % SecondsInMin);
  }
  return StringBuilderPool::ReleaseAndReturn(std::move(sb));
}

std::string Localizer::FormatTime(std::int32_t hours, std::int32_t minutes, std::int32_t seconds) {
  const std::string sep = TimeSeparator();
  std::string sb = StringBuilderPool::Acquire();
  sb += std::to_string(hours) + sep;
  AppendTwoDigits(sb, minutes);
  // Any negative number leaves out the seconds, not just -1.
  if (seconds >= 0) {
    sb += sep;
    AppendTwoDigits(sb, seconds);
  }
  return StringBuilderPool::ReleaseAndReturn(std::move(sb));
}

std::string Localizer::FormatMilliSecondsTime(float totalSeconds, bool showSecondsAndMilliSeconds) {
  totalSeconds = std::max(totalSeconds, 0.0f);
  // With seconds shown, the minutes must be rounded down to match them: 59.6 gives minute 0 and
  // 59.600. Without seconds, 59.6 is rounded to 60 and gives minute 1.
  const float wholeSeconds = showSecondsAndMilliSeconds ? std::floor(totalSeconds) : std::nearbyint(totalSeconds);
  std::string text = FormatTime(engine::Saturate<std::int32_t>(wholeSeconds), /*showSeconds=*/false);
  if (!showSecondsAndMilliSeconds) return text;
  // The decimal separator of the seconds is a point in every language.
  return text + TimeSeparator() + engine::Printable(std::fmod(totalSeconds, 60.f)).ToText("00.000");
}

std::string Localizer::FormatTimeHundredthsSeconds(std::int32_t totalHundredthsSeconds) {
  totalHundredthsSeconds = std::max(totalHundredthsSeconds, 0);
  const std::int32_t seconds = totalHundredthsSeconds / 100;
  // Two integers select the overload for hours and minutes; a bool as second argument would select
  // the one for total seconds. 7543 hundredths are 75 seconds, which gives "1:15" here and
  // "1:15:43" in the end.
  std::string text = FormatTime(seconds / SecondsInMin, seconds % SecondsInMin);  // same format as hours and minutes
  text += TimeSeparator();
  AppendTwoDigits(text, totalHundredthsSeconds % 100);
  return text;
}

std::string Localizer::FormatDate(engine::DateTime dt) { return GetCultureInfo().FormatShortDate(dt); }

std::string Localizer::FormatDate(std::int32_t year, std::int32_t month, std::int32_t day) {
  // Checked separately because the chrono types hold unspecified values for numbers outside their
  // range, which ok() might accept. In turn, ok() finds days that a month lacks, such as 31 April.
  const bool isInRange = year >= 1 && year <= 9999 && month >= 1 && month <= 12 && day >= 1 && day <= 31;
  const std::chrono::year_month_day date(std::chrono::year(year), std::chrono::month(static_cast<unsigned>(month)),
                                         std::chrono::day(static_cast<unsigned>(day)));
  if (!isInRange || !date.ok()) throw std::invalid_argument(fmt::format("invalid date {}-{}-{}", year, month, day));
  return FormatDate(std::chrono::sys_days(date));
}

std::string Localizer::FormatTimeAgo(std::int32_t timestamp) {
  // Subtracts as double, since the difference of two 32-bit times could overflow.
  const double span = static_cast<double>(Time::Now()) - timestamp;
  std::string duration;
  for (const Unit& unit : units) {
    // The largest unit that rounds to at least 1 is used: 50,000 seconds are 0.58 days and give 1
    // day, while 40,000 seconds are 0.46 days and give 11 hours. A time in the future yields
    // negative numbers and so the default text.
    const double number = std::nearbyint(span / unit.seconds);  // ties go to the even number
    if (number < 1) continue;
    duration = FormatCount(unit, engine::Saturate<std::int32_t>(number));
    break;
  }
  if (duration.empty()) duration = GetString("ID_ZENTRO_LOCALIZER_FORMAT_DURATION_DEFAULT");
  return Substitute("ID_ZENTRO_LOCALIZER_FORMAT_TIME_AGO", "duration", duration);
}

std::string Localizer::FormatDuration(std::int32_t seconds, TimeUnits granularity) {
  const bool isLargestOnly = granularity == TimeUnits::LargestOnly;
  // Durations below a minute are given in seconds, as they would otherwise be empty with a coarser
  // granularity.
  const TimeUnits finest = isLargestOnly || seconds < SecondsInMin ? TimeUnits::Seconds : granularity;
  std::string sb = StringBuilderPool::Acquire();
  for (const Unit& unit : units) {
    // Skips units that are too fine or would count 0. With minutes as the finest unit, 93,784
    // seconds give 1 day, 2 hours and 3 minutes, and the last 4 seconds are dropped.
    if (unit.unit > finest || seconds < unit.seconds) continue;
    sb += FormatCount(unit, seconds / unit.seconds) + " ";
    if (isLargestOnly) break;
    seconds %= unit.seconds;
  }
  // Copies the trimmed text before the buffer goes back to the pool.
  const std::string text(engine::Trim(sb));
  StringBuilderPool::Release(std::move(sb));
  return text;
}

// ---- Texts

std::string Localizer::TruncateText(std::string_view str, std::int32_t maxChars) {
  if (Current() == Language::English) return std::string(str);
  std::size_t end = 0;
  // Moves `end` by whole characters, so that the cut never splits a UTF-8 sequence. The ellipsis
  // is added on top of `maxChars`.
  for (std::int32_t i = 0; i < maxChars && end < str.size(); ++i) engine::NextCharacter(str, end);
  if (end == str.size()) return std::string(str);
  return std::string(str.substr(0, end)) + GetString("ID_UI_TRUNCATE_ELLIPSE");
}

std::string Localizer::FormatColor(const engine::Color& color, std::string_view text, bool ignoreTint) {
  // Channels range from 0 to 1, and larger ones are clamped: opaque red gives FF0000FF, with alpha
  // last.
  const auto byte = [](float channel) { return engine::Saturate<std::uint8_t>(channel * 255); };
  const std::string hex =
      fmt::format("{:02X}{:02X}{:02X}{:02X}", byte(color.r), byte(color.g), byte(color.b), byte(color.a));
  return FormatColor(hex, text, ignoreTint);
}

std::string Localizer::FormatColor(std::string_view colorHex, std::string_view text, bool ignoreTint) {
  // The pattern from the tables receives the colour as its first argument and the text as its
  // second.
  return engine::Format(GetString(ignoreTint ? "ID_COLOR_FORMAT_IGNORE_TINT" : "ID_COLOR_FORMAT"), colorHex, text);
}

std::string Localizer::ToLower(std::string_view source) { return GetCultureInfo().ToLower(source); }
std::string Localizer::ToUpper(std::string_view source) { return GetCultureInfo().ToUpper(source); }

}  // namespace Hux
