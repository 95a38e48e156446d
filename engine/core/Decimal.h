#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

// A number as its decimal digits, to write it in one form or another: 0.<digits> times ten to the power of `point`.
// Zero has no digits.
struct Decimal {
  std::string digits;
  int point = 0;
  bool negative = false;

  static Decimal Of(std::uint64_t magnitude, bool negative);
  // Only the digits that the type can be trusted with: 1.005 is what was written, not 1.00499...
  static Decimal Of(double value);  // 15 of them
  static Decimal Of(float value);   // 7

  void Round(int places);  // behind the point; a half goes away from zero

  std::string Integral() const;  // the digits before the point; none below 1
  std::string Fraction(int least,
                       int most) const;  // those behind it, without zeros at the end beyond the first `least`
};

// The digits of a number above zero, as a Decimal has them, without zeros at the end. They lie in `room`.
constexpr int kRoomForDigits = 32;
std::string_view FindDigits(double value, char (&room)[kRoomForDigits], int& point);
std::string_view FindDigits(float value, char (&room)[kRoomForDigits], int& point);

}  // namespace engine
