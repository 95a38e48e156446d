/*
 * Checks how values of different kinds are filled in and where long texts are cut.
 */
#include "client/core/runtime/Debug.h"

#include <gtest/gtest.h>

#include "engine/core/Json.h"

namespace Hux {
namespace {

using engine::Json;

TEST(Debug, FillsPlaceholdersWithValuesOfAnyKind) {
  EXPECT_EQ(Debug::Format({}), "null");
  EXPECT_EQ(Debug::Format("{0}"), "{0}");
  // The last argument looks like a placeholder but must not be filled in turn.
  EXPECT_EQ(Debug::Format("{0} {1:X2} {2} {3}", {Json(), 255, Json::List({1, 2}), "{0}"}), "null 255 [1,2] {0}");
}

TEST(Debug, TruncatesLongTexts) {
  std::string text;
  // Each is one UTF-16 unit, so the text is exactly at the limit; the "x" below is unit 1001 and
  // is cut off.
  for (int i = 0; i < 1000; ++i) text += "é";
  EXPECT_EQ(Debug::Format(text), text);
  EXPECT_EQ(Debug::Format("{0}x", {text}), text + " [...TOO LONG/TRUNCATED, CHECK CONSOLE OUTPUT...]");
}

}  // namespace
}  // namespace Hux
