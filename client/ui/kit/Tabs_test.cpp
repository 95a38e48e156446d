/*
 * Checks tabs and tags in a running UI: where they are placed, what a tap changes and reports, and
 * what survives when a view is rendered again. The tab tests mostly build the same three tabs
 * through Make and then read positions or visible parts from the scene. Expected coordinates
 * follow from the width of 100 and the margin of 10 that Make passes.
 */
#include "client/ui/kit/KitTest.h"
#include "client/ui/kit/NoxTabsView.h"
#include "client/ui/kit/NoxTag.h"
#include "client/ui/kit/NoxTagsModal.h"

namespace {

struct TabsTest : KitTest {
  TabsWidget& Make(TabsWidget::Alignment alignment, TabsStyle style = TabsStyle::HorizontalButtons) {
    return *TabsWidget::CreateTabs({{"A", "One"}, {"B", "Two"}, {"C", "Three"}}, *windows->GetUiRoot(), 100, 48, 10, 21,
                                   alignment, style);
  }
  static std::vector<float> Positions(const TabsWidget& tabs) {
    std::vector<float> positions;
    for (int i = 0; i < tabs.GetTabCount(); ++i) positions.push_back(tabs.GetTab(i)->Owner().LocalPosition().x);
    return positions;
  }
  // Looks at whether the part is really being rendered, which shows the state of the tab as the
  // player sees it.
  static bool IsSeen(const NoxTab* tab, const char* part) {
    return tab->GetFace().Find(part)->Get<toolkit::Widget>()->IsRendering();
  }
};

TEST_F(TabsTest, StandInARow) {
  using enum TabsWidget::Alignment;
  EXPECT_EQ(Positions(Make(Center)), (std::vector<float>{-110, 0, 110}));
  // Left: the first tab stands at margin + half a width = 10 + 50 = 60, and each further one 100 +
  // 10 to the right.
  EXPECT_EQ(Positions(Make(Left)), (std::vector<float>{60, 170, 280}));
  // Right: 100 - 320 - 2.5 * 10 = -245 for the first tab.
  EXPECT_EQ(Positions(Make(Right)), (std::vector<float>{-245, -135, -25}));
  TabsWidget& bar = Make(Center, TabsStyle::HorizontalBar);
  // A bar ignores the margin of 10, so the tabs are exactly 100 apart.
  EXPECT_EQ(Positions(bar), (std::vector<float>{-100, 0, 100}));
  bar.GetTab(0)->SetVisible(false);
  bar.Reposition();
  EXPECT_FALSE(bar.GetTab(0)->Owner().IsActive());
  // Two visible tabs are 200 wide together, so the first of them stands at (100 - 200) / 2 = -50.
  EXPECT_EQ(bar.GetTab(1)->Owner().LocalPosition().x, -50);
  // With tab 0 hidden, tab 1 is the first visible one and takes over the left divider.
  EXPECT_TRUE(IsSeen(bar.GetTab(1), "DividerLeft"));
  EXPECT_FALSE(IsSeen(bar.GetTab(2), "DividerLeft"));
}

TEST_F(TabsTest, TextKeepsTheRequestedSize) {
  const TabsWidget& tabs = Make(TabsWidget::Alignment::Center);
  game.RunFrames(3);
  EXPECT_EQ(tabs.GetTab(0)->GetFace().Find("OneLine/LabelSelected")->Get<toolkit::Label>()->FontSize(), 21)
      << "the style of the label must not replace the size";
}

TEST_F(TabsTest, ReportEveryTapAndShowSelection) {
  TabsWidget& tabs = Make(TabsWidget::Alignment::Center);
  std::string tapped;
  tabs.OnClickTab += [&](const NoxTab* tab) { tapped += tab->Info().id; };
  TapOn(tabs.GetTab(1)->Owner());
  TapOn(tabs.GetTab(1)->Owner());
  // The second tap changes no selection but must be reported as well, hence two letters.
  EXPECT_EQ(tapped, "BB");
  EXPECT_TRUE(IsSeen(tabs.GetTab(1), "TabSelected"));
  EXPECT_FALSE(IsSeen(tabs.GetTab(0), "TabSelected"));
  // The indexes end at 2, and forcing does not make 3 valid.
  EXPECT_FALSE(tabs.SetSelected(3, true));
}

// The listener moves the tapped tab while its tap is still being handled. The button offset from
// AddTab must not bring it back to its old place afterwards, so the test waits 30 frames before it
// looks. Two tabs with a margin take 210, which puts the first at (100 - 210) / 2 = -55.
TEST_F(TabsTest, KeepNewPositionWhenMovedByTap) {
  TabsWidget& tabs = Make(TabsWidget::Alignment::Center);
  tabs.OnClickTab += [&](const NoxTab*) {
    tabs.GetTab(0)->SetVisible(false);
    tabs.Reposition();
  };
  TapOn(tabs.GetTab(1)->Owner());
  game.RunFrames(30);
  EXPECT_EQ(tabs.GetTab(1)->Owner().LocalPosition(), engine::Vector3(-55, 0, 0));
}

TEST_F(TabsTest, KeepSelectionWhenViewChangesTitles) {
  using ReactiveViewLayer::ViewContext;
  engine::SceneObject* root = Create("View");
  NoxTabsProperties props;
  props.tabWidth = 100;
  props.tabHeight = 48;
  props.fontSize = 21;
  const auto show = [&](std::vector<TabInfo> tabs) {
    props.tabInfos = std::move(tabs);
    ViewContext::RenderHierarchy(NoxTabsView::Element("Tabs", props), root);
    game.RunFrames(3);
    return root->Find("Tabs/Tabs");
  };
  const engine::SceneObject* tabs = show({{"A", "One"}, {"B", "Two"}});
  TapOn(*tabs->Find("B"));
  // The ids stay the same and only the titles differ, so the selection of B must survive.
  tabs = show({{"A", "Eins"}, {"B", "Zwei"}});
  EXPECT_TRUE(IsSeen(tabs->Find("B")->Get<NoxTab>(), "TabSelected"));
  EXPECT_EQ(tabs->Find("B/Face/OneLine/LabelSelected")->Get<toolkit::Label>()->Text(), "Zwei");
  props.tabWidth = 200;
  tabs = show({{"A", "Eins"}, {"B", "Zwei"}});
  // With a width of 200, the two centered tabs stand at -100 and 100.
  EXPECT_EQ(tabs->Find("B")->LocalPosition().x, 100);
  tabs = show({{"A", "Eins"}, {"B", "Zwei"}, {"C", "Drei"}});
  ASSERT_TRUE(tabs->Find("C"));
  // A tab more is a different set of tabs, and the selection starts again at the first.
  EXPECT_TRUE(IsSeen(tabs->Find("A")->Get<NoxTab>(), "TabSelected"));
}

TEST_F(TabsTest, TagsWrapIntoRows) {
  auto* container = Create("Tags")->Add<toolkit::Widget>();
  NoxTag::CreateTagsLeftAligned(*container, {"battle", "battle", "battle"}, 10);
  const auto tag = [&](std::size_t i) { return container->Owner().Child(i); };
  const int width = tag(0)->Get<NoxTag>()->width();
  // Goes from the last tag to the first, so that removing one does not shift the indexes of those
  // still to be removed.
  for (std::size_t i = 3; i-- > 0;) engine::DestroyNow(tag(i));
  // Room for two tags with their gaps of 10; the third has to wrap.
  container->SetWidth(2 * (width + 10));
  NoxTag::CreateTagsLeftAligned(*container, {"battle", "battle", "battle"}, 10);
  EXPECT_EQ(tag(1)->LocalPosition().y, tag(0)->LocalPosition().y) << "the second tag must still fit into the first row";
  EXPECT_LT(tag(2)->LocalPosition().y, tag(0)->LocalPosition().y);
  EXPECT_EQ(tag(2)->LocalPosition().x, 0);
}

TEST_F(TabsTest, TagsModalButtonCallsBackAndCloses) {
  bool isDone = false;
  const Hux::WindowInfoPtr modal =
      NoxTagsModal::Open("Sahri Reedwalker", {"battle", "wood"}, "Details", [&] { isDone = true; });
  Settle();
  game.SavePicture("build/pictures/tags.png");
  Tap("Modal", "Body/CtaContainer/CTAButton(Clone)/Button");
  EXPECT_TRUE(isDone);
  Settle();
  EXPECT_FALSE(IsOpen(modal));
}

}  // namespace
