#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

// A number as decimal digits, for formatting: 0.<digits> times ten to the power of `point`. Zero has no digits.
struct Decimal {
  std::string digits;
  int point = 0;
  bool negative = false;

  static Decimal Of(std::uint64_t magnitude, bool negative);
  // Keeps only the 15 digits that a double represents reliably: 1.005 as it was written, not 1.00499...
  static Decimal Of(double value);
  static Decimal Of(float value);  // keeps 7 digits

  void Round(int places);  // to this many decimals; halves are rounded away from zero

  std::string Integral() const;  // digits before the point; empty below 1
  // Returns the digits after the point, without trailing zeros beyond the first `minDigits`.
  std::string Fraction(int minDigits, int maxDigits) const;
};

// Writes the digits of a positive number to `buffer`, rounded as by Decimal::Of, and returns them without trailing
// zeros. `point` has the same meaning as in Decimal.
constexpr int kDigitBufferSize = 32;
std::string_view ToDigits(double value, char (&buffer)[kDigitBufferSize], int& point);
std::string_view ToDigits(float value, char (&buffer)[kDigitBufferSize], int& point);

}  // namespace engine
