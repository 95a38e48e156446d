/*
 * Fills numbered placeholders in a text. FormatList splits the text at its braces and hands each
 * placeholder's format to Printable::ToText, which picks the ToText overload for the stored type.
 * Integers handle the D and X formats themselves; their other formats, and those of finite
 * floating-point numbers, go through Decimal, so that scaling and rounding work on decimal digits.
 * FormatDecimal then chooses between a standard letter and a pattern. What cannot be formatted
 * throws FormatError.
 */
#include "engine/core/Format.h"

#include <fmt/format.h>

#include <charconv>
#include <cmath>
#include <optional>

#include "engine/core/Decimal.h"
#include "engine/core/Json.h"
#include "engine/core/Text.h"

namespace engine {
namespace {

std::string GroupThousands(std::string digits) {
  // Works from the right, so an inserted comma does not shift the places still to come: 1234567
  // becomes 1234,567 and then 1,234,567.
  for (std::size_t end = digits.size(); end > 3; end -= 3) digits.insert(end - 3, 1, ',');
  return digits;
}

std::string FormatFixed(Decimal value, int places, bool grouped) {
  value.Round(places);
  std::string text = value.Integral();
  if (text.empty()) text = "0";
  if (grouped) text = GroupThousands(std::move(text));
  if (places > 0) text += "." + value.Fraction(places, places);
  return value.negative ? "-" + text : text;
}

// Formats by a pattern, such as "0.## km": the characters 0 # . and , describe the number, and any text around them is
// copied.
std::string FormatByPattern(Decimal value, std::string_view format) {
  const auto begin = std::min(format.find_first_of("0#."), format.size());
  const auto end = std::min(format.find_first_not_of("0#.,", begin), format.size());
  const std::string_view pattern = format.substr(begin, end - begin);
  // A format without any digit character ends here, including unknown ones such as "D-9", which
  // ParseStandardFormat turned down.
  if (pattern.find_first_of("0#") == std::string_view::npos)
    throw FormatError(fmt::format("unknown number format \"{}\"", format));
  std::string_view integerPart = pattern.substr(0, pattern.find('.'));
  const std::string_view fraction = pattern.substr(std::min(integerPart.size() + 1, pattern.size()));

  // Moves the point before rounding: 1250 with "0,.#" becomes 1.25 and then 1.3. The commas are
  // removed so that they do not also count as a request for grouping below.
  for (; integerPart.ends_with(','); integerPart.remove_suffix(1)) value.point -= 3;
  // The sign itself is copied with the surrounding text; here it just multiplies by 100.
  if (format.find('%') != std::string_view::npos) value.point += 2;
  value.Round(static_cast<int>(fraction.size()));

  const auto firstZero = integerPart.find('0');
  std::size_t minDigits = 0;
  // Without a 0 in the pattern, firstZero is npos and the loop does not run. Zero formatted as
  // "#.#" therefore gives no digits at all.
  for (std::size_t i = firstZero; i < integerPart.size(); ++i) {
    if (integerPart[i] != ',') ++minDigits;
  }
  std::string text = value.Integral();
  if (text.size() < minDigits) text.insert(0, minDigits - text.size(), '0');
  if (integerPart.find(',') != std::string_view::npos) text = GroupThousands(std::move(text));
  // Decimals up to the last 0 are required, those after it optional: "0.0#" asks for one to two.
  // Without a 0, npos + 1 wraps to 0.
  const std::string decimals =
      value.Fraction(static_cast<int>(fraction.rfind('0') + 1), static_cast<int>(fraction.size()));
  if (!decimals.empty()) text += "." + decimals;
  return fmt::format("{}{}{}{}", value.negative ? "-" : "", format.substr(0, begin), text, format.substr(end));
}

// A format that consists of a letter and optional digits, such as "D2".
struct StandardFormat {
  char letter;
  std::optional<int> digits;
};
std::optional<StandardFormat> ParseStandardFormat(std::string_view format) {
  // Reads format[0], so the format must not be empty; callers deal with that case first through
  // IsDefaultFormat.
  if (!IsAsciiLetter(static_cast<unsigned char>(format[0])) || format.size() > 3) return {};
  StandardFormat found{format[0], {}};
  if (format.size() == 1) return found;
  int digits = 0;
  const auto [end, error] = std::from_chars(format.data() + 1, format.data() + format.size(), digits);
  // The digit check is needed because from_chars accepts a minus sign, as in "D-9".
  if (error != std::errc() || end != format.data() + format.size() || !IsAsciiDigit(format[1])) return {};
  found.digits = digits;
  return found;
}

std::string FormatDecimal(Decimal value, std::string_view format) {
  const auto standard = ParseStandardFormat(format);
  if (!standard) return FormatByPattern(std::move(value), format);
  const int places = standard->digits.value_or(2);
  switch (standard->letter) {
    case 'F':
    case 'f': return FormatFixed(std::move(value), places, /*grouped=*/false);
    case 'N':
    case 'n': return FormatFixed(std::move(value), places, /*grouped=*/true);
    case 'P':
    case 'p': value.point += 2; return FormatFixed(std::move(value), places, /*grouped=*/true) + " %";
    default: throw FormatError(fmt::format("the format \"{}\" does not apply to this number", format));
  }
}

bool IsDefaultFormat(std::string_view format) {
  return format.empty() || format == "G" || format == "g" || format == "G0";
}

std::string ToText(std::string_view text, std::string_view) { return std::string(text); }

std::string ToText(const Printable::Integer& value, std::string_view format) {
  const std::string_view sign = value.negative ? "-" : "";
  if (IsDefaultFormat(format)) return fmt::format("{}{}", sign, value.magnitude);
  if (const auto standard = ParseStandardFormat(format)) {
    const int digits = standard->digits.value_or(1);
    switch (standard->letter) {
      case 'D':
      case 'd': return fmt::format("{}{:0{}}", sign, value.magnitude, digits);
      case 'X': return fmt::format("{:0{}X}", value.bits, digits);
      case 'x': return fmt::format("{:0{}x}", value.bits, digits);
      default: break;
    }
  }
  return FormatDecimal(Decimal::Of(value.magnitude, value.negative), format);
}

template <std::floating_point Float>
std::string ToText(Float value, std::string_view format) {
  // Infinity and NaN have no decimal digits, so they ignore the format.
  if (IsDefaultFormat(format) || !std::isfinite(value)) return NumberToText(value);
  return FormatDecimal(Decimal::Of(value), format);
}

}  // namespace

template <>
Printable::Printable(const Json& value) : Printable(value.Text()) {
  switch (value.GetKind()) {
    case Json::Kind::Bool: *this = value.Bool(); break;
    case Json::Kind::Integer: *this = value.Integer(); break;
    case Json::Kind::Single: *this = static_cast<float>(value.Number()); break;
    case Json::Kind::Double: *this = value.Number(); break;
    default: break;
  }
}

std::string Printable::ToText(std::string_view format) const {
  return std::visit([&](const auto& value) { return engine::ToText(value, format); }, value_);
}

std::string FormatList(std::string_view text, std::span<const Printable> values) {
  std::string out;
  while (true) {
    const auto brace = text.find_first_of("{}");
    out += text.substr(0, brace);
    if (brace == std::string_view::npos) return out;
    const char bracket = text[brace];
    text.remove_prefix(brace + 1);
    // A doubled brace stands for one: "{{{2}}}" gives a brace, the value of placeholder 2 and
    // another brace.
    if (text.starts_with(bracket)) {
      out += bracket;
      text.remove_prefix(1);
      continue;
    }
    const auto end = text.find('}');
    std::size_t index = 0;
    // The parse stops at the first character that is no digit, so for "{0:N1}" the format starts
    // as ":N1". If no closing brace follows, min keeps the range within the text until the check
    // below throws.
    const auto number = std::from_chars(text.data(), text.data() + std::min(end, text.size()), index);
    std::string_view format(number.ptr, text.data() + std::min(end, text.size()));
    if (bracket == '}' || end == std::string_view::npos || number.ec != std::errc() ||
        (!format.empty() && format[0] != ':')) {
      throw FormatError("invalid placeholder");
    }
    if (index >= values.size()) throw FormatError(fmt::format("missing value for {{{}}}", index));
    if (!format.empty()) format.remove_prefix(1);
    out += values[index].ToText(format);
    text.remove_prefix(end + 1);
  }
}

}  // namespace engine
