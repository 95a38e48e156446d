/*
 * Checks what a label takes from a named style, which styles are accepted, and how fonts follow
 * the current language. The fixture puts two styles into a live manager, and the tests then only
 * name a style on a label and read back the label's properties. The last test uses no styles: it
 * sets up the font components directly and switches the language of Localizer, whose current
 * language is shared state.
 */
#include "client/ui/text/UILabelStylesManager.h"

#include "client/core/data/JSON.h"
#include "client/core/text/Localizer.h"
#include "client/ui/text/FontLocalizer.h"
#include "client/ui/text/FontSelector.h"
#include "engine/assets/Resources.h"
#include "toolkit/core/WidgetTest.h"

namespace Hux::UI {
namespace {

using engine::Color;
using engine::Vector2;
using toolkit::FontStyle;
using toolkit::Label;

// Color channels count up to 255 and a missing one is full, so {"r": 51} is expected as (0.2, 1,
// 1, 1), because 51 / 255 = 0.2. The fraction of the font size is dropped, 31.7 giving 31, and the
// missing y of the offset becomes 0.
const char* const kLoudStyle =
    R"({"styleName": "loud", "fontAsset": "UI/Fonts/Text", "fontSize": 31.7, "fontStyle": "bold",
  "fontColor": {"r": 0}, "gradientColors": [{"g": 0}, {"b": 0}],
  "effect": {"style": "Outline8", "color": {"r": 51}, "offset": {"x": 2}}})";

struct UILabelStylesManagerTest : toolkit::WidgetTest {
  // The members below are initialized before this body runs, so the manager already exists here.
  // "quiet" has a font, which makes it valid, but its other values are incomplete or unknown.
  UILabelStylesManagerTest() {
    styles->SetLabelStyle(LabelStyleData(JSON::Parse(kLoudStyle)));
    styles->SetLabelStyle(LabelStyleData(JSON::Parse(
        R"({"styleName": "quiet", "fontAsset": "UI/Fonts/Text", "gradientColors": [{}], "fontStyle": "odd", "effect": {}})")));
  }
  UILabelStylesManager* styles = engine::SceneObject::Create("Styles")->Add<UILabelStylesManager>();
  Label* label = Make<Label>("Label", {0, 0}, {300, 50});
};

TEST_F(UILabelStylesManagerTest, LabelsTakeTheValuesOfTheirStyle) {
  label->SetLabelStyleName("loud");
  EXPECT_NE(dynamic_cast<FontLocalizer*>(label->CustomFont()), nullptr);
  EXPECT_EQ(label->FontSize(), 31);
  EXPECT_EQ(label->GetFontStyle(), FontStyle::Bold);
  EXPECT_EQ(label->GetColor(), (Color{0, 1, 1, 1}));
  EXPECT_TRUE(label->HasGradient());
  EXPECT_EQ(label->GradientBottom(), (Color{1, 1, 0, 1}));
  EXPECT_EQ(label->GetEffect(), Label::Effect::Outline8);
  EXPECT_EQ(label->EffectColor(), (Color{0.2f, 1, 1, 1}));
  EXPECT_EQ(label->EffectDistance(), Vector2(2, 0));
  EXPECT_TRUE(styles->MatchesStyle(*label, "loud"));
  // The style's offset is 2, so a match at 2.4 shows that offsets are not compared exactly.
  label->SetEffectDistance({2.4f, 0});
  EXPECT_TRUE(styles->MatchesStyle(*label, "loud"));
  label->SetFontSize(30);
  EXPECT_FALSE(styles->MatchesStyle(*label, "loud"));

  // The size is still 30 from the step above, not the 31 of "loud", so the check below can tell a
  // kept size from one set by a style.
  label->SetLabelStyleName("quiet");
  EXPECT_EQ(label->FontSize(), 30) << "a style without a font size must leave that of the label";
  EXPECT_EQ(label->GetFontStyle(), FontStyle::Normal);
  EXPECT_EQ(label->GetEffect(), Label::Effect::None);
  EXPECT_EQ(label->GradientBottom(), (Color{1, 1, 0, 1})) << "a style with only one color must not set a gradient";

  label->SetLabelStyleName("loud");
  // Set after the style, this color holds until the label starts in the first frame, which applies
  // the style again.
  label->SetColor({1, 0, 0, 1});
  game.RunFrames(1);
  EXPECT_EQ(label->GetColor(), (Color{0, 1, 1, 1})) << "a style's color must replace the label's own at its start";
}

TEST_F(UILabelStylesManagerTest, SkipsStylesWithoutAFont) {
  // The fixture never adds "title", so it has to come from the styles file.
  EXPECT_TRUE(styles->LabelStyleExists("title"));
  EXPECT_FALSE(LabelStyleData(JSON::Parse(R"({"styleName": "a"})")).IsValid());
  EXPECT_FALSE(LabelStyleData(JSON::Parse(R"({"styleName": "a", "fontAsset": "Props/Fir"})")).IsValid());
  // Reading the file again drops styles that were set in code, such as "loud".
  styles->RefreshStyleData();
  EXPECT_FALSE(styles->LabelStyleExists("loud"));
}

TEST_F(UILabelStylesManagerTest, FontsFollowTheLanguage) {
  const auto font = [](const char* address) { return engine::resources::Load<toolkit::TrueTypeFont>(address); };
  auto* localizer = engine::SceneObject::Create("Fonts")->Add<FontLocalizer>();
  auto* selector = localizer->Owner().Add<FontSelector>();
  auto* front = localizer->Owner().Add<FontSelector>();
  // `front` gets no fonts of its own, so it can find the Japanese one only through its
  // replacement.
  front->replacement = selector;
  localizer->defaultFontPath = selector->defaultFontPath = "Text";
  localizer->Fonts =
      selector->Fonts = {{Language::Japanese, "TextJapanese", {1, 2}}, {Language::Thai, "no such font", {}}};

  Localizer::SetCurrentLanguage(Language::Japanese);
  EXPECT_EQ(localizer->GetTrueTypeFont(), font("TextJapanese"));
  EXPECT_EQ(localizer->Spacing(), Vector2(1, 2));
  EXPECT_EQ(front->SelectedTrueTypeFont(), font("TextJapanese"));
  Localizer::SetCurrentLanguage(Language::Thai);
  EXPECT_EQ(localizer->GetTrueTypeFont(), font("TextJapanese")) << "the last font must stay when one is missing";
  // English has no entry in the list, so the default font returns and the spacing of (1, 2) goes
  // back to zero.
  Localizer::SetCurrentLanguage(Language::English);
  EXPECT_EQ(localizer->GetTrueTypeFont(), font("Text"));
  EXPECT_EQ(localizer->Spacing(), Vector2(0));
  EXPECT_FALSE(localizer->IsBitmap());
}

}  // namespace
}  // namespace Hux::UI
