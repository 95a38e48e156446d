/*
 * Draws small scenes with UseRenderTextureAsBackground and checks pixels and draw calls. The
 * fixture builds the cameras; a test adds walls, pushes a view state and runs frames. The number
 * of calls tells whether the ground was drawn again, and the pixels tell whether its picture is
 * current and in place. The two tests of ContactShadow look at scene objects instead.
 */
#include "client/world/render/UseRenderTextureAsBackground.h"

#include "client/fx/VFXManager.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/world/render/ContactShadow.h"
#include "client/world/render/PerformanceManager.h"
#include "client/world/render/RendererResolution.h"
#include "engine/assets/Resources.h"
#include "engine/core/Time.h"
#include "engine/render/DrawTest.h"
#include "engine/render/MeshFilter.h"
#include "engine/render/QualitySettings.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Layers.h"

using engine::Pixel;
using engine::SceneObject;
using ReactiveViewLayer::ViewStateTracker;

namespace {

// `camera` is initialized before the constructor's body, which adds the child camera first, so
// that it exists when the component starts.
struct BattleBackgroundTest : engine::DrawTest {
  BattleBackgroundTest() {
    SceneObject::Create("Tracker")->Add<ViewStateTracker>();
    camera->Owner().SetLocalPosition({0, 0, -10});
    SceneObject::Create("BackgroundCamera", &camera->Owner())->Add<engine::Camera>();
    camera->Owner().Add<UseRenderTextureAsBackground>();
  }
  ~BattleBackgroundTest() override { engine::QualitySettings::Instance() = {}; }

  // The wall reaches 50 units to each side of its position. Its unlit material puts the exact
  // color on the screen, so tests can compare pixels for equality.
  static SceneObject* AddWall(const engine::Color& color, const engine::Vector3& position, const char* layer) {
    SceneObject* wall = SceneObject::Create(layer);
    wall->SetLocalPosition(position);
    wall->SetLocalScale({100, 100, 1});
    wall->SetLayer(engine::layers::Find(layer));
    wall->Add<engine::MeshFilter>()->mesh = engine::resources::Load<engine::Mesh>("Primitives/Cube");
    auto* material = engine::MakeAsset<engine::Material>(engine::Shader::Find("Unlit"));
    material->SetColor("_Color", color);
    wall->Add<engine::MeshRenderer>()->SetSharedMaterial(material);
    return wall;
  }
  void Frames(int count) {
    for (int i = 0; i < count; ++i) {
      world.Update();
      world.LateUpdate();
      engine::render::DrawFrame();
    }
  }

  engine::Camera* camera = SceneObject::Create("Camera")->Add<engine::Camera>();
};

TEST_F(BattleBackgroundTest, GroundIsDrawnOnlyWhileTheViewMoves) {
  const Pixel red(255, 0, 0), green(0, 255, 0);
  AddWall({0, 1, 0}, {0, 0, 5}, "Environment");
  AddWall({1, 0, 0}, {-50, 0, 0}, "Default");  // in the left half
  ViewStateTracker::Instance()->Push(ViewStateTracker::GameMode::Combat);
  // The ground may be drawn in the first of these frames. The statistics checked below cover the
  // last one, when the view rests.
  Frames(4);
  EXPECT_EQ(At(4, 16), red);
  EXPECT_EQ(At(28, 16), green);
  EXPECT_EQ(engine::render::LastStatistics().calls, 2) << "only the background picture and the red wall must be drawn";

  // The red wall covers x from -100 to 0. Seen from -30, its edge lies 30 units to the right, so
  // it now reaches pixel 28. The third call draws the green wall into the texture.
  camera->Owner().SetLocalPosition({-30, 0, -10});
  Frames(1);
  EXPECT_EQ(engine::render::LastStatistics().calls, 3);
  EXPECT_EQ(At(28, 16), red);

  // Here the two calls are the two walls themselves, without a background picture.
  ViewStateTracker::Instance()->Push(ViewStateTracker::GameMode::Region);
  camera->Owner().SetLocalPosition({0, 0, -10});
  Frames(1);
  EXPECT_EQ(At(28, 16), green);
  EXPECT_EQ(engine::render::LastStatistics().calls, 2) << "outside a battle the main camera must draw everything";
}

TEST_F(BattleBackgroundTest, EachBattleOfARallyShowsItsOwnGround) {
  SceneObject* ground = AddWall({0, 1, 0}, {0, 0, 5}, "Environment");
  ViewStateTracker::Instance()->Push(ViewStateTracker::GameMode::Combat);
  Frames(4);
  engine::DestroyNow(ground);
  AddWall({1, 0, 0}, {0, 0, 5}, "Environment");
  // The camera stays where it is, so this second battle alone must cause a new picture. Otherwise
  // the texture would still show the destroyed green wall.
  ViewStateTracker::Instance()->Push(ViewStateTracker::GameMode::Combat);
  Frames(4);
  EXPECT_EQ(At(16, 16), Pixel(255, 0, 0));
  EXPECT_EQ(engine::render::LastStatistics().calls, 1) << "the new ground must not be drawn again while the view rests";
}

TEST_F(BattleBackgroundTest, GroundStaysInPlaceAtLowerResolution) {
  const engine::time::FixedStep step{1};
  PerformanceManager::SetDisableDynamicResolutionScaling(false);
  camera->Owner().Add<RendererResolution>();
  PerformanceManager::Instance().DataLoaded(engine::ReadJson(R"({"profile": {"World": {"grr": 1, "grp": 50}}})").value);
  // The right edge is at -54.2 + 50 = -4.2, between pixels 4 and 12. A picture at the wrong scale
  // could move it past one of them.
  AddWall({0, 1, 0}, {-54.2f, 0, 5}, "Environment");  // in the left quarter
  ViewStateTracker::Instance()->Push(ViewStateTracker::GameMode::Combat);
  for (int i = 0; i < 4; ++i) {
    engine::time::BeginFrame();
    Frames(1);
  }
  EXPECT_EQ(At(4, 16), Pixel(0, 255, 0));
  EXPECT_NE(At(12, 16), Pixel(0, 255, 0));

  // The camera must also work after RendererResolution is destroyed.
  engine::DestroyNow(camera->Owner().Get<RendererResolution>());
  Frames(1);
  EXPECT_EQ(At(4, 16), Pixel(0, 255, 0));
  EXPECT_NE(At(12, 16), Pixel(0, 255, 0));
  // The fixture resets only QualitySettings, so the test must restore these settings itself. A
  // failed EXPECT doesn't end the test, so this still runs.
  PerformanceManager::SetDisableDynamicResolutionScaling(true);
  PerformanceManager::Instance().DataLoaded({});
  VFXManager::SetLOD(VFXLOD::Medium);
}

TEST_F(BattleBackgroundTest, MirroredFeetKeepTheirShadows) {
  SceneObject* figure = SceneObject::Create("Figure");
  auto* shadow = figure->Add<ContactShadow>();
  shadow->Init(*SceneObject::Create("Hip", figure), SceneObject::Create("Left", figure),
               SceneObject::Create("Right", figure), ContactShadow::eSHADOW_QUALITY::TorsoAndFeet);
  shadow->FlipFeetShadow(true);
  world.RunFrame();
  EXPECT_TRUE(figure->Find("LeftFootShadow") && figure->Find("RightFootShadow"));
}

TEST_F(BattleBackgroundTest, SoftShadowsFadeAsTheirFigureRises) {
  SceneObject* figure = SceneObject::Create("Figure");
  SceneObject* hip = SceneObject::Create("Pose", figure);
  auto* shadow = figure->Add<ContactShadow>();
  shadow->Init(*hip, nullptr, nullptr, ContactShadow::eSHADOW_QUALITY::TorsoAndFeet);
  // Updates without drawing, then reads the material, so that each call reflects the hip's latest
  // position.
  const auto alpha = [&] {
    world.Update();
    world.LateUpdate();
    return figure->Find("HipShadow")->Get<engine::Renderer>()->SharedMaterial()->GetFloat("_Alpha");
  };
  EXPECT_EQ(alpha(), 1);
  hip->SetPosition({3, 2, 1});
  EXPECT_EQ(alpha(), 0.5f);
  EXPECT_FALSE(figure->Find("LeftFootShadow")) << "a figure without feet must have no foot shadows";
}

}  // namespace
