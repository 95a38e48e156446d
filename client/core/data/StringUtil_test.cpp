#include "client/core/data/StringUtil.h"

#include <gtest/gtest.h>

#include "client/core/data/InternedString.h"
#include "client/core/data/StringBuilderExtension.h"
#include "client/core/data/StringBuilderPool.h"

namespace Hux {
namespace {

TEST(StringUtil, CleansSplitsAndFormatsTexts) {
  EXPECT_EQ(StringUtil::SafeKey("Hello World!"), "helloworld");
  EXPECT_EQ(StringUtil::SafeKey("Level_2/Böss"), "level_2/bss");
  EXPECT_EQ(StringUtil::SafeKey("Über-1", "üb"), "üb");
  EXPECT_EQ(StringUtil::Possesive("boss"), "boss'");
  EXPECT_EQ(StringUtil::Possesive("cat"), "cat's");
  EXPECT_EQ(StringUtil::Split("a||b|", '|'), (std::vector<std::string>{"a", "", "b", ""}));
  EXPECT_EQ(StringUtil::Split("", '|'), std::vector<std::string>());
  enum Bits { None, A, B, C = 4, All = 7 };
  EXPECT_EQ(StringUtil::FormatBitMask<Bits>(4), "C|All");
  EXPECT_EQ(StringUtil::FormatBitMask<Bits>(0), "None");
}

TEST(StringBuilderPool, ReusesStringsThatHaveNotGrownLarge) {
  std::string sb = StringBuilderPool::Acquire("text");
  EXPECT_GE(sb.capacity(), StringBuilderPool::BUILDER_CAPACITY);
  const void* memory = sb.data();
  EXPECT_EQ(StringBuilderPool::ReleaseAndReturn(std::move(sb)), "text");
  sb = StringBuilderPool::Acquire();
  EXPECT_EQ(sb.data(), memory);
  EXPECT_EQ(sb, "");
  sb.resize(5000);
  memory = sb.data();
  StringBuilderPool::Release(std::move(sb));
  EXPECT_NE(StringBuilderPool::Acquire().data(), memory);
}

TEST(StringBuilderExtension, FindsAndInsertsRanges) {
  using Extension::StringBuilderExtension;
  const std::string commas = "a,b,c";
  EXPECT_EQ(StringBuilderExtension::IndexOf(commas, ',', 0), 1);
  EXPECT_EQ(StringBuilderExtension::IndexOf(commas, ',', 2), 3);
  EXPECT_EQ(StringBuilderExtension::IndexOf(commas, ',', 3), -1);
  const auto inserted = [](int at, int from, int length) {
    std::string text = "abcdef";
    StringBuilderExtension::Insert(text, at, "XYZ", from, length);
    return text;
  };
  EXPECT_EQ(inserted(4, 0, 2), "abcdXYef");
  EXPECT_EQ(inserted(6, 1, 2), "abcdefYZ");
  for (const auto& [at, from, length] : {std::tuple(7, 0, 2), {-1, 0, 2}, {0, 2, 2}, {0, 0, 0}}) {
    EXPECT_EQ(inserted(at, from, length), "abcdef");
  }
  std::u16string text = u"ab";
  StringBuilderExtension::Append(text, std::u16string(u"xyz"), 1, 2);
  EXPECT_EQ(text, u"abyz");
}

TEST(InternedString, SharesEqualTexts) {
  const auto a = InternedString::ReadJson("some text");
  const auto b = InternedString::ReadJson("some text");
  EXPECT_EQ(std::string_view(a).data(), std::string_view(b).data());
  EXPECT_EQ(std::string_view(InternedString::ReadJson(12.5)), "12.5");
  EXPECT_EQ(std::string_view(InternedString::ReadJson(nullptr)).data(), nullptr);
}

}  // namespace
}  // namespace Hux
