/*
 * Checks that GameModePropertiesInitializer applies the configs of three modes to the main camera
 * and the global settings, and that a camera passed explicitly is used instead of the main one.
 */
#include "client/modes/GameModePropertiesInitializer.h"

#include <gtest/gtest.h>

#include "engine/app/Driver.h"
#include "engine/assets/Resources.h"
#include "engine/render/QualitySettings.h"
#include "engine/scene/SceneObject.h"

namespace {

using engine::SceneSettings;

TEST(GameModeProperties, ApplyToTheMainCameraByDefault) {
  engine::Headless game;
  auto* eye = engine::SceneObject::Create("Eye");
  // Camera::Main() must find this camera and not the untagged one below, even though both exist.
  eye->tag = "MainCamera";
  auto* main = eye->Add<engine::Camera>();
  auto* other = engine::SceneObject::Create("Other")->Add<engine::Camera>();
  auto* initializer = engine::SceneObject::Create("Properties")->Add<GameModePropertiesInitializer>();
  const engine::Held<engine::Material> sky = engine::resources::Load<engine::Material>("Skies/Morning");

  for (const auto* mode : {"Region", "World", "Zoo"}) {
    const std::string path = std::string("Config/ScriptableObjects/") + mode + "GameModePropertiesConfig";
    const auto* config = engine::resources::Load<GameModePropertiesConfig>(path);
    // Stops the test here if the asset is missing, because the next line dereferences it.
    ASSERT_TRUE(config) << path;
    initializer->Initialize(*config, sky);
    EXPECT_EQ(initializer->GameCamera, main);
    EXPECT_EQ(main->farClip, config->CamClippingPlaneFar);
    EXPECT_EQ(SceneSettings::Instance().ambientSky, config->RenderSettingsAmbientColorGradientSky);
    EXPECT_EQ(SceneSettings::Instance().skybox, sky);
    EXPECT_EQ(engine::QualitySettings::Instance().shadowDistance, config->QualityShadowDistance);
  }

  // Still holds the value from the last config of the loop, which shows below that the main camera
  // is left alone.
  const float before = main->farClip;
  initializer->Initialize(GameModePropertiesConfig(), {}, other);
  EXPECT_EQ(initializer->GameCamera, other);
  // The default of CamClippingPlaneFar, as the config was built in code.
  EXPECT_EQ(other->farClip, 1000);
  EXPECT_EQ(main->farClip, before);
  EXPECT_FALSE(SceneSettings::Instance().skybox);
}

}  // namespace
