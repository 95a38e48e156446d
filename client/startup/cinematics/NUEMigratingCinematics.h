#pragma once

#include <string>

#include "client/startup/cinematics/WorldPanCinematics.h"
#include "client/world/map/vfx_world_commanderLine.h"
#include "engine/render/Camera.h"

namespace WylApp {

// Data for the cinematics in which the player leaves the first island.
struct NUEMigratingCineData {
  engine::Ref<engine::SceneObject> rootTransform;  // the cinematic plays around it
  engine::Vector3 homeBasePos;
  engine::Ref<engine::SceneObject> originalCameraParent;  // the camera's parent before the cinematic
};

// The cinematics of the migration. First the camera rises from the sacred site, then a line leads to the player's base,
// and the third one shows their loot until the screen is black. All three share one flight of the camera. The base
// moves while a movie covers the map, and the last cinematic shows it landing at the position the player chose.
// Skipping the flight from the sacred site, or the line to the base, leads straight to the move.
class NUEMigratingCinematic : public WorldPanCinematic {
 protected:
  explicit NUEMigratingCinematic(const char* logName) : WorldPanCinematic(logName) {}

  void OnStart() override;
  virtual void SetUpScene(const NUEMigratingCineData& data);
  bool IsReady() override { return !groundCamera || WorldPanCinematic::IsReady(); }
  void Begin() override;
  void Skip() override { FadeOutAndSkip(); }
  void ShowLoot();

  // Continues the tutorial right before the step that moves the base. Returns false if no such step follows.
  static bool JumpToMigration(bool alsoToMovie);
};

class NUEMigratingCinematic_00 : public NUEMigratingCinematic {
 public:
  NUEMigratingCinematic_00() : NUEMigratingCinematic("NUEMigratingCinematic_00") {}

 protected:
  void OnStart() override;
  void Begin() override;
  void Finish() override { EndAndKeepCamera(); }
  void EndSkipped() override;
};

class NUEMigratingCinematic_01 : public NUEMigratingCinematic {
 public:
  NUEMigratingCinematic_01() : NUEMigratingCinematic("NUEMigratingCinematic_01") {}

  engine::Ref<vfx_world_commanderLine> commanderLine;  // may be null

  static void describe(auto& type) { Fields<&NUEMigratingCinematic_01::commanderLine>(type); }

 protected:
  void SetUpScene(const NUEMigratingCineData& data) override;
  void Finish() override { EndAndKeepCamera(); }
  void Skip() override {
    FadeOutAndSkip();
    NotifyEnded(sceneName);
  }
  void EndSkipped() override;
};

class NUEMigratingCinematic_02 : public NUEMigratingCinematic {
 public:
  NUEMigratingCinematic_02() : NUEMigratingCinematic("NUEMigratingCinematic_02") {}

 protected:
  void SetUpScene(const NUEMigratingCineData& data) override;
  void Begin() override;
  void Finish() override { EndAndRestoreCamera(); }
};

// Shows the base landing at its new position. Cannot be skipped.
class NUEMigratingCinematic_03 : public NUEMigratingCinematic {
 public:
  NUEMigratingCinematic_03() : NUEMigratingCinematic("NUEMigratingCinematic_03") {}

 protected:
  void SetUpScene(const NUEMigratingCineData& data) override;
  bool IsReady() override { return true; }
  bool CanSkip() override { return false; }
  void Begin() override;
  void Finish() override;
};

// A movie that covers the loading of the continent: it plays until the map is there, then dispatches MovieFinished.
class NUEMigratingMovie : public engine::Component {
 public:
  engine::Ref<engine::Camera> videoCamera;  // renders the movie

  static void describe(auto& type) { Fields<&NUEMigratingMovie::videoCamera>(type); }

 protected:
  void PlayUntilMapIsLoaded(float minSeconds);
  void End() const;

  std::string sceneName;
  std::string movieName;  // name in MovieFinished

 private:
  engine::Routine WaitForMap(float minSeconds);
  void Unload() const;
};

// Plays the clip of the Animation on the same object.
class NUEMigratingTransitionMovie : public NUEMigratingMovie {
 public:
  std::string moviePath = "Movies/cin_nue_nueComplete_loadingScreen_01";

  static void describe(auto& type) {
    NUEMigratingMovie::describe(type);
    Fields<&NUEMigratingTransitionMovie::moviePath>(type);
  }

 protected:
  void OnStart() override;
};

// Plays the CinematicTracks on the same object.
class NUEMigratingParallaxCinematic_01 : public NUEMigratingMovie {
 protected:
  void OnStart() override;
};

}  // namespace WylApp
