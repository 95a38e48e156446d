/*
 * Checks Base64, its URL form and hexadecimal in both directions, with malformed input for each
 * reader, and the repair of UTF-8.
 */
#include "client/core/data/Encoding.h"

#include <gtest/gtest.h>

namespace Hux {
namespace {

using engine::Bytes;

TEST(Encoding, WritesAndReadsBase64) {
  // One, two and three bytes need two, one and no padding characters. 0xFB, 0xFF yields both
  // characters that differ in the URL form.
  const std::tuple<Bytes, const char*, const char*> cases[] = {
      {{}, "", ""},
      {{0}, "AA==", "AA"},
      {{0xFB, 0xFF}, "+/8=", "-_8"},
      {{'M', 'a', 'n'}, "TWFu", "TWFu"},
  };
  for (const auto& [bytes, standard, url] : cases) {
    EXPECT_EQ(Encoding::ToBase64String(bytes), standard);
    EXPECT_EQ(Encoding::ToBase64Url(bytes), url);
    EXPECT_EQ(Encoding::FromBase64String(standard), bytes);
    EXPECT_EQ(Encoding::BytesFromBase64Url(url), bytes);
  }
  EXPECT_EQ(Encoding::BytesFromBase64Url("-_8="), (Bytes{0xFB, 0xFF}));
  EXPECT_EQ(Encoding::FromBase64String(" TW\r\nFu "), (Bytes{'M', 'a', 'n'}));
  // Covers wrong lengths, misplaced, surplus or missing padding, characters of the URL form, and a
  // byte outside ASCII.
  for (const char* bad : {"AAAAA", "AA=A", "A===", "====", "AAAA----", "TWF\x80", "TWFu=", "TWF"}) {
    EXPECT_THROW(Encoding::FromBase64String(bad), std::invalid_argument) << bad;
  }
  EXPECT_THROW(Encoding::BytesFromBase64Url("AAAAA"), std::invalid_argument);
}

TEST(Encoding, WritesAndReadsHexadecimal) {
  EXPECT_EQ(Encoding::FromHexString("0a FF"), (Bytes{0x0A, 0xFF}));
  EXPECT_EQ(Encoding::ToHexString(Bytes{0x0A, 0xFF}), "0AFF");
  EXPECT_EQ(Encoding::ToHexString(Bytes{0x0A, 0xFF}, 2), "0A  FF  ");
  // The tab is not skipped like a space, so "1\t" passes the length check and fails as a digit.
  for (const char* bad : {"abc", "0x", "-1", "1\t"})
    EXPECT_THROW(Encoding::FromHexString(bad), std::invalid_argument) << bad;
}

// 0xC3, 0xA9 is a valid pair; only the 0xFF is replaced.
TEST(Encoding, ReplacesInvalidUtf8) { EXPECT_EQ(Encoding::GetString(Bytes{0xC3, 0xA9, 0xFF, 'a'}), "é\uFFFDa"); }

}  // namespace
}  // namespace Hux
