/*
 * Checks the button and its view on real scene objects. The fixture creates one button per test,
 * and the tests read the labels and parts by their paths in the prefab. They cover the texts and
 * colors of the modes, click reporting, resizing, shrinking of long texts, and a view that is
 * rendered twice.
 */
#include "client/ui/kit/CTAButton.h"

#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/KitTest.h"
#include "client/ui/kit/StyleGuide.h"

namespace {

using Mode = CTAButton::Mode;
using Style = CTAButton::Style;

struct CTAButtonTest : KitTest {
  toolkit::Label& Label(const std::string& path) { return *button->Owner().Find(path)->Get<toolkit::Label>(); }
  // Taps once and returns how many clicks were reported. The test must first set a click callback
  // that increments presses; otherwise the result is 0.
  int PressedTimes() {
    const int before = presses;
    TapOn(button->Owner());
    return presses - before;
  }
  int presses = 0;
  CTAButton* button = StyleGuide::AddCtaButton(*windows->GetUiRoot());
};

TEST_F(CTAButtonTest, FillsLayoutOfEachMode) {
  button->SetMode(Mode::OneLine);
  button->SetState("Buy", "100", "icn_pembrookpoint_01", Style::Insufficient);
  EXPECT_EQ(Label("OneLine/Label1").Text(), "Buy");
  // OneLine doesn't show the price, so its label keeps the normal color although the style is
  // Insufficient.
  EXPECT_EQ(Label("OneLine/Label1").GetColor(), StyleGuide::ctatext());
  // Changes the label without the button knowing. The same texts are set again below, so the label
  // is restored just because SetMode marks the layout as dirty.
  Label("OneLine/Label1").SetText("Sell");
  button->SetMode(Mode::OneLine);
  button->SetState("Buy", "100", "icn_pembrookpoint_01", Style::Insufficient);
  EXPECT_EQ(Label("OneLine/Label1").Text(), "Buy");

  button->SetMode(Mode::OneLineWithIcon);
  button->SetState("Buy", "100", "icn_pembrookpoint_01", Style::Insufficient);
  EXPECT_EQ(Label("OneLineWithIcon/Aligner/Label1").Text(), "Buy");
  // Here the single line is the price, so it turns red.
  EXPECT_EQ(Label("OneLineWithIcon/Aligner/Label1").GetColor(), StyleGuide::redDark());
  EXPECT_TRUE(button->Owner().Find("OneLineWithIcon/Aligner/Icon")->IsActive());
  EXPECT_FALSE(button->Owner().Find("OneLineWithIcon/Aligner/StrikeThroughLabel")->IsActive());

  button->SetMode(Mode::TwoLinesWithIcon);
  button->SetStateForPurchase("Buy", "80", {}, /*canBuyThrough=*/false, /*enoughCurrency=*/false,
                              /*showAsDisabled=*/false, "100");
  // canBuyThrough is false, which selects the Secondary colors. The first line keeps that scheme's
  // normal color, and the price in the second line is red.
  EXPECT_EQ(Label("TwoLinesWithIcon/Label1").GetColor(), StyleGuide::ctatextSecondary());
  EXPECT_EQ(Label("TwoLinesWithIcon/Aligner/Label2").GetColor(), StyleGuide::redDark());
  EXPECT_EQ(Label("TwoLinesWithIcon/Aligner/StrikeThroughLabel").Text(), "100");
  EXPECT_FALSE(button->Owner().Find("TwoLinesWithIcon/Aligner/Icon")->IsActive());
}

TEST_F(CTAButtonTest, ReportsClicksWhileVisible) {
  button->SetMode(Mode::OneLine);
  button->SetState("March");
  button->SetOnClickCallback([&] { ++presses; });
  EXPECT_EQ(PressedTimes(), 1);
  button->SetState("March", {}, {}, Style::Disabled);
  EXPECT_EQ(PressedTimes(), 1) << "a disabled button must report clicks, so that its screen can say why";
  button->SetVisible(false);
  EXPECT_EQ(PressedTimes(), 0);
  // Makes the button visible again, so that the missing click below can come just from the
  // disabled control.
  button->SetVisible(true);
  button->SetButtonEnabled(false);
  EXPECT_EQ(PressedTimes(), 0);
}

TEST_F(CTAButtonTest, ResizesItsParts) {
  button->SetDimensions(300, 80);
  // The width of 300 minus textBuff, which is 18.
  EXPECT_EQ(Label("OneLine/Label1").Width(), 282);
  // Half the size is (150, 40), and the badge sits 1 and 4 inside that corner.
  EXPECT_EQ(button->Owner().Find("NotifBadge")->LocalPosition(), engine::Vector3(149, 36, 0));
  // The height of 80 plus the shadow, 2 above and 6 below.
  EXPECT_EQ(button->Owner().Find("Button")->Get<toolkit::Widget>()->Height(), 88);
}

TEST_F(CTAButtonTest, ShrinksLongTextToFit) {
  button->SetMode(Mode::OneLineWithIcon);
  button->SetState("Jetzt beschleunigen", {}, "icn_pembrookpoint_01", Style::Active, {}, "1,500");
  button->SetWidth(200);
  game.RunFrames(3);
  const engine::Bounds row =
      toolkit::CalculateBounds(*button->Owner().Find("OneLineWithIcon/Aligner"), button->Owner());
  toolkit::Label& label = Label("OneLineWithIcon/Aligner/Label1");
  // The button is 200 wide around its center, so the row must stay between -100 and 100.
  EXPECT_GT(row.Min().x, -100);
  EXPECT_LT(row.Max().x, 100);
  EXPECT_LT(label.FinalFontSize(), 24);
}

TEST_F(CTAButtonTest, ViewUpdatesItsButton) {
  using ReactiveViewLayer::ViewContext;
  engine::SceneObject* root = Create("View");
  CTAButtonProperties props;
  props.bannerStyle = CTAButtonView::BannerStyle::FirstTimeRewards;
  props.width = 300;
  // The first round mounts the view, and the second updates it under the same id, so the new text
  // has to arrive through ComponentDidUpdate.
  for (const char* text : {"One", "Two"}) {
    props.label1 = text;
    ViewContext::RenderHierarchy(CTAButtonView::Element("Button", props), root);
    ASSERT_TRUE(Until([&] { return root->Find("Button/Banner"); }));
    game.RunFrames(2);
    EXPECT_EQ(root->Find("Button/OneLine/Label1")->Get<toolkit::Label>()->Text(), text);
    // -300 / 2 - 8 is -158. No height is set, so y is 0 / 2 + 10.
    EXPECT_EQ(root->Find("Button/Banner")->LocalPosition(), engine::Vector3(-158, 10, 0));
  }
}

}  // namespace
