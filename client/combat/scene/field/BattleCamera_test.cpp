/*
 * Checks what the battle camera shows, mostly by projecting points of the field to the viewport,
 * where 0 to 1 spans the screen. The fixture builds a small scene by hand, and tests that need a
 * camera at rest call Place before they measure, drag or resize. The last test does without the
 * fixture and turns a camera through CameraToggle.
 */
#include <gtest/gtest.h>

#include "client/combat/scene/field/CombatCameraIntroOutroManager.h"
#include "client/combat/scene/field/CombatCameraManager.h"
#include "client/world/camera/CameraToggle.h"
#include "client/world/camera/MainGameCamera.h"
#include "client/world/input/InputManager.h"
#include "engine/core/Screen.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"

namespace {

using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;

struct BattleCameraTest : testing::Test {
  BattleCameraTest() {
    engine::screen::SetSize(1334, 750);
    camera.tag = "MainCamera";
    camera.Add<engine::Camera>();
    camera.Add<MainGameCamera>();
    manager.m_dragEnabled = true;
  }

  // Sets up the camera for a map without a battle.
  void Place() {
    manager.InitScene();
    SceneObject& holder = *SceneObject::Create("Toggle");
    holder.Add<CombatCameraIntroOutroManager>();
    holder.Add<CameraToggle>()->IsZooScene = true;
    world.RunFrames(60);  // until the camera has arrived
  }

  // The order of these members matters. They are initialized from top to bottom, so the world
  // exists before the objects in it, and root before its child and the manager. The constructor's
  // body runs after that and can use them all.
  engine::World world;
  SceneObject& camera = *SceneObject::Create("Camera");
  InputManager& input = *SceneObject::Create("Input")->Add<InputManager>();
  SceneObject& root = *SceneObject::Create("CombatRoot");
  SceneObject& ground = *SceneObject::Create("Ground", &root);
  CombatCameraManager& manager = *root.Add<CombatCameraManager>();
  const engine::time::FixedStep step{0.05f};
};

TEST_F(BattleCameraTest, BattleSceneIsHiddenWhileLoading) {
  // Switched off before the manager's first frame, so InitScene must leave it off and bring back
  // just what was hidden for loading.
  SceneObject& unusedSun = *SceneObject::Create("Sun of other maps", &root);
  unusedSun.SetActive(false);
  world.RunFrames(1);
  // Created after the first frame, to show that objects which arrive during loading are hidden
  // too.
  const SceneObject& tree = *SceneObject::Create("Tree", &root);
  world.RunFrames(1);
  EXPECT_FALSE(ground.IsActive());
  EXPECT_FALSE(tree.IsActive());
  manager.InitScene();
  world.RunFrames(2);
  EXPECT_TRUE(ground.IsActive());
  EXPECT_TRUE(tree.IsActive());
  EXPECT_FALSE(unusedSun.IsActive());
}

TEST_F(BattleCameraTest, EveryScreenShowsTheWholeFieldAboveTheCards) {
  for (const auto& [width, height] : {std::pair(1334, 750), std::pair(1024, 768), std::pair(1600, 800)}) {
    // Set before Place, so that the camera settles for this size. The shapes range from 4:3 to
    // 2:1. At a height of 750, the band from 0.28 to 0.88 covers the pixels from 210 to 660.
    engine::screen::SetSize(width, height);
    Place();
    for (const float x : {-40.f, 40.f}) {
      for (const float z : {-24.f, 24.f}) {
        const Vector3 position = camera.Get<engine::Camera>()->WorldToViewport({x, 0, z});
        EXPECT_TRUE(position.x >= 0 && position.x <= 1) << width << " " << position.x;
        EXPECT_TRUE(position.y >= 0.28f && position.y <= 0.88f) << width << " " << position.y;
      }
    }
  }
}

TEST_F(BattleCameraTest, ResizedWindowStillShowsTheTowers) {
  Place();
  // Now the screen is higher than wide, and Place is not called again: the camera must adapt by
  // itself within two frames.
  engine::screen::SetSize(800, 1000);
  world.RunFrames(2);
  for (const float x : {-28.f, 28.f}) {
    const float viewportX = camera.Get<engine::Camera>()->WorldToViewport({x, 0, 0}).x;
    EXPECT_TRUE(viewportX > 0 && viewportX < 1) << viewportX;
  }
}

TEST_F(BattleCameraTest, DragMovesTheCameraOnlyIfEnabled) {
  Place();
  const auto drag = [&] {
    const Vector3 before = manager.CameraDirector()->CurrentLookAtPoint();
    InputEventDispatcher& events = input.EventDispatcher();
    events.Press({600, 400});
    events.DragStart({600, 400}, {700, 400});
    world.RunFrames(2);
    events.Drag({700, 400}, {800, 400});
    world.RunFrames(2);
    events.DragEnd({800, 400}, {800, 400});
    events.Release({800, 400});
    return glm::distance(before, manager.CameraDirector()->CurrentLookAtPoint());
  };
  EXPECT_GT(drag(), 1);
  // Lets the first drag run out, because any movement left over would count in the second
  // measurement.
  world.RunFrames(60);
  manager.m_dragEnabled = false;
  EXPECT_LT(drag(), 0.1f);
}

TEST_F(BattleCameraTest, DraggingKeepsTheTowersInView) {
  engine::screen::SetSize(1024, 768);
  Place();
  InputEventDispatcher& events = input.EventDispatcher();
  for (const float distance : {300.f, -300.f}) {
    const Vector2 from(500, 400), to(500 + distance, 400);
    // Six drags of 300 pixels make 1800, far more than the screen's width of 1024, to push the
    // camera as far as it will go. The second direction starts from where the first one ended.
    for (int i = 0; i < 6; ++i) {
      events.Press(from);
      events.DragStart(from, from);
      events.Drag(from, to);
      world.RunFrames(2);
      events.DragEnd(to, to);
      events.Release(to);
    }
    world.RunFrames(60);
    for (const float x : {-28.f, 28.f}) {
      const float viewportX = camera.Get<engine::Camera>()->WorldToViewport({x, 0, 0}).x;
      EXPECT_TRUE(viewportX > 0 && viewportX < 1) << distance << " " << viewportX;
    }
  }
}

TEST(CameraToggleTest, CameraTurnsForPlayersOnTheOtherSide) {
  EXPECT_EQ(CameraToggle::GetCameraConfigName("GroundMtnA"), "Config/ScriptableObjects/CombatCameraDirectorConfigMtn");
  EXPECT_EQ(CameraToggle::GetCameraConfigName(""), "Config/ScriptableObjects/CombatCameraDirectorConfig");
  engine::World world;
  SceneObject& camera = *SceneObject::Create("KingCamera");
  camera.SetPosition({0, 60, -50});
  // For the other side, the camera goes from z = -50 to 50 and looks back along z. The result must
  // depend on the argument alone, not on the number of calls.
  CameraToggle::updateNow(true);
  EXPECT_NEAR(camera.Position().z, 50, 0.01f);
  EXPECT_NEAR(camera.Forward().z, -1, 0.01f);
  CameraToggle::updateNow(true);
  EXPECT_NEAR(camera.Position().z, 50, 0.01f) << "a second update must not turn the camera back";
  CameraToggle::updateNow(false);
  EXPECT_NEAR(camera.Position().z, -50, 0.01f);
}

}  // namespace
