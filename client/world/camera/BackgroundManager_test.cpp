/*
 * Drives the background manager through a small scene and checks which picture is shown and
 * whether the scene's camera is on. Frames last 0.05 seconds, so frame counts stand for times: 10
 * frames are the half second that both the camera's shutdown and the reuse of pictures depend on.
 * Comparing texture pointers tells a reused picture from a new one.
 */
#include "client/world/camera/BackgroundManager.h"

#include "client/fx/CurveManager.h"
#include "client/ui/window/WindowTest.h"
#include "client/world/camera/CameraCapture.h"
#include "client/world/camera/CameraManager.h"
#include "client/world/camera/MainGameCamera.h"
#include "engine/core/Time.h"
#include "engine/render/Device.h"

namespace {

using engine::SceneObject;
using Flag = HUDVisibilityFlags;

// A scene whose camera sees a red sky. 20 frames a second.
struct BackgroundManagerTest : Hux::WindowTest {
  BackgroundManagerTest() {
    SceneObject* object = SceneObject::Create("Camera");
    sceneCamera = object->Add<engine::Camera>();
    sceneCamera->clear = engine::Camera::Clear::Color;
    sceneCamera->background = {1, 0, 0, 1};
    object->Add<MainGameCamera>();
    CameraManager::Init();
    CameraCapture::Init();
    BackgroundManager::Initialize();
    // The prefab loads asynchronously, and Background() dereferences the instance without a check.
    EXPECT_TRUE(Until([] { return BackgroundManager::Instance() != nullptr; }));
    game.RunFrames(20);  // at most one picture is taken every half second
  }

  static BackgroundManager& Background() { return *BackgroundManager::Instance(); }
  static engine::Texture* Picture() { return Background().Background->MainTexture(); }

  engine::Camera* sceneCamera = nullptr;
  const engine::time::FixedStep step{0.05f};
};

TEST_F(BackgroundManagerTest, ScreensCoverTheSceneWithABlurredPictureOfIt) {
  MainGameCamera::ShowBackground(Flag::BlurBackground);
  game.RunFrames(3);
  engine::Texture* picture = Picture();
  ASSERT_TRUE(picture);
  EXPECT_EQ(picture->Width(), 256);
  const engine::Color pixel = picture->GetPixel(128, 70);
  EXPECT_GT(pixel.r, 0.95f);
  EXPECT_LT(pixel.g, 0.05f);
  // Only 0.15 seconds have passed, and Cover waits 0.5 before it disables the camera. The next 10
  // frames bring the total to 0.65.
  EXPECT_TRUE(sceneCamera->IsEnabled());
  game.RunFrames(10);
  EXPECT_FALSE(sceneCamera->IsEnabled());
  EXPECT_FLOAT_EQ(Background().Background->Alpha(), 1);

  game.RunFrames(20);
  MainGameCamera::ShowBackground(Flag::BlurBackground);  // another screen opens before the first one has closed
  game.RunFrames(10);
  // The picture is now well over half a second old, but it is reused because the scene's camera is
  // disabled.
  EXPECT_EQ(Picture(), picture);
  MainGameCamera::HideBackground();
  EXPECT_TRUE(sceneCamera->IsEnabled());
  // Hiding deactivates CameraBG, the parent of the manager's object.
  EXPECT_FALSE(Background().Owner().IsActiveInHierarchy());
}

TEST_F(BackgroundManagerTest, QuickScreenChangesReuseTheLastPictureOfTheScene) {
  MainGameCamera::ShowBackground(Flag::StaticBackgroundA);
  ASSERT_TRUE(Until([] { return Picture() != nullptr; }));
  MainGameCamera::HideBackground();
  game.RunFrames(1);
  MainGameCamera::ShowBackground(Flag::BlurBackground);
  game.RunFrames(3);
  engine::Texture* picture = Picture();
  MainGameCamera::ShowBackground(Flag::StaticBackgroundA);
  // Gives OnUpdate time to replace the blurred picture with the texture.
  game.RunFrames(2);
  ASSERT_NE(Picture(), picture);
  MainGameCamera::ShowBackground(Flag::BlurBackground);
  // Five frames, or 0.25 seconds, after the capture the picture still counts as recent. It is set
  // within the call, so no frame has to run first.
  EXPECT_EQ(Picture(), picture);
}

TEST_F(BackgroundManagerTest, SpareCameraCanTakeThePicture) {
  CurveManager::Instance().BlurUseCameraRender = true;
  SceneObject* spareObject = SceneObject::Create("Spare");
  auto* camera = spareObject->Add<engine::Camera>();
  camera->SetEnabled(false);
  spareObject->Add<CaptureCameraRenderer>()->cam = camera;
  // Called directly, so that the picture is taken without covering the scene.
  Background().GetBackgroundCapture(sceneCamera);
  game.RunFrames(2);
  ASSERT_TRUE(Picture());
  EXPECT_EQ(Picture()->Width(), 256);
  EXPECT_GT(Picture()->GetPixel(128, 70).r, 0.95f);
  EXPECT_FALSE(camera->target);
}

TEST_F(BackgroundManagerTest, PictureThatLoadsAfterItsScreenClosedIsNotShown) {
  MainGameCamera::ShowBackground(Flag::StaticBackgroundA);
  Background().FadeOutBackground(0.2f);
  // One second outlasts both the fade of 0.2 seconds and the 0.5 after which a wrongly shown
  // picture would disable the camera.
  game.RunFrames(20);
  EXPECT_TRUE(sceneCamera->IsEnabled());
  EXPECT_FALSE(Background().Background->IsRendering());

  MainGameCamera::ShowBackground(Flag::StaticBackgroundA);
  // Shows that the cancelled request doesn't block a later one for the same texture.
  EXPECT_TRUE(Until([this] { return !sceneCamera->IsEnabled(); }));
  EXPECT_TRUE(Picture());
}

TEST_F(BackgroundManagerTest, ASecondMainCameraIsDestroyed) {
  engine::Ref<SceneObject> second = SceneObject::Create("Camera");
  second->Add<MainGameCamera>();
  game.RunFrames(1);
  // The reference turns null when its object is destroyed.
  EXPECT_FALSE(second);
  EXPECT_EQ(MainGameCamera::Instance()->Camera(), sceneCamera);
  EXPECT_EQ(sceneCamera->ObjectName(), "KingCamera");
}

}  // namespace
