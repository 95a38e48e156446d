/*
 * Compares the results of many formats with the expected text, and checks that unusable
 * placeholders throw FormatError.
 */
#include "engine/core/Format.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Format, FormatsEachKindOfPlaceholder) {
  // 1.005 must give 1.01 although its nearest double is slightly smaller, so rounding has to use
  // the decimal digits. A negative number that rounds to zero loses its sign.
  const std::pair<std::string, const char*> cases[] = {
      {Format("{0} of {1:N0}: {{{2}}} {0}", 3, 1234567, "text"), "3 of 1,234,567: {text} 3"},
      {Format("{0:D2}:{1:D2} {2:D3}", 5, 123, -7), "05:123 -007"},
      {Format("{0:X} {1:X2} {2:x4}", std::int32_t{-1}, std::uint8_t{10}, 255), "FFFFFFFF 0A 00ff"},
      {Format("{0:F1} {1:F} {2:F2} {3:F0}", 2.25, 1.005, -0.001, 2.5), "2.3 1.01 0.00 3"},
      {Format("{0:n1} {1:P0} {2:P1}", 9999.95, 0.5, 0.1234f), "10,000.0 50 % 12.3 %"},
      {Format("{0:0.##} {1:0.##} {2:#.#} {3:#.#}|{4:00}", 5.0, 0.126, 12.34f, 0, 7), "5 0.13 12.3 |07"},
      {Format("{0:0,.#}K {1:0,,.##}M {2:#,0}", 1250, 2345678, 1234), "1.3K 2.35M 1,234"},
      {Format("{0} {1} {2} {3}", 0.1f, 1e16, true, INT64_MIN), "0.1 1E+16 True -9223372036854775808"},
  };
  for (const auto& [text, expected] : cases) EXPECT_EQ(text, expected);
}

TEST(Format, ThrowsIfAPlaceholderCannotBeFilled) {
  for (const char* text : {"{1}", "{", "}", "{0", "{x}", "{0:D2}", "{0:Q}", "{0:}}"}) {
    EXPECT_THROW(Format(text, 1.5), FormatError) << text;
  }
  // The value is an integer here, so that X and D would apply to it and the minus sign alone makes
  // them fail.
  for (const char* text : {"{0:X-1}", "{0:D-9}", "{0:N-1}"}) EXPECT_THROW(Format(text, 1234567), FormatError) << text;
}

}  // namespace
}  // namespace engine
