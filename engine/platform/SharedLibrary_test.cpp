/*
 * Loads zlib by its short name and calls a function in it, then checks how a missing function and
 * a missing library are reported.
 */
#include "engine/platform/SharedLibrary.h"

#include <gtest/gtest.h>

#include <stdexcept>

namespace engine {
namespace {

TEST(SharedLibrary, FindsFunctionsByName) {
  SharedLibrary compression("z");
  EXPECT_EQ(compression.Function<unsigned long(unsigned long, const char*, unsigned)>("crc32")(0, "123456789", 9),
            0xCBF43926u);
  EXPECT_THROW(compression.Function<void()>("no_such"), std::runtime_error);
  EXPECT_FALSE(SharedLibrary("no-such").IsAvailable());
}

}  // namespace
}  // namespace engine
