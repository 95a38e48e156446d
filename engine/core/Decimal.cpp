/*
 * Turns numbers into decimal digits and a position of the point, so that rounding and splitting
 * work on text instead of binary fractions. Both floating-point types go through ToRoundedDigits,
 * which returns a view into the caller's buffer. Call Round before Integral and Fraction, since
 * these only cut digits off or pad with zeros.
 */
#include "engine/core/Decimal.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <iterator>
#include <type_traits>

namespace engine {
namespace {

template <class Float>
std::string_view ToRoundedDigits(Float value, int maxDigits, char (&buffer)[kDigitBufferSize], int& point) {
  // to_chars writes a digit, the point, more digits, e and the exponent. For a double, the shortest form is tried
  // first: it is faster than asking for 15 digits, and gives the same result if it has at most 15.
  char* end = std::to_chars(buffer, std::end(buffer), value, std::chars_format::scientific).ptr;
  char* e = std::find(buffer, end, 'e');
  if (std::is_same_v<Float, float> || e - buffer > maxDigits + 1) {
    end = std::to_chars(buffer, std::end(buffer), value, std::chars_format::scientific, maxDigits - 1).ptr;
    e = std::find(buffer, end, 'e');
  }
  int exponent = 0;
  // from_chars accepts a minus sign but no plus sign, so a plus is skipped.
  std::from_chars(e + (e[1] == '+' ? 2 : 1), end, exponent);
  // 125 is written as 1.25e+02, which gives the digits 125 and the point 3.
  point = exponent + 1;
  char* digits = buffer + 1;  // position of the point, which the first digit replaces
  *digits = buffer[0];
  // With a single digit there is no point, and e stands where the digit was just copied. The loop
  // needs a nonzero first digit, hence a positive value.
  char* last = std::max(e, digits + 1) - 1;
  while (*last == '0') --last;
  return {digits, last + 1};
}

template <class Float>
Decimal OfFloat(Float value) {
  if (value == 0) return {};
  char buffer[kDigitBufferSize];
  Decimal decimal;
  decimal.negative = value < 0;
  decimal.digits = ToDigits(std::abs(value), buffer, decimal.point);
  return decimal;
}

char Digit(const std::string& digits, int i) { return i >= 0 && i < static_cast<int>(digits.size()) ? digits[i] : '0'; }

}  // namespace

Decimal Decimal::Of(std::uint64_t magnitude, bool negative) {
  if (magnitude == 0) return {};
  std::string digits = std::to_string(magnitude);
  const int point = static_cast<int>(digits.size());
  return {std::move(digits), point, negative};
}
Decimal Decimal::Of(double value) { return OfFloat(value); }
Decimal Decimal::Of(float value) { return OfFloat(value); }

void Decimal::Round(int places) {
  const int keep = point + places;
  if (keep >= static_cast<int>(digits.size())) return;
  // If even the first dropped place lies before the digits, Digit gives 0 and nothing is rounded
  // up.
  const bool up = Digit(digits, keep) >= '5';
  digits.resize(static_cast<std::size_t>(std::max(keep, 0)));
  if (up) {
    std::size_t i = digits.size();
    while (i > 0 && digits[i - 1] == '9') digits[--i] = '0';
    if (i > 0) {
      ++digits[i - 1];
    } else {
      // All kept digits were nines, or none were kept: 9.996 to 2 places goes from 999 to 000 to
      // 1000 with point 2, and 0.006 becomes 1 with point -1.
      digits.insert(digits.begin(), '1');
      ++point;
    }
  }
  // Zero also loses its sign here, so -0.004 to 2 places is plain 0.
  if (digits.find_first_not_of('0') == std::string::npos) *this = {};
}

std::string Decimal::Integral() const {
  std::string text;
  for (int i = 0; i < point; ++i) text += Digit(digits, i);
  return text;
}

std::string Decimal::Fraction(int minDigits, int maxDigits) const {
  std::string text;
  for (int i = 0; i < maxDigits; ++i) text += Digit(digits, point + i);
  while (static_cast<int>(text.size()) > minDigits && text.back() == '0') text.pop_back();
  return text;
}

std::string_view ToDigits(double value, char (&buffer)[kDigitBufferSize], int& point) {
  return ToRoundedDigits(value, 15, buffer, point);
}
std::string_view ToDigits(float value, char (&buffer)[kDigitBufferSize], int& point) {
  return ToRoundedDigits(value, 7, buffer, point);
}

}  // namespace engine
