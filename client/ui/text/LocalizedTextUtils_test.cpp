/*
 * Checks where lines break, what happens to text that is too wide or too high, how right-to-left
 * labels are reordered, and that styles survive a round trip through RtLTextInfo. The wrapping
 * tests set up the shared TextMeasurer and the current language, then compare the wrapped text and
 * its measurements. Widths come from sample strings instead of fixed numbers, so the expectations
 * follow the metrics of the default font.
 */
#include "client/ui/text/LocalizedTextUtils.h"

#include <gtest/gtest.h>

#include <numeric>

#include "client/core/text/Localizer.h"
#include "client/ui/text/RtLTextInfo.h"
#include "engine/core/Text.h"
#include "engine/scene/World.h"
#include "toolkit/text/Label.h"
#include "toolkit/text/LabelConfig.h"

namespace Hux::UI {
namespace {

using toolkit::TextMeasurer;

struct WrapTest : testing::Test {
  WrapTest() {
    measurer = TextMeasurer();
    measurer.font = toolkit::TrueTypeFont::Default();
    measurer.fontSize = 20;
  }
  // The measurer and the language are global, so later tests would inherit them without this.
  ~WrapTest() override {
    measurer = TextMeasurer();
    Localizer::SetCurrentLanguage(Language::Unknown);
  }
  std::string Wrap(std::string_view text, std::string_view widest, Language language = Language::English) {
    Localizer::SetCurrentLanguage(language);
    // The rectangle is just wide enough for `widest`, rounded up, with one unit to spare.
    measurer.rectWidth = static_cast<int>(std::ceil(WidthOf(widest))) + 1;
    LocalizedTextUtils::WrapText(text, {}, result);
    return result.text;
  }
  float WidthOf(std::string_view text) const {
    float width = 0;
    char32_t previous = 0;
    for (std::size_t at = 0; at < text.size();) {
      const char32_t character = engine::NextCharacter(text, at);
      // Passes the previous character along with the current one, since the width of a glyph may
      // depend on its neighbor, and remembers the current one for the next round.
      width += measurer.GlyphWidth(character, std::exchange(previous, character));
    }
    return width;
  }

  engine::World world;
  TextMeasurer& measurer = TextMeasurer::Shared();
  toolkit::WrappedText result;
};

// Tags take no width, and a line may end after a hyphen. The Chinese comma must not start a line,
// so the character before it moves down too, although four would fit. Latin letters and digits
// stay together, and Thai breaks between words even if the language is English. Splitting the word
// "abcdefgh" counts as not fitting.
TEST_F(WrapTest, BreaksLinesByTheRulesOfTheLanguage) {
  struct {
    Language language;
    const char *text, *widest, *lines;
    bool fits = true;
  } const cases[] = {
      {Language::English, "one two three", "one two", "one two\nthree"},
      {Language::English, "one two\nthree", "one two", "one two\nthree"},
      {Language::English, "half-time", "half-t", "half-\ntime"},
      {Language::English, "a [b]bold[/b] word", "a bold", "a [b]bold[/b]\nword"},
      {Language::English, "abcdefgh", "abcd", "abc\ndefg\nh", false},
      {Language::ChineseSimplified, "我们走吧，好的", "我们走吧", "我们走\n吧，好的"},
      {Language::ChineseSimplified, "代码AB12是", "代码AB", "代码\nAB12\n是"},
      {Language::Japanese, "そうだねー、はい", "そうだね", "そうだ\nねー、は\nい"},
      {Language::English, "ok そうだねー、はい", "そうだね", "ok そう\nだねー、\nはい"},
      {Language::English, "เชื่อมต่อเซิร์ฟเวอร์ไม่ได้", "เชื่อมต่อเซิร์", "เชื่อมต่อ\nเซิร์ฟเวอร์\nไม่ได้"},
      {Language::Thai, "เชื่อมต่อเซิร์ฟเวอร์ไม่ได้", "เชื่อมต่อเซิร์", "เชื่อมต่อ\nเซิร์ฟเวอร์\nไม่ได้"},
  };
  for (const auto& at : cases) {
    EXPECT_EQ(Wrap(at.text, at.widest, at.language), at.lines);
    EXPECT_EQ(result.fits, at.fits) << at.text;
    EXPECT_LE(result.widthUsage, 1) << at.text;
  }
}

TEST_F(WrapTest, CutsLinesThatDoNotFit) {
  // Leaves room for two of the three lines, so the last one is cut.
  measurer.rectHeight = static_cast<int>(measurer.FinalLineHeight() * 2);
  EXPECT_EQ(Wrap("one two three", "three"), "one\ntwo");
  EXPECT_FALSE(result.fits);
  toolkit::labelConfig.ActiveResizeStrategy = toolkit::ResizeStrategy::CUSTOM_SCALE_DOWN;
  EXPECT_EQ(Wrap("one two three", "three"), "one\ntwo\nthree");
  EXPECT_FALSE(result.fits);
  // Scaling down keeps all three lines and reports how far they exceed the room for two: 3 / 2 =
  // 1.5.
  EXPECT_FLOAT_EQ(result.heightUsage, 1.5f);
  toolkit::labelConfig = {};
  // Calls WrapText directly below, because Wrap would set the width again.
  measurer.rectWidth = 0;
  EXPECT_FALSE(LocalizedTextUtils::WrapText("one", {}, result));
  EXPECT_EQ(result.text, "");
}

TEST_F(WrapTest, RightToLeftLabelsStartInTheFirstLine) {
  auto& label = *engine::SceneObject::Create("Label")->Add<toolkit::Label>();
  label.SetText("אבג [FF0000]דהו[-] Iron Fleet זח");
  measurer.rectWidth = static_cast<int>(std::ceil(WidthOf("אבג דהו Iron"))) + 2;
  Localizer::SetCurrentLanguage(Language::Arabic);
  LocalizedTextUtils::WrapTextRightToLeft(label, result);
  // The first line holds the first two Hebrew words and "Iron". Read from the right they keep
  // their order, while Latin words keep their letters from left to right.
  EXPECT_EQ(result.text, "Iron [FF0000]והד[-] גבא\nחז Fleet");
  EXPECT_TRUE(result.isVisual && result.fits);

  label.SetText("אב גד-וזח");
  measurer.rectWidth = static_cast<int>(std::ceil(WidthOf("גד-וז"))) + 2;
  LocalizedTextUtils::WrapTextRightToLeft(label, result);
  EXPECT_EQ(result.text, "בא\nזו-דג\nח") << "a word longer than a line must fill it";
  EXPECT_TRUE(result.fits);
}

TEST(BBSEncodingTest, StylesSurviveDecodingAndEncoding) {
  const auto states =
      BBSEncoding::CreateTextState("a[FF0000]b[0000FF80]c[-][-]d[sup]e[sub]f[/sub][url=x]g[/url]\U0001F600");
  // The emoji takes two UTF-16 units, so there are nine styles for eight visible characters. Here
  // each character uses the style at its own index.
  std::vector<int> indexes(states.size());
  std::iota(indexes.begin(), indexes.end(), 0);
  EXPECT_EQ(BBSEncoding::CreateBBSText({u"abcdefg\U0001F600", indexes, states}),
            "a[FF0000]b[0000FF80]c[-][-]d[sup]e[/sup][sub]f[/sub]g\U0001F600");
}

}  // namespace
}  // namespace Hux::UI
