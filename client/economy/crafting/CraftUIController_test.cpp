/*
 * Tests the vignette cycle of the controller and the tap catcher behind a window. The first test
 * is one sequence: the vignette indices are static, so each step starts from the state that the
 * previous one left.
 */
#include "client/economy/crafting/CraftUIController.h"

#include "client/economy/crafting/CraftUIBackgroundTapCatcher.h"
#include "engine/physics/Collider.h"
#include "toolkit/core/WidgetTest.h"

TEST(CraftUIControllerTest, TheVignetteGoesThroughAllColorsAndTextures) {
  const engine::Headless game;
  auto* controller = engine::SceneObject::Create("Region")->Add<CraftUIController>();
  EXPECT_EQ(CraftUIController::instance(), controller);
  // Index 8 is black with an alpha of 0.5, which the last four numbers show.
  EXPECT_EQ(controller->GetDebugString(), "[2,8]   t:light_textured_vignette   r:0.00  g:0.00  b:0.00  a:0.50");
  controller->UpdateNext();
  EXPECT_EQ(CraftUIController::VignetteIndex, 8) << "the color must stay fixed unless the mode is cycle";
  controller->VignetteMode = "cycle";
  controller->UpdateNext();
  EXPECT_EQ(CraftUIController::VignetteIndex, 9);
  // Color 9 is the last one, so this step wraps to color 0 and moves the texture from index 2 to
  // 0.
  controller->UpdateNext();
  EXPECT_EQ(CraftUIController::VignetteIndex, 0);
  EXPECT_EQ(controller->VignetteTexture, "Bundles/UITextures/light_textured_vignette");
  // An index beyond the table is clamped to the last color, 9.
  controller->SetVignetteColor(99);
  EXPECT_EQ(controller->VignetteColor, CraftUIController::VignetteColors[9]);
  // The color index is 9 and the unlisted texture has index -1, so the next step wraps the color
  // and computes texture (-1 + 1) % 3 = 0.
  controller->SetVignetteTexture("fog");
  controller->UpdateNext();
  EXPECT_EQ(CraftUIController::VignetteTextureIndex, 0) << "an unlisted texture must not advance the index";
}

struct CraftUIBackgroundTest : toolkit::WidgetTest {};

TEST_F(CraftUIBackgroundTest, ReportsTapsAndDragsBehindWindow) {
  auto* behind = Make("Behind", {0, 0}, {400, 400});
  behind->autoResizeBoxCollider = true;
  behind->Owner().Add<engine::BoxCollider>();
  auto* catcher = behind->Owner().Add<CraftUIBackgroundTapCatcher>();
  // This tap must pass without a call to the empty action.
  game.Tap(PixelAt({0, 0}));  // there are no listeners yet
  int taps = 0;
  engine::Vector2 dragged(0);
  catcher->onClickBackground = [&] { ++taps; };
  catcher->onDragBackground = [&](engine::Vector2 delta) { dragged += delta; };
  game.Tap(PixelAt({0, 0}));
  EXPECT_EQ(taps, 1);
  game.Drag(PixelAt({0, 0}), PixelAt({100, 0}));
  // A drag must not count as a tap too.
  EXPECT_EQ(taps, 1);
  EXPECT_GT(dragged.x, 50);
}
