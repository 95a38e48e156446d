/*
 * Checks names that must be accepted and refused. The refused ones are string_view literals, so
 * that the text after the null in "a\0b" is not cut off.
 */
#include "engine/core/FilePath.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

using std::string_view_literals::operator""sv;

TEST(FilePath, ANameFromOutsideStaysInsideOrIsRefused) {
  for (const auto name : {"a", "a/b.txt", "a/../b", "..a/b..", "./a", "a/b:c", "a//b", "a\\b"}) {
    EXPECT_TRUE(StaysInside(name)) << name;
  }
  for (const auto name : {""sv, "."sv, ".."sv, "/a"sv, "\\a"sv, "../a"sv, "a/../../a/b"sv, "a\\..\\..\\b"sv, "a/.."sv,
                          "C:/a"sv, "c:a"sv, "file:///a"sv, "a\0b"sv}) {
    EXPECT_FALSE(StaysInside(name)) << name;
  }
}

}  // namespace
}  // namespace engine
