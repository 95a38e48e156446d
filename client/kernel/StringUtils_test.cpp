/*
 * Checks four independent groups of helpers: parsing of configuration text, matrix decomposition,
 * numbering of texts and wrapping of indices. Failed parses are judged both by the value returned
 * and by the exact messages, which a LogForTest collects.
 */
#include "client/kernel/StringUtils.h"

#include <gmock/gmock.h>

#include "client/kernel/MathUtility.h"
#include "client/kernel/StringLookup.h"
#include "client/kernel/TransformUtils.h"
#include "engine/core/LogForTest.h"

using engine::Vector3;

TEST(StringUtils, ReadsVectorsFromConfiguration) {
  engine::LogForTest log;
  EXPECT_EQ(StringUtils::GetVectorFromConfigString(" 1, -2.5 ,+3e1"), Vector3(1, -2.5, 30));
  // A number may carry its sign at the end, stand in parentheses to mean a negative, or follow a
  // currency sign, so (2.5) reads as -2.5.
  EXPECT_EQ(StringUtils::GetVectorFromConfigString("1-,(2.5),¤ 3"), Vector3(-1, -2.5, 3));
  EXPECT_TRUE(engine::Near(StringUtils::GetQuaternionFromConfigString("0,90,0"), engine::AngleAxis(90, {0, 1, 0})));
  EXPECT_THAT(log.Take(), testing::IsEmpty());
  EXPECT_EQ(StringUtils::GetVectorFromConfigString("1,2"), Vector3(0));
  // The leading 1 is a valid number, yet it is discarded and the whole vector becomes zero.
  EXPECT_EQ(StringUtils::GetVectorFromConfigString("1,x,3"), Vector3(0));
  EXPECT_EQ(StringUtils::GetQuaternionFromConfigString(""), engine::kNoRotation);
  // "1,2" is logged twice, by the splitting step and by the vector step, while "1,x,3" has three
  // parts and gets only the second message.
  EXPECT_THAT(log.Take(), testing::ElementsAre("Input string is malformed. Should be x,y,z but was:1,2",
                                               "Vector string is malformed. Should be x,y,z but was:1,2",
                                               "Vector string is malformed. Should be x,y,z but was:1,x,3",
                                               "Quaternion string is malformed. Should be x,y,z but was:"));
  EXPECT_TRUE(Extensions::CaseInsensitiveContains("Große ÄPFEL", "äpfel"));
}

TEST(TransformUtils, DecomposesMatrices) {
  const Vector3 position(1, 2, 3), scale(2, 3, 4);
  const engine::Quaternion rotation = engine::FromEuler({10, 20, 30});
  Vector3 localPosition, localScale;
  engine::Quaternion localRotation;
  TransformUtils::DecomposeMatrix(engine::Compose(position, rotation, scale), localPosition, localRotation, localScale);
  EXPECT_TRUE(engine::Near(localPosition, position));
  EXPECT_TRUE(engine::Near(localRotation, rotation));
  EXPECT_TRUE(engine::Near(localScale, scale));
  EXPECT_EQ(TransformUtils::TranslationMatrix(position), engine::Compose(position, engine::kNoRotation, Vector3(1)));
}

TEST(StringLookup, MapsTextsToNumbers) {
  StringLookup lookup;
  EXPECT_EQ(lookup.Add("a"), 1);
  EXPECT_EQ(lookup.Add("b"), 2);
  EXPECT_EQ(lookup.Add("a"), 1);
  EXPECT_EQ(lookup.Add(""), StringLookup::INVALID);
  EXPECT_EQ(lookup.Get(2), "b");
  // Two different texts give a count of 3, which is also the first number that Get rejects.
  EXPECT_EQ(lookup.Count(), 3);
  EXPECT_THROW(lookup.Get(3), std::out_of_range);
}

TEST(MathUtility, WrapsListIndices) {
  EXPECT_EQ(MathUtility::ClampListIndex(-1, 5), 4);
  EXPECT_EQ(MathUtility::ClampListIndex(7, 5), 2);
  // In C++, -11 % 5 is -1, so 5 is added after the remainder to reach 4; adding 5 once to -11
  // would leave -6.
  EXPECT_EQ(MathUtility::ClampListIndex(-11, 5), 4);
}
