/*
 * Checks which brackets count as tags, how long each tag is, and that stripping leaves all other
 * text as it was.
 */
#include "toolkit/text/Markup.h"

#include <gtest/gtest.h>

namespace toolkit {
namespace {

TEST(MarkupTest, TellsTagsFromOtherBrackets) {
  struct Case {
    std::string_view text;
    TagKind kind;
    std::size_t length;
  };
  // Named tags must be in lower case, but color digits may have either. The minus in [-12345] is
  // no digit, although the length would fit a color.
  for (const Case& testCase : std::initializer_list<Case>{
           {"[b]x", TagKind::Bold, 3},
           {"[/sub]", TagKind::SubscriptEnd, 6},
           {"[-]", TagKind::ColorEnd, 3},
           {"[80]", TagKind::Color, 4},
           {"[ff8800]x", TagKind::Color, 8},
           {"[FF8800cc]", TagKind::Color, 10},
           {"[url=http://a.b/?c=[1]]x", TagKind::Link, 22},
           {"[url=open", TagKind::Link, 9},
           {"[/url]", TagKind::Link, 6},
           {"[B]", TagKind::None, 0},
           {"[ff88zz]", TagKind::None, 0},
           {"[-12345]", TagKind::None, 0},
           {"[ALLY] name", TagKind::None, 0},
           {"[", TagKind::None, 0},
           {"x[b]", TagKind::None, 0},
       }) {
    const Tag tag = TagAt(testCase.text, 0);
    EXPECT_EQ(tag.kind, testCase.kind) << testCase.text;
    EXPECT_EQ(tag.length, testCase.length) << testCase.text;
  }
  // Hexadecimal 80 is 128, so alpha is 128 / 255.
  EXPECT_EQ(TagAt("a[FF000080]", 1).color, (engine::Color{1, 0, 0, 128 / 255.0f}));
}

TEST(MarkupTest, StripsOnlyTags) {
  // The Ü takes two bytes, which must both be kept.
  EXPECT_EQ(StripTags("[ALLY] [b]Ünal[/b] [00ff00]wins[-] [sic]"), "[ALLY] Ünal wins [sic]");
}

}  // namespace
}  // namespace toolkit
