#include "engine/core/Text.h"

#include <fmt/format.h>
#include <unicode/uchar.h>
#include <unicode/utf16.h>
#include <unicode/utf8.h>

#include <charconv>
#include <cmath>
#include <cstdint>

#include "engine/core/Decimal.h"

namespace engine {
namespace {

template <class Map>
std::string MapLetters(std::string_view text, Map map) {
  std::string out;
  out.reserve(text.size());
  const auto length = static_cast<std::int32_t>(text.size());
  for (std::int32_t i = 0; i < length;) {
    UChar32 letter;
    U8_NEXT_OR_FFFD(text.data(), i, length, letter);
    letter = map(letter);
    char bytes[4];
    std::int32_t count = 0;
    U8_APPEND_UNSAFE(bytes, count, letter);
    out.append(bytes, static_cast<std::size_t>(count));
  }
  return out;
}

template <class Float>
std::string ToText(Float value, int mostDigits) {
  if (std::isnan(value)) return "NaN";
  if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
  Decimal number = Decimal::Of(value);
  if (number.digits.empty()) return "0";
  while (number.digits.back() == '0') number.digits.pop_back();

  std::string text = number.negative ? "-" : "";
  const int exponent = number.point - 1;
  const int digits = static_cast<int>(number.digits.size());
  if (exponent < -4 || exponent >= mostDigits) {
    text += number.digits[0];
    if (digits > 1) text += "." + number.digits.substr(1);
    return text + fmt::format("E{}{:02}", exponent < 0 ? '-' : '+', std::abs(exponent));
  }
  text += exponent < 0 ? "0" : number.Integral();
  if (digits > number.point) text += "." + number.Fraction(0, digits - number.point);
  return text;
}

}  // namespace

std::u16string ToUtf16(std::string_view text) {
  std::u16string out;
  out.reserve(text.size());
  const auto length = static_cast<std::int32_t>(text.size());
  for (std::int32_t i = 0; i < length;) {
    UChar32 letter;
    U8_NEXT_OR_FFFD(text.data(), i, length, letter);
    if (letter > 0xFFFF) {
      out += static_cast<char16_t>(U16_LEAD(letter));
      out += static_cast<char16_t>(U16_TRAIL(letter));
    } else {
      out += static_cast<char16_t>(letter);
    }
  }
  return out;
}

std::string ToUtf8(std::u16string_view units) {
  std::string out;
  out.reserve(units.size());
  const auto length = static_cast<std::int32_t>(units.size());
  for (std::int32_t i = 0; i < length;) {
    UChar32 letter;
    U16_NEXT_OR_FFFD(units.data(), i, length, letter);
    char bytes[4];
    std::int32_t count = 0;
    U8_APPEND_UNSAFE(bytes, count, letter);
    out.append(bytes, static_cast<std::size_t>(count));
  }
  return out;
}

std::string ToValidUtf8(std::string_view text) {
  return MapLetters(text, [](UChar32 letter) { return letter; });
}

std::string ToLower(std::string_view text) { return MapLetters(text, u_tolower); }
std::string ToUpper(std::string_view text) { return MapLetters(text, u_toupper); }

std::string NumberToText(double value) { return ToText(value, 15); }
std::string NumberToText(float value) { return ToText(value, 7); }

std::optional<double> TextToNumber(std::string_view text) {
  text = Trim(text);
  const bool isNegative = text.starts_with('-');
  if (isNegative || text.starts_with('+')) text.remove_prefix(1);
  if (text.empty() || !(IsAsciiDigit(text[0]) || text[0] == '.')) return {};  // the library also reads names
  std::string digits(text);
  std::erase(digits, ',');
  double value = 0;
  const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value);
  if (error != std::errc() || end != digits.data() + digits.size()) return {};
  return isNegative ? -value : value;
}

std::string_view Trim(std::string_view text) {
  constexpr std::string_view blanks = " \t\r\n\v\f";
  const auto begin = std::min(text.find_first_not_of(blanks), text.size());
  return text.substr(begin, text.find_last_not_of(blanks) + 1 - begin);
}

}  // namespace engine
