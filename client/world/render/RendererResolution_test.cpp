/*
 * Draws a red wall against a blue background on a 32 by 32 screen, first by the camera alone and
 * then with a resolution component attached. The first run supplies the pixel count that the
 * scaled run is measured against. The settings live in global managers, so the fixture switches
 * scaling on before the test and puts the managers back afterwards.
 */
#include "client/world/render/RendererResolution.h"

#include "client/fx/VFXManager.h"
#include "client/world/render/PerformanceManager.h"
#include "engine/assets/Resources.h"
#include "engine/core/Time.h"
#include "engine/render/DrawTest.h"
#include "engine/render/MeshFilter.h"
#include "engine/render/Renderer.h"

namespace {

struct RendererResolutionTest : engine::DrawTest {
  RendererResolutionTest() { PerformanceManager::SetDisableDynamicResolutionScaling(false); }
  ~RendererResolutionTest() override {
    PerformanceManager::SetDisableDynamicResolutionScaling(true);
    PerformanceManager::Instance().DataLoaded({});
    VFXManager::SetLOD(VFXLOD::Medium);
  }
  static void Draw() {
    engine::time::BeginFrame();
    engine::render::DrawFrame();
  }

  const engine::time::FixedStep step{1};
};

TEST_F(RendererResolutionTest, FewerPixelsShowTheSameScene) {
  auto* camera = engine::SceneObject::Create("Camera")->Add<engine::Camera>();
  camera->Owner().SetLocalPosition({0, 0, -10});
  camera->clear = engine::Camera::Clear::Color;
  camera->background = {0, 0, 1, 1};
  engine::SceneObject* wall = engine::SceneObject::Create("Wall");  // in the left half
  // Centered at -50 and 100 wide, the wall ends at x = 0, the middle of the screen. Column 14 is
  // therefore red and column 18 blue.
  wall->SetLocalPosition({-50, 0, 0});
  wall->SetLocalScale({100, 100, 1});
  wall->Add<engine::MeshFilter>()->mesh = engine::resources::Load<engine::Mesh>("Primitives/Cube");
  auto* red = engine::MakeAsset<engine::Material>(engine::Shader::Find("Unlit"));
  red->SetColor("_Color", {1, 0, 0, 1});
  wall->Add<engine::MeshRenderer>()->SetSharedMaterial(red);
  Draw();
  Draw();
  const std::int64_t all = engine::render::LastStatistics().pixels;

  const auto* resolution = camera->Owner().Add<RendererResolution>();
  // A grp of 50 gives the scale of 0.5 expected below.
  PerformanceManager::Instance().DataLoaded(engine::ReadJson(R"({"profile": {"World": {"grr": 1, "grp": 50}}})").value);
  Draw();
  Draw();
  EXPECT_EQ(resolution->final_lowres, engine::Vector2(0.5f));
  EXPECT_EQ(At(4, 16), engine::Pixel(255, 0, 0));
  EXPECT_EQ(At(14, 28), engine::Pixel(255, 0, 0));
  EXPECT_EQ(At(18, 4), engine::Pixel(0, 0, 255));
  // Half the width times half the height leaves a quarter of the scene's pixels.
  EXPECT_EQ(engine::render::LastStatistics().pixels, all / 4 + 32 * 32)
      << "the scene must take a quarter of the pixels, and scaling it up one screen";
  EXPECT_EQ(camera->PixelRect().width, 32) << "the camera must still report the full screen width";

  engine::screen::SetSize(64, 32);
  // Column 60 lies outside the old width of 32.
  Draw();
  EXPECT_EQ(At(60, 16), engine::Pixel(0, 0, 255)) << "the picture must fill a wider window";
}

}  // namespace
