/*
 * Checks that slashes at the joint collapse to one and that an empty side adds none.
 */
#include "client/assets/Path.h"

#include <gtest/gtest.h>

namespace Hux::IO {
namespace {

TEST(Path, SecondPathIsAlwaysAppended) {
  EXPECT_EQ(Path::Combine("a/b", "c"), "a/b/c");
  EXPECT_EQ(Path::Combine("a/b/", "//c/d"), "a/b/c/d");
  EXPECT_EQ(Path::Combine("a", "/"), "a");
  EXPECT_EQ(Path::Combine("", "/c"), "c");
}

}  // namespace
}  // namespace Hux::IO
