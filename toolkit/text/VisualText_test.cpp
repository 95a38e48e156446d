#include "toolkit/text/VisualText.h"

#include <gtest/gtest.h>

namespace toolkit {
namespace {

TEST(VisualTextTest, PutsCharactersIntoVisualOrder) {
  struct Case {
    std::u16string_view logical, visual;
    std::vector<int> from;
  };
  for (const Case& testCase : std::initializer_list<Case>{
           {u"abc", u"abc", {0, 1, 2}},
           {u"אב(12)\nג", u"(12)בא\nג", {5, 3, 4, 2, 1, 0, 6, 7}},
           {u"בּא", u"אבּ", {2, 0, 1}},                                   // the dot stays with its character
           {u"سلَا", u"\uFEFC\u064E\uFEB3", {1, 2, 0}},                  // lam and alef are one
           {u"a\U0001F600: א", u"א :\U0001F600a", {5, 4, 3, 1, 2, 0}},  // a foreign name begins the line
           {u"+10 a", u"+10 a", {0, 1, 2, 3, 4}},
           {u"", u"", {}},
       }) {
    const VisualText visual = ToVisual(testCase.logical);
    EXPECT_EQ(visual.text, testCase.visual);
    EXPECT_EQ(visual.logicalIndices, testCase.from);
  }
}

}  // namespace
}  // namespace toolkit
