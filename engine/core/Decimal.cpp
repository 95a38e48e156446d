#include "engine/core/Decimal.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace engine {
namespace {

template <class Float>
Decimal WithDigits(Float value, int digits) {
  if (value == 0) return {};
  char buffer[32];
  const char* end =
      std::to_chars(buffer, buffer + sizeof buffer, std::abs(value), std::chars_format::scientific, digits - 1).ptr;
  const char* e = buffer + digits + 1;  // behind the digits and their point
  int exponent = 0;
  std::from_chars(e + (e[1] == '+' ? 2 : 1), end, exponent);
  return {buffer[0] + std::string(buffer + 2, static_cast<std::size_t>(digits - 1)), exponent + 1, value < 0};
}

char Digit(const std::string& digits, int i) {
  return i >= 0 && i < static_cast<int>(digits.size()) ? digits[static_cast<std::size_t>(i)] : '0';
}

}  // namespace

Decimal Decimal::Of(std::uint64_t magnitude, bool negative) {
  if (magnitude == 0) return {};
  std::string digits = std::to_string(magnitude);
  const int point = static_cast<int>(digits.size());
  return {std::move(digits), point, negative};
}
Decimal Decimal::Of(double value) { return WithDigits(value, 15); }
Decimal Decimal::Of(float value) { return WithDigits(value, 7); }

void Decimal::Round(int places) {
  const int keep = point + places;
  if (keep >= static_cast<int>(digits.size())) return;
  const bool up = Digit(digits, keep) >= '5';
  digits.resize(static_cast<std::size_t>(std::max(keep, 0)));
  if (up) {
    std::size_t i = digits.size();
    while (i > 0 && digits[i - 1] == '9') digits[--i] = '0';
    if (i > 0) {
      ++digits[i - 1];
    } else {
      digits.insert(digits.begin(), '1');
      ++point;
    }
  }
  if (digits.find_first_not_of('0') == std::string::npos) *this = {};
}

std::string Decimal::Integral() const {
  std::string text;
  for (int i = 0; i < point; ++i) text += Digit(digits, i);
  return text;
}

std::string Decimal::Fraction(int least, int most) const {
  std::string text;
  for (int i = 0; i < most; ++i) text += Digit(digits, point + i);
  while (static_cast<int>(text.size()) > least && text.back() == '0') text.pop_back();
  return text;
}

}  // namespace engine
