#include <gtest/gtest.h>

#include "client/economy/crafting/CraftUIController.h"
#include "engine/app/Driver.h"
#include "engine/scene/SceneObject.h"

TEST(CraftUIControllerTest, TheVignetteGoesThroughAllColorsAndTextures) {
  const engine::Headless game;
  auto* controller = engine::SceneObject::Create("Region")->Add<CraftUIController>();
  EXPECT_EQ(CraftUIController::instance(), controller);
  EXPECT_EQ(controller->GetDebugString(),
            "[2,8]   t:light_textured_vignette   r:0.00  g:0.00  b:0.00  a:0.50");
  controller->UpdateNext();
  EXPECT_EQ(CraftUIController::VignetteIndex, 8) << "it is fixed";
  controller->VignetteMode = "cycle";
  controller->UpdateNext();
  EXPECT_EQ(CraftUIController::VignetteIndex, 9);
  controller->UpdateNext();
  EXPECT_EQ(CraftUIController::VignetteIndex, 0);
  EXPECT_EQ(controller->VignetteTexture, "Bundles/UITextures/light_textured_vignette");
  controller->SetVignetteColor(99);
  EXPECT_EQ(controller->VignetteColor, CraftUIController::VignetteColors[9]);
  controller->SetVignetteTexture("fog");
  controller->UpdateNext();
  EXPECT_EQ(CraftUIController::VignetteTextureIndex, 0) << "one that is not listed has no next one";
}
