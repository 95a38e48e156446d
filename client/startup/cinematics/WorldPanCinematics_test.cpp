/*
 * Plays the map's cinematics frame by frame and checks where the camera hangs: under the base
 * during a cinematic, and back under the map with the ground camera enabled once it has been
 * returned. Time advances in fixed steps, so frame counts stand for exact durations. The cases
 * cover skips at several moments, a scene stopped from outside, one cinematic taking over from
 * another, a chain that breaks off, and the migration series. A second fixture, built on
 * LocalBackendTest, checks that the migration movie makes way for an error message and ends when
 * the game restarts.
 */
#include <gtest/gtest.h>

#include "client/session/LocalBackendTest.h"
#include "client/session/NoxCriticalError.h"
#include "client/startup/cinematics/CinematicManager.h"
#include "client/startup/cinematics/CinematicStore.h"
#include "client/startup/cinematics/NUEMigratingCinematics.h"
#include "client/startup/cinematics/WorldIntroData.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/world/camera/GroundCameraDirector.h"
#include "client/world/camera/WorldCameraStore.h"
#include "client/world/input/InputManager.h"
#include "engine/anim/Animated.h"
#include "engine/assets/Resources.h"
#include "engine/core/LogForTest.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"

namespace WylApp {
namespace {

using engine::SceneObject;

// The cinematics on the map as the game ships them, in steps of 0.1 seconds.
struct WorldPanTest : testing::Test {
  WorldPanTest() {
    CinematicStore::EnsureInstance();
    world.findScene = engine::resources::FindScene;
    SceneObject::Create("Input")->Add<InputManager>();
    const std::string settings = "Config/ScriptableObjects/WorldMapCameraConfig";
    cameras.Init(*map, {0, 0, 0}, {300, 0, 300}, {150, 0, 150}, WorldCameraMode::Local, {settings, settings, settings});
    home->SetPosition({150, 0, 150});
    Frames(2);
  }
  // The camera store is a singleton that outlives the fixture, so its handlers are removed here,
  // before the members below are destroyed.
  ~WorldPanTest() override { cameras.UnregisterHandlers(); }

  // One pass is one game frame: updates, waiting routines, animations, late updates, and
  // destructions only after these. Frames(12) therefore advances the game by 1.2 seconds.
  void Frames(int count) {
    for (int i = 0; i < count; ++i) {
      engine::time::BeginFrame();
      world.Update();
      world.ResumeRoutines();
      engine::Animated::AdvanceAll();
      world.LateUpdate();
      world.CarryOutDestructions();
      world.EndFrame();
    }
  }
  void Play(const std::string& cinematic) {
    CinematicManager::Instance().Play(cinematic, WorldIntroData{home, cameras.OriginalCameraRoot()});
    // Gives the scene time to start and attach the camera before the checks below.
    Frames(2);
    EXPECT_TRUE(CinematicStore::IsPlaying()) << cinematic;
    EXPECT_EQ(cameras.Camera()->Owner().Parent(), home) << cinematic;
  }
  void ExpectRestored(const std::string& cinematic) {
    EXPECT_FALSE(CinematicStore::IsPlaying()) << cinematic;
    EXPECT_FALSE(world.IsLoaded(cinematic)) << cinematic;
    EXPECT_EQ(cameras.Camera()->Owner().Parent(), map) << cinematic;
    EXPECT_TRUE(cameras.CameraDirector()->IsEnabled()) << cinematic;
    // Neither the camera nor the staged props may remain under the base.
    EXPECT_EQ(home->ChildCount(), 0u) << cinematic;
  }

  // The order of the members matters, because they are constructed from top to bottom: the world
  // exists before the map and the base are created, and the fixed step applies before the
  // constructor's body runs its first frames.
  const engine::LogForTest log;
  engine::World world;
  SceneObject* map = SceneObject::Create("Map");
  SceneObject* home = SceneObject::Create("Home");
  WorldCameraStore& cameras = WorldCameraStore::Instance();
  const engine::time::FixedStep step{0.1f};
};

// At 0.1 seconds a frame this is 10 seconds.
constexpr int kWholeCinematicFrames = 100;  // longer than any of the cinematics

TEST_F(WorldPanTest, CameraIsReturnedWheneverACinematicEnds) {
  for (const char* faction : {PlayerFaction::Tehlani, PlayerFaction::Kovant}) {
    CinematicManager::InitializeToFactionSelected(faction);
    const CinematicManager& cinematics = CinematicManager::Instance();
    for (const std::string& cinematic :
         {cinematics.WORLD_PAN_CINE_01, cinematics.WORLD_PAN_CINE_02, cinematics.WORLD_PAN_CINE_03,
          cinematics.WORLD_PAN_CINE_04, cinematics.WORLD_PAN_CINE_05}) {
      // Play has already run two frames, so the skip comes after 2, 3 or 14 frames, which is 0.2,
      // 0.3 or 1.4 seconds into the cinematic.
      for (const int frames : {0, 1, 12}) {
        Play(cinematic);
        Frames(frames);
        ReactiveViewLayer::Dispatcher::Dispatch(SkipCinematic());
        // These 1.2 seconds outlast the 0.6 seconds after which a skip gives the camera back.
        Frames(12);
        ExpectRestored(cinematic);
      }
      // Played again, this time to its own end. Where that leaves the camera under the base, the
      // next cinematic in the loop starts from there, and skipping it must still bring the camera
      // back to the map.
      Play(cinematic);
      Frames(kWholeCinematicFrames);
      // The others leave the camera to the next cinematic.
      if (cinematic == cinematics.WORLD_PAN_CINE_05) ExpectRestored(cinematic);
    }
  }
}

TEST_F(WorldPanTest, CameraSurvivesTheEndOfTheScene) {
  const std::string cinematic = CinematicManager::Instance().WORLD_PAN_CINE_02;
  Play(cinematic);
  // Ends the scene without a skip or a regular finish, so the return of the camera depends on
  // OnDestroy.
  CinematicManager::Instance().StopCurrentCinematic();
  Frames(2);
  ExpectRestored(cinematic);
}

TEST_F(WorldPanTest, NextCinematicKeepsTheCameraAfterASkip) {
  const CinematicManager& cinematics = CinematicManager::Instance();
  Play(cinematics.WORLD_PAN_CINE_02);
  ReactiveViewLayer::Dispatcher::Dispatch(SkipCinematic());
  // Only 0.1 of the 0.6 seconds before the skipped cinematic gives the camera back have passed, so
  // the next one starts while the first is still the holder.
  Frames(1);
  Play(cinematics.WORLD_PAN_CINE_05);
  // By now the delay of the skipped cinematic has run out. The camera must still be under the
  // base, with the ground camera disabled, because the new holder is playing.
  Frames(12);
  EXPECT_EQ(cameras.Camera()->Owner().Parent(), home);
  EXPECT_FALSE(cameras.CameraDirector()->IsEnabled());
  Frames(kWholeCinematicFrames);
  ExpectRestored(cinematics.WORLD_PAN_CINE_05);
}

TEST_F(WorldPanTest, CameraReturnsToItsMapWhenTheNextCinematicNeverComes) {
  Play(CinematicManager::Instance().WORLD_PAN_CINE_01);
  Frames(kWholeCinematicFrames);
  EXPECT_EQ(cameras.Camera()->Owner().Parent(), home);
  // No further cinematic takes the camera over, so closing the world camera has to bring it back
  // from the base.
  cameras.CloseWorldCamera();
  EXPECT_EQ(cameras.Camera()->Owner().Parent(), map);
}

// The player gets the camera back before the base moves, and at the end. The last cinematic cannot be skipped.
TEST_F(WorldPanTest, MigrationCinematicsReturnTheCamera) {
  for (const char* faction : {PlayerFaction::Tehlani, PlayerFaction::Kovant}) {
    CinematicManager::InitializeToFactionSelected(faction);
    CinematicManager& cinematics = CinematicManager::Instance();
    const auto play = [&](const std::string& cinematic) {
      cinematics.Play(cinematic, NUEMigratingCineData{home, {0, 0, 0}, cameras.OriginalCameraRoot()});
      Frames(3);
      EXPECT_TRUE(CinematicStore::IsPlaying()) << cinematic;
      EXPECT_EQ(cameras.Camera()->Owner().Parent(), home) << cinematic;
    };
    for (const std::string& cinematic : {cinematics.NUE_MIGRATING_CINE_00, cinematics.NUE_MIGRATING_CINE_01}) {
      play(cinematic);
      ReactiveViewLayer::Dispatcher::Dispatch(SkipCinematic());
      Frames(12);
      ExpectRestored(cinematic);
      // The skip above and this full run cover both ways in which the cinematic can end.
      play(cinematic);
      Frames(kWholeCinematicFrames);
      // The store keeps the name of the finished cinematic while IsPlaying is already false. The
      // camera's parent isn't checked here; it is checked after the third cinematic, which has to
      // return it.
      EXPECT_EQ(CinematicStore::CinematicName(), cinematic);
      EXPECT_FALSE(CinematicStore::IsPlaying()) << cinematic;
    }
    play(cinematics.NUE_MIGRATING_CINE_02);
    Frames(kWholeCinematicFrames);
    ExpectRestored(cinematics.NUE_MIGRATING_CINE_02);
    play(cinematics.NUE_MIGRATING_CINE_03);
    ReactiveViewLayer::Dispatcher::Dispatch(SkipCinematic());
    Frames(12);
    // A skip that took effect would have ended the scene within these 1.2 seconds, so a scene that
    // is still loaded shows that it was ignored.
    EXPECT_TRUE(world.IsLoaded(cinematics.NUE_MIGRATING_CINE_03));
    EXPECT_EQ(cameras.Camera()->Owner().Parent(), home);
    Frames(kWholeCinematicFrames);
    ExpectRestored(cinematics.NUE_MIGRATING_CINE_03);
  }
}

struct MigrationMovieTest : LocalBackendTest {
  // Lets the game's own world find the scenes, as the other fixture does for its local world.
  MigrationMovieTest() { engine::World::Instance().findScene = engine::resources::FindScene; }

  const engine::time::FixedStep step{0.1f};
};

TEST_F(MigrationMovieTest, MessagesAreNotCovered) {
  const std::string movie = CinematicManager::Instance().NUE_MIGRATE_TRANSITION_MOVIE;
  const engine::World& world = engine::World::Instance();
  // Looks the movie up on each call and uses the result unchecked, so it may be called only while
  // the movie is loaded. After the restart the test asks IsLoaded instead.
  const auto isVisible = [&] { return world.FindComponent<NUEMigratingMovie>()->videoCamera->Owner().IsActive(); };
  CinematicManager::Instance().Play(movie);
  // Runs the movie for 8 seconds, so that it is visible before the error appears.
  game.RunFrames(80);
  EXPECT_TRUE(isVisible());
  NoxCriticalError::ShowError();
  // The error window doesn't have to exist right after ShowError, so the test waits for it and
  // then grants the movie one frame to react.
  ASSERT_TRUE(Until([] { return NoxCriticalError::Instance() != nullptr; }));
  game.RunFrames(1);
  EXPECT_FALSE(isVisible());
  NoxCriticalError::Close();
  game.RunFrames(1);
  EXPECT_TRUE(isVisible());
  EnterStartupMode();
  game.RunFrames(1);
  EXPECT_FALSE(world.IsLoaded(movie)) << "the movie must end when the game restarts";
}

}  // namespace
}  // namespace WylApp
