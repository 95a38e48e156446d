/*
 * Checks the bit operations on an enumeration whose values overlap.
 */
#include "client/core/runtime/Flag.h"

#include <gtest/gtest.h>

namespace Hux {
namespace {

enum class Find { None = 0, A = 1, B = 2, AB = 3, C = 4, BC = 6 };

TEST(Flag, TestsSetsAndClearsBits) {
  // AB (3) and BC (6) share only B, which is enough. None has no bits to share.
  EXPECT_TRUE(Flag::IsSet(Find::AB, Find::BC));
  EXPECT_FALSE(Flag::IsSet(Find::A, Find::None));
  EXPECT_EQ(Flag::Unset(Find::AB, Find::B), Find::A);
  Find find = Find::A;
  EXPECT_EQ(Flag::Set(&find, Find::B), Find::AB);
  EXPECT_EQ(Flag::Set(&find, Find::A, false), Find::B);
  EXPECT_EQ(find, Find::B);
}

}  // namespace
}  // namespace Hux
