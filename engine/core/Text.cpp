#include "engine/core/Text.h"

#include <fmt/format.h>
#include <unicode/uchar.h>
#include <unicode/utf16.h>
#include <unicode/utf8.h>

#include <charconv>
#include <cmath>
#include <cstdint>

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
std::string ToText(Float value, int digits) {
  if (std::isnan(value)) return "NaN";
  if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
  if (value == 0) return "0";
  char buffer[40];
  // The exponent decides the form, so it is read off the rounded digits.
  const auto scientific = std::to_chars(buffer, buffer + sizeof buffer, value, std::chars_format::scientific, digits - 1);
  const std::string_view all(buffer, scientific.ptr);
  const auto e = all.find('e');
  int exponent = 0;
  std::from_chars(all.data() + e + (all[e + 1] == '+' ? 2 : 1), scientific.ptr, exponent);
  if (exponent >= -4 && exponent < digits) {
    const auto fixed = std::to_chars(buffer, buffer + sizeof buffer, value, std::chars_format::fixed,
                                     std::max(0, digits - 1 - exponent));
    std::string_view text(buffer, fixed.ptr);
    if (text.find('.') != std::string_view::npos) {
      while (text.back() == '0') text.remove_suffix(1);
      if (text.back() == '.') text.remove_suffix(1);
    }
    return std::string(text);
  }
  std::string_view mantissa = all.substr(0, e);
  if (mantissa.find('.') != std::string_view::npos) {
    while (mantissa.back() == '0') mantissa.remove_suffix(1);
    if (mantissa.back() == '.') mantissa.remove_suffix(1);
  }
  return fmt::format("{}E{}{:02}", mantissa, exponent < 0 ? '-' : '+', std::abs(exponent));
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
