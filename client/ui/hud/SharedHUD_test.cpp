/*
 * Checks the layout of the window header and of the commander bar in a running test game. The
 * tests render an element under a root object, let a few frames pass and then compare positions or
 * active states. Expected positions at the screen edges come from ScreenRatioManager, so they
 * follow each change of size.
 */
#include "client/ui/hud/SharedHUD.h"

#include "client/modes-extra/ave/screens/AvECommanderSelectBarView.h"
#include "client/ui/kit/KitTest.h"
#include "client/ui/view/ViewContext.h"

namespace {

using engine::Vector3;
using ReactiveViewLayer::ViewContext;

struct HeaderTest : KitTest {
  engine::SceneObject& Show(const WindowHeader::Properties& header) {
    EXPECT_TRUE(
        Render(ViewContext::Element<WindowHeader>("Header", "UI/SharedComponents/HUD/WindowHeader", header), root));
    // Gives the layout some frames to settle before positions are read.
    game.RunFrames(3);
    return *root->Find("Header");
  }
  static Vector3 PositionOf(engine::SceneObject& header, const char* part) {
    return header.Find("ContainerMain/ContainerCenter")->Find(part)->LocalPosition();
  }

  engine::SceneObject* root = Create("HUD");
};

TEST_F(HeaderTest, TitlesAreCenteredWithTheLevelBesideThem) {
  WindowHeader::Properties props;
  props.title = "Longhouse";
  props.upgradeLevel = 4;
  engine::SceneObject& header = Show(props);
  EXPECT_EQ(PositionOf(header, "Label1"), Vector3(0));
  const int width = header.Find("ContainerMain/ContainerCenter/Label1")->Get<toolkit::Label>()->Width();
  // The level stands left of the title, 8 units from its edge plus half of its own 48 + 16 units.
  // For a title 101 wide, x is -(50.5 + 8 + 32) = -90.5. Dividing by 2.f keeps the half unit.
  EXPECT_EQ(PositionOf(header, "LevelIndicator"), Vector3(-(width / 2.f + 8 + (48 + 16) / 2), 0, 0));

  props.subtitle = "Home";
  props.upgradeObject = WindowHeader::PropertyProvider([] {
    return WindowHeader::PopupProperties{ViewContext::Group("Middle"), {10, 5, 0}};
  });
  // Renders under the same name and root, so header still refers to the object on the screen. The
  // subtitle pushes the title up to 13 and stands at -19 itself.
  Show(props);
  EXPECT_EQ(PositionOf(header, "Label1"), Vector3(10, 13, 0));
  EXPECT_EQ(PositionOf(header, "Label2"), Vector3(0, -19, 0));
  EXPECT_TRUE(header.Find("ContainerMain/ContainerCenter/Middle"));
}

TEST_F(HeaderTest, ButtonsStayAtTheEdgesOfTheScreen) {
  WindowHeader::Properties props;
  props.wantsNavButtons = true;
  const auto& screen = ScreenRatioManager::Instance();
  // Covers a very wide screen, a 4:3 one and one close to 16:9.
  for (const auto& [width, height] : {std::pair(2400, 1080), {1024, 768}, {1334, 750}}) {
    game.Resize(width, height);
    const engine::SceneObject& header = Show(props);
    EXPECT_EQ(header.Find("ButtonBack")->LocalPosition(),
              Vector3(screen.LeftWithSafeZone() + 48, screen.Top() - 44, 0));
    EXPECT_EQ(header.Find("ButtonClose")->LocalPosition(),
              Vector3(screen.RightWithSafeZone() - 48, screen.Top() - 44, 0));
  }
}

TEST_F(HeaderTest, OnlyVisibleButtonsTakeTaps) {
  struct Case {
    bool isRendering = true, wantsButtons = true, hasLeftButton = false, hasBack = false, hasClose = false;
  };
  // A left button replaces the back button but leaves the close button. Without navigation
  // buttons, or with the header not rendered, neither takes taps.
  const Case cases[] = {
      {.hasBack = true, .hasClose = true},
      {.hasLeftButton = true, .hasClose = true},
      {.wantsButtons = false},
      {.isRendering = false},
  };
  for (const Case& it : cases) {
    WindowHeader::Properties props;
    props.isRendering = it.isRendering;
    props.wantsNavButtons = it.wantsButtons;
    if (it.hasLeftButton) props.leftButtonProps.emplace();
    const engine::SceneObject& header = Show(props);
    // Asks for the state in the hierarchy, because a button also stops taking taps when one of its
    // parents is inactive.
    EXPECT_EQ(header.Find("ButtonBack")->IsActiveInHierarchy(), it.hasBack);
    EXPECT_EQ(header.Find("ButtonClose")->IsActiveInHierarchy(), it.hasClose);
  }
}

struct IslandBarTest : KitTest {};

TEST_F(IslandBarTest, StaysAtTheLowerEdgeOfTheScreen) {
  engine::SceneObject* root = Create("HUD");
  for (const int width : {1000, 1334}) {
    game.Resize(width, 750);
    EXPECT_TRUE(Render(
        ViewContext::Element<AvECommanderSelectBarView>("Bar", {.aveState = std::make_shared<AvEState>()}), root));
    game.RunFrames(3);
    // Prints the width on failure, as both sizes share this line.
    EXPECT_EQ(root->Find("Bar")->LocalPosition(), Vector3(0, ScreenRatioManager::Instance().Bottom(), 0)) << width;
  }
}

}  // namespace
