/*
 * Checks the values of curves at, between and beyond their keys, and that reading and writing JSON
 * preserves them.
 */
#include "engine/anim/Curve.h"

#include <gmock/gmock.h>

#include "engine/core/Json.h"

namespace engine {
namespace {

TEST(Curve, PassesThroughKeysAndIsConstantBeyondThem) {
  // The keys are out of order on purpose, because the constructor has to sort them.
  const Curve curve({{2, 1, 0, 0}, {0, 5, 0, -4}, {1, 3, -2, 1}});
  EXPECT_FLOAT_EQ(curve.At(-1), 5);
  EXPECT_FLOAT_EQ(curve.At(0), 5);
  // Halfway, the values average to (5 + 3) / 2 = 4, and the slopes add (out - in) / 8 = (-4 + 2) /
  // 8, which gives 3.75.
  EXPECT_FLOAT_EQ(curve.At(0.5f), 4 + (-4 + 2) / 8.0f);  // the slopes affect the midpoint
  EXPECT_FLOAT_EQ(curve.At(1), 3);
  EXPECT_FLOAT_EQ(curve.At(9), 1);
  EXPECT_FLOAT_EQ(curve.LastTime(), 2);

  EXPECT_FLOAT_EQ(Curve::Linear(1, 10, 3, 20).At(1.5f), 12.5f);
  EXPECT_FLOAT_EQ(Curve::EaseInOut(0, 0, 2, 8).At(0.5f), 1.25f);
  EXPECT_FLOAT_EQ(Curve::Constant(7).At(123), 7);
  EXPECT_FLOAT_EQ(Curve().At(1), 0);
}

TEST(Curve, IsWrittenAsAListOfKeys) {
  const FieldType* type = FieldTypeOf<Curve>();
  const auto read = [type](const char* text, Curve& into) { return type->Read(&into, ReadJson(text).value, nullptr); };
  Curve curve;
  ASSERT_TRUE(read("[[0, 0], [0.5, 2], [1, 1]]", curve));
  EXPECT_FLOAT_EQ(curve.At(0.25f), 1);
  EXPECT_FLOAT_EQ(curve.At(0.75f), 1.5f);
  for (const char* broken : {"[[0]]", "[[0, 1, 2]]", "[[0, \"1\"]]", "5"}) EXPECT_FALSE(read(broken, curve)) << broken;

  Curve copy;
  // Write puts out all four numbers of a key, so the copy takes over its slopes instead of
  // deriving them.
  ASSERT_TRUE(type->Read(&copy, type->Write(&curve), nullptr));
  EXPECT_EQ(copy, curve);
}

}  // namespace
}  // namespace engine
