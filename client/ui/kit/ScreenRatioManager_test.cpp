/*
 * Checks the layout space for several display shapes, and the components that fit widgets and
 * cameras to it. The first test sets the screen size directly and reads the results at once. The
 * others resize a running game and let frames pass, because the components act in their updates.
 */
#include "client/ui/kit/ScreenRatioManager.h"

#include <gtest/gtest.h>

#include "client/ui/kit/ScreenAdjusters.h"
#include "engine/core/Screen.h"
#include "engine/scene/World.h"
#include "toolkit/core/WidgetTest.h"

namespace {

using engine::Vector3;

TEST(ScreenRatioManagerTest, StandardSizeAlwaysFits) {
  engine::World world;
  // One reference serves all cases, since the values are computed from the screen size at the time
  // of each call.
  const ScreenRatioManager& screen = ScreenRatioManager::Instance();
  const struct {
    int screenWidth, screenHeight;
    float width, height, aside = 0, above = 0, cutOut = 0;
  } cases[] = {
      {.screenWidth = 1920, .screenHeight = 1080, .width = 1334, .height = 750},
      {.screenWidth = 2000, .screenHeight = 1000, .width = 1500, .height = 750, .aside = 83},
      {.screenWidth = 2340, .screenHeight = 1080, .width = 1625, .height = 750, .aside = 145.5f, .cutOut = 62.5f},
      {.screenWidth = 2048, .screenHeight = 1536, .width = 1334, .height = 1000.5f, .above = 125.25f},
  };
  for (const auto& [screenWidth, screenHeight, width, height, aside, above, cutOut] : cases) {
    engine::screen::SetSize(screenWidth, screenHeight);
    EXPECT_FLOAT_EQ(screen.uiWidth(), width);
    EXPECT_FLOAT_EQ(screen.uiHeight(), height);
    EXPECT_NEAR(screen.HorizontalMargin(), aside, 1e-3f);
    EXPECT_NEAR(screen.VerticalMargin(), above, 1e-3f);
    EXPECT_NEAR(screen.LeftMarginPixels(), cutOut, 1e-3f);
    // The bottom left pixel must land on the negative half size, and converting back must return
    // it. The 7 shows that z passes through unchanged.
    const Vector3 corner = screen.ScreenToUiPoint({0, 0, 7});
    EXPECT_EQ(corner, Vector3(-width / 2, -height / 2, 7));
    EXPECT_TRUE(engine::Near(screen.UiToScreenPoint(corner), {0, 0, 7}));
  }
}

struct ScreenAdjustersTest : toolkit::WidgetTest {};

TEST_F(ScreenAdjustersTest, WidgetsAvoidCutouts) {
  using Side = UIWidgetSafeZoneAdjuster::SideToAdjust;
  game.Resize(2340, 1080);
  const struct {
    Side side;
    float left, right;
  } cases[] = {{Side::Left, 62, 62}, {Side::Right, -62, -62}, {Side::LeftAndRight, 62, -62}};
  for (const auto& [side, left, right] : cases) {
    auto* bar = Make("Bar", {0, 0}, {100, 50});
    bar->AnchorTo(&root->Owner());
    game.RunFrames(1);
    // The object's position is added so that a move of the object counts as well as a change of
    // its sides. Only x and z are compared below, as the x position means nothing for the vertical
    // sides.
    const engine::Vector4 before = bar->Sides() + bar->Owner().LocalPosition().x;
    bar->Owner().Add<UIWidgetSafeZoneAdjuster>()->sideToAdjust = side;
    game.RunFrames(2);
    const engine::Vector4 after = bar->Sides() + bar->Owner().LocalPosition().x;
    EXPECT_NEAR(after.x - before.x, left, 1);
    EXPECT_NEAR(after.z - before.z, right, 1);
  }
}

TEST_F(ScreenAdjustersTest, CameraLeavesBarsOnNarrowScreens) {
  game.Resize(1024, 768);
  auto* camera = engine::SceneObject::Create("Eye")->Add<engine::Camera>();
  camera->Owner().Add<OverrideAspectRatio>();
  game.RunFrames(1);
  EXPECT_EQ(camera->viewport, (engine::Rect{0, 0.125f, 1, 0.75f}));
  game.Resize(2520, 1080);
  game.RunFrames(1);
  EXPECT_EQ(camera->viewport, (engine::Rect{0, 0, 1, 1}));
  constexpr engine::Rect kRightHalf{0.5f, 0, 0.5f, 1};
  // Set after the bars have gone, so a further write by the component would replace it with the
  // full viewport.
  camera->viewport = kRightHalf;
  game.RunFrames(1);
  EXPECT_EQ(camera->viewport, kRightHalf) << "a camera without bars must keep its own viewport";
}

}  // namespace
