/*
 * Drives the camera components through whole engine frames with posted touch and wheel events,
 * then checks where the camera or its look-at point ends up. The fixture resets the input before
 * and after a test, so no finger stays down for the next one. Its fixed step makes durations
 * countable: 50 frames are one second.
 */
#include <gtest/gtest.h>

#include "client/world/camera/CameraController.h"
#include "client/world/camera/MatchSceneViewCameraInGameView.h"
#include "client/world/camera/SimpleGroundCameraMode.h"
#include "client/world/camera/VistaViewCameraController.h"
#include "engine/core/Screen.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"

namespace {

using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;
using Kind = engine::input::Event::Kind;

// A scene with nothing but a camera, 50 frames a second.
struct SceneCamerasTest : testing::Test {
  SceneCamerasTest() {
    engine::input::Reset();
    engine::screen::SetSize(1000, 500);
  }
  ~SceneCamerasTest() override { engine::input::Reset(); }
  void Frame(std::vector<engine::input::Event> posted = {}) {
    // Events are posted before BeginFrame, so that the components see them in the frame that runs
    // next.
    for (auto& event : posted) engine::input::Post(event);
    engine::input::BeginFrame();
    world.RunFrame();
  }
  void Frames(int count) {
    for (int i = 0; i < count; ++i) Frame();
  }

  engine::World world;
  SceneObject& camera = *SceneObject::Create("Camera");
  const engine::time::FixedStep step{0.02f};
};

TEST_F(SceneCamerasTest, PlayerCanLookAroundInASimpleScene) {
  camera.tag = "MainCamera";
  camera.Add<engine::Camera>();
  auto* mode = SceneObject::Create("Mode")->Add<SimpleGroundCameraMode>();
  Frames(2);
  ASSERT_TRUE(mode->InputManager && mode->CameraDirector) << "the mode must create what the scene lacks";
  GroundCameraDirector& director = *mode->CameraDirector;
  const float distance = director.TargetDistance();
  Frame({{.kind = Kind::Wheel, .amount = 1}});
  EXPECT_LT(director.TargetDistance(), distance) << "turning the wheel forward must bring the camera closer";
  // Gives the zoom 0.6 s to play out before the drags are measured.
  Frames(30);

  const auto drag = [&] {
    const Vector3 before = director.CurrentLookAtPoint();
    // Down, move and up come in separate frames. The move of 60 pixels has a squared length of
    // 3600, well over the threshold of 800 that the mode hands to its director.
    Frame({{Kind::TouchDown, 0, {500, 250}}});
    Frame({{Kind::TouchMove, 0, {560, 250}}});
    Frame({{Kind::TouchUp, 0, {560, 250}}});
    return glm::distance(before, director.CurrentLookAtPoint());
  };
  EXPECT_GT(drag(), 1);
  // Motion left over from the first drag would otherwise spoil the next check, which expects
  // exactly 0.
  director.StopAllCameraMovement();
  mode->SetEnabled(false);
  EXPECT_EQ(drag(), 0);
  mode->SetEnabled(true);
  EXPECT_GT(drag(), 1);
}

TEST_F(SceneCamerasTest, VistaViewReturnsToWhereItStarted) {
  auto* director = SceneObject::Create("Director")->Add<GroundCameraDirector>();
  director->Initialize(camera.Add<engine::Camera>(), nullptr, nullptr, 800);
  director->ForceUpdate({10, 0, 20});
  Frames(2);
  auto* vista = SceneObject::Create("Vista")->Add<VistaViewCameraController>();
  vista->Initialize(*director);
  const float distance = director->TargetDistance();
  vista->EnterVistaView();
  // 60 frames last 1.2 s, enough for the intro of 1 s and, further down, for the outro of 0.3 s.
  Frames(60);
  EXPECT_TRUE(vista->InVistaView());
  EXPECT_NEAR(camera.Position().y, vista->MountHeight, 0.01f);
  vista->ExitVistaView();
  Frames(60);
  EXPECT_FALSE(vista->InVistaView());
  EXPECT_LT(glm::distance(director->CurrentLookAtPoint(), Vector3(10, 0, 20)), 0.1f);
  EXPECT_NEAR(director->CurrentDistance(), distance, 0.1f);
}

TEST_F(SceneCamerasTest, AFreeCameraStaysInItsBounds) {
  SceneObject* carrier = SceneObject::Create("Carrier");
  camera.SetParent(carrier, SceneObject::Keep::Local);
  camera.Add<engine::Camera>();
  carrier->Add<CameraController>();
  Frames(2);
  EXPECT_EQ(carrier->Position(), Vector3(0, 20, -6));
  Frame({{Kind::TouchDown, 0, {500, 250}}});
  // Dragging to the right pulls the camera towards negative x, where it is already at its limit.
  // The drag to the left below moves it the other way.
  Frame({{Kind::TouchMove, 0, {900, 250}}});
  EXPECT_EQ(carrier->Position().x, 0) << "the camera must not leave its bounds";
  Frame({{Kind::TouchMove, 0, {200, 250}}});
  EXPECT_GT(carrier->Position().x, 1);
  Frame({{Kind::TouchUp, 0, {200, 250}}});
  Frames(2);

  // The fingers start 100 pixels apart. Closing them to 50 raises the carrier from 20 to 25, and
  // spreading them to 550 lowers it until the limit of 10.1 stops it.
  Frame({{Kind::TouchDown, 0, {400, 250}}, {Kind::TouchDown, 1, {500, 250}}});
  Frame({{Kind::TouchMove, 1, {450, 250}}});
  EXPECT_NEAR(carrier->Position().y, 25, 0.01f);
  Frame({{Kind::TouchMove, 1, {950, 250}}});
  EXPECT_NEAR(carrier->Position().y, 10.1f, 0.01f) << "the camera must stay above the point that it looks at";
}

TEST_F(SceneCamerasTest, CameraMovedByHandReturns) {
  camera.Add<engine::Camera>();
  camera.SetPosition({1, 2, 3});
  auto& keeper = *camera.Add<MatchSceneViewCameraInGameView>();
  Frame();
  // Half the zoom is 0.5 * 200 = 100 units back along the view direction, here +z, so z goes from
  // 3 to -97.
  keeper.OnZoomChanged(0.5f);
  EXPECT_EQ(camera.Position(), Vector3(1, 2, -97));
  keeper._enableMatching = true;
  Frame();
  camera.SetPosition({9, 9, 9});
  // Disabling restores the pose at once, without another frame. It is the pose from when matching
  // began, after the zoom, not the one from Init.
  keeper.SetEnabled(false);
  EXPECT_EQ(camera.Position(), Vector3(1, 2, -97));
  keeper.SetEnabled(true);
  Frame();
  EXPECT_TRUE(keeper.enableMatching) << "the camera must be free again";
}

}  // namespace
