/*
 * Checks how an incomplete profile is filled in, how announcing a scene turns a profile into
 * engine state, and how effects get materials and properties of their own. Each test feeds in a
 * small input and reads the result back from the parsed settings, the camera and light, or the
 * renderers. The manager, the quality settings and the shader keywords outlive a single test, so
 * what one test leaves there is still set for the next.
 */
#include "client/world/render/PerformanceManager.h"

#include <gtest/gtest.h>

#include "client/world/render/RenderHelpers.h"
#include "client/world/render/SceneHelper.h"
#include "engine/render/Globals.h"
#include "engine/render/QualitySettings.h"
#include "engine/scene/Layers.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

namespace {

using engine::SceneObject;

engine::Json Profile(const char* text) { return engine::ReadJson(text).value; }

// Numbers may arrive as text, as "sq" does. Combat has an empty section and Region has none, yet
// both get settings, and not the same ones: decals are on in one and off in the other. Of the
// scenes only Bay survives, because 3 lies past the three environments, 0 to 2, and the last entry
// has no name.
TEST(PerformanceInfo, ReadsIncompleteProfiles) {
  const PerformanceInfo info(Profile(R"({"profile": {"name": "Good", "World": {"sq": "2", "pfx": [1, 4]}, "Combat": {}},
                  "scenes": [{"name": "Bay", "env": 2}, {"name": "Moon", "env": 3}, {"env": 1}]})"));
  const auto& [world, combat, region] = info.Environments;
  EXPECT_EQ(info.ProfileName, "Good");
  EXPECT_EQ(info.ProfileId, "no id");
  EXPECT_EQ(world.shadowQuality, eSHADOW_QUALITY::High);
  EXPECT_EQ(world.postFX, (std::vector{ePOSTFX::Bloom, ePOSTFX::FXAA}));
  EXPECT_EQ(combat.postFX.size(), 5u);
  EXPECT_EQ(combat.decalQuality, eDECAL_QUALITY::On);
  EXPECT_EQ(region.decalQuality, eDECAL_QUALITY::Off);
  EXPECT_EQ(region.postFX, (std::vector{ePOSTFX::Bloom, ePOSTFX::Warp}));
  EXPECT_EQ(info.Scenes, (std::map<std::string, eENVIRONMENT>{{"Bay", eENVIRONMENT::Region}}));
}

TEST(PerformanceManager, AppliesTheSettingsForTheAnnouncedScene) {
  engine::World world;
  auto* camera = SceneObject::Create("KingCamera")->Add<engine::Camera>();
  auto* sun = SceneObject::Create("KingDirectionalLight")->Add<engine::DirectionalLight>();
  const int props = engine::layers::Find("SANDbox");
  const int objects = engine::layers::Find("LODObjects");
  PerformanceManager& manager = PerformanceManager::Instance();
  manager.DataLoaded(Profile(R"({"profile": {"name": "A minimal one", "_id": "p1",
                                 "World": {"sq": 1, "dpq": 2}, "Combat": {"sq": 2, "dpq": 1, "vc": 2, "msaa": 4}}})"));

  // The profile lists no scenes, so the name alone has to decide. It counts as Combat although it
  // also contains "world".
  manager.SceneWillActivate("Combat_of_the_world");
  EXPECT_EQ(manager.Environment(), eENVIRONMENT::Combat);
  EXPECT_EQ(manager.EnvironmentInfo().villagerCount, eVILLAGER_COUNT::Low);
  EXPECT_EQ(sun->shadows, engine::DirectionalLight::Shadows::Soft);
  EXPECT_TRUE(camera->cullingMask.Has(objects));
  EXPECT_FALSE(camera->cullingMask.Has(props));
  EXPECT_EQ(engine::QualitySettings::Instance().maximumShaderLevel, 1100);
  EXPECT_EQ(engine::QualitySettings::Instance().multisampling, 4);
  EXPECT_TRUE(engine::render::GlobalKeywords().Has("TIER_3_OPTIMIZATIONS"));
  EXPECT_FALSE(SceneHelper::GetEnableDynamicDecals());

  // An empty profile replaces the former one as a whole. Announcing World must also undo what
  // Combat left behind: the hidden layer, the multisampling of 4 and the shader keyword.
  manager.DataLoaded(Profile("{}"));
  manager.SceneWillActivate("World");
  EXPECT_EQ(sun->shadows, engine::DirectionalLight::Shadows::Hard);
  EXPECT_TRUE(camera->cullingMask.Has(props));
  EXPECT_EQ(engine::QualitySettings::Instance().maximumShaderLevel, 1300);
  EXPECT_EQ(engine::QualitySettings::Instance().multisampling, 1);
  EXPECT_FALSE(engine::render::GlobalKeywords().Has("TIER_3_OPTIMIZATIONS"));
}

TEST(PropertyCollection, GivesRenderersPropertiesOfTheirOwn) {
  engine::World world;
  auto* root = SceneObject::Create("Tower");
  root->SetLocalScale({-1, 1, 2});
  const engine::Held<engine::Material> stone = engine::MakeAsset<engine::Material>();
  stone->SetName("Stone");
  auto* wall = root->Add<engine::MeshRenderer>();
  auto* shadow = SceneObject::Create("Shadow", root)->Add<engine::MeshRenderer>();
  shadow->castShadows = engine::Renderer::Shadows::Only;
  // Both slots hold the same material, which shows that entries are counted per renderer but
  // materials per slot.
  for (auto* renderer : {wall, shadow}) renderer->SetSharedMaterials({stone, stone});
  engine::PropertyBlock red;
  red.SetColor("_Color", {1, 0, 0, 1});
  wall->SetPropertyBlock(&red);

  RenderHelpers::PropertyCollection collection(*root, [](const auto& material) { return material.Name() == "Stone"; });
  EXPECT_EQ(root->LocalScale(), engine::Vector3(1, 1, 2));
  EXPECT_EQ(collection.m_shadowCasterRenderers.size(), 1u);
  ASSERT_EQ(collection.m_propertyBlocks.size(), 1u);
  auto& properties = collection.m_propertyBlocks.at(wall);
  EXPECT_EQ(properties.originalMaterials.size(), 2u);
  // The validation saw a copy that still bears the name Stone, not the shared material.
  EXPECT_NE(properties.originalMaterials[0], stone);
  properties.propertyBlock.SetFloat("_Fade", 0.5f);
  properties.PushChanges();
  EXPECT_EQ(wall->GetPropertyBlock()->GetFloat("_Fade"), 0.5f);
  EXPECT_EQ(wall->GetPropertyBlock()->GetColor("_Color"), engine::Color(1, 0, 0, 1));
}

}  // namespace
