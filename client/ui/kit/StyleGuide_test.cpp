/*
 * Checks the style guide's results at their limits: text wrapping, color rounding, rarity mapping,
 * device tiers, button positions and the debug layout. The fixture supplies the windows and the
 * waiting helper.
 */
#include "client/ui/kit/StyleGuide.h"

#include "client/ui/kit/CTAButton.h"
#include "client/ui/kit/KitTest.h"
#include "engine/render/QualitySettings.h"

namespace {

using StyleGuideTest = KitTest;

TEST_F(StyleGuideTest, FormatsProgress) {
  const std::string red = StyleGuide::ColorToHex(StyleGuide::red());
  const std::string green = StyleGuide::ColorToHex(StyleGuide::green());
  // Only the first number is colored, red while it is too small and green from equality on.
  EXPECT_EQ(StyleGuide::FormatProgressString(5, 10), "[c][" + red + "]5[-][/c]/10");
  EXPECT_EQ(StyleGuide::FormatProgressString(10, 10), "[c][" + green + "]10[-][/c]/10");
  // The slash isn't counted: "1,234" has 5 characters and "99" has 2, which stays below the limit
  // of 8.
  EXPECT_EQ(StyleGuide::FormatProgressString(1234, 99, false, 8, false), "1,234/99") << "7 characters must fit";
  EXPECT_EQ(StyleGuide::FormatProgressString(1234, 100, false, 8, false), "1,234\n/100") << "8 characters must wrap";
  EXPECT_EQ(StyleGuide::FormatProgressString(999, 1500, true, -1, false), "999/1.5K");
}

TEST_F(StyleGuideTest, FormatsColorsAsEightDigits) {
  // 0.01 * 255 = 2.55 rounds to 03, 2 is capped to FF, and 0.5 rounds up to 80.
  EXPECT_EQ(StyleGuide::ColorToHex({0.01f, 1, 2, 0.5f}), "03FFFF80");
  EXPECT_EQ(StyleGuide::FormatStringWithColor("a", {1, 0, 0, 1}), "[c][FF0000FF]a[-][/c]");
}

TEST_F(StyleGuideTest, MapsRaritiesToNumbersSpritesAndColors) {
  EXPECT_EQ(StyleGuide::GetRarityNum(ItemRarity::commodity), 1);
  EXPECT_EQ(StyleGuide::GetRarityNum(ItemRarity::currency), 0);
  EXPECT_EQ(StyleGuide::GetRarityRectSprite(ItemRarity::currency), nullptr);
  EXPECT_STREQ(StyleGuide::GetRarityBorderSpriteByInt(5), "ui_01_frameSquareLegendary_01");
  for (const int rating : {0, 1, 6}) EXPECT_EQ(StyleGuide::GetRarityByInt(rating), ItemRarity::common) << rating;
  EXPECT_EQ(StyleGuide::GetRarityColor(ItemRarity::currency).a, 0);
  EXPECT_EQ(StyleGuide::GetRarityColor(ItemRarity::epic), StyleGuide::GetRarityColor(4));
  EXPECT_THROW(StyleGuide::GetUnitTypeIcon(static_cast<UnitTrait>(4)), std::out_of_range);
}

TEST_F(StyleGuideTest, ClassifiesDevicesByShaderLevel) {
  // A reference to the global setting, so the loop changes it for the whole process and the old
  // value must be put back at the end. EXPECT macros don't leave the test, so a failed check still
  // gets there.
  int& level = engine::QualitySettings::Instance().maximumShaderLevel;
  const int usualLevel = level;
  for (const auto& [now, tier] : {std::pair(1200, "low"), {1201, "medium"}, {1299, "medium"}, {1300, "high"}}) {
    level = now;
    EXPECT_STREQ(StyleGuide::IsLowEndDevice() ? "low" : StyleGuide::IsHighEndDevice() ? "high" : "medium", tier) << now;
    EXPECT_EQ(StyleGuide::IsMediumEndDevice(), std::string_view(tier) == "medium");
  }
  level = usualLevel;
}

TEST_F(StyleGuideTest, PutsButtonsAtTheBottomOfAWindow) {
  CTAButton* button = StyleGuide::AddCtaButtonToWindow(*windows->GetUiRoot(), 3);
  EXPECT_EQ(button->Owner().Get<toolkit::Widget>()->Width(), 314);
  EXPECT_EQ(button->Owner().LocalPosition(), engine::Vector3(495, -223, 0));
  StyleGuide::AlignCtaBottomLeft(*button, 3, 10, 2);
  // Two extra units make the width 316, so x = -(1304 - 316) / 2 = -494, and the offset of 10
  // lifts y from -223 to -213.
  EXPECT_EQ(button->Owner().LocalPosition(), engine::Vector3(-494, -213, 0));
}

TEST_F(StyleGuideTest, ShowsAndHidesTheLayoutLines) {
  AddWindow("ForegroundOverlay", "DebugLayoutOverlay");
  auto* guide = engine::SceneObject::Create("StyleGuide")->Add<StyleGuide>();
  const auto isSeen = [&] { return !windows->GetStack(Layer("ForegroundOverlay")).empty(); };
  // The second round proves that the layout can be opened again after closing.
  for (const bool isOn : {true, false, true, false}) {
    guide->ToggleDebugWindowLayout();
    // Waits for both the handle and the window stack, as they need not change in the same frame.
    EXPECT_TRUE(Until([&] { return guide->IsOpenDebugWindowLayout() == isOn && isSeen() == isOn; }));
  }
}

}  // namespace
