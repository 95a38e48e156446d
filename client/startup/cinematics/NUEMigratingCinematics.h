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

// The cinematics of the migration. First the camera rises from the sacred site, then a line leads to the player's base.
// Once the player has agreed to leave, the third one shows their loot until the screen is black. The base moves while
// another cinematic covers the map, and the last one shows it landing at the position the player chose. Skipping one of
// the first two leads straight to the move.
class NUEMigratingCinematic : public WorldPanCinematic {
 protected:
  explicit NUEMigratingCinematic(const char* logName) : WorldPanCinematic(logName) {}

  void OnStart() override;
  virtual void Stage(const NUEMigratingCineData& data);
  bool IsReady() override { return !groundCamera || WorldPanCinematic::IsReady(); }
  void Begin() override;
  void Skip() override { SkipInBlack(); }
  void EndSkipped() override { End(); }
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
  void Finish() override { PassCamera(); }
  void EndSkipped() override;
};

class NUEMigratingCinematic_01 : public NUEMigratingCinematic {
 public:
  NUEMigratingCinematic_01() : NUEMigratingCinematic("NUEMigratingCinematic_01") {}

  engine::Ref<vfx_world_commanderLine> commanderLine;  // may be left out

  static void describe(auto& type) { Fields<&NUEMigratingCinematic_01::commanderLine>(type); }

 protected:
  void Stage(const NUEMigratingCineData& data) override;
  void Finish() override { ReleaseCamera(); }
  void Skip() override {
    SkipInBlack();
    TellEnd(sceneName);
  }
  void EndSkipped() override;
};

class NUEMigratingCinematic_02 : public NUEMigratingCinematic {
 public:
  NUEMigratingCinematic_02() : NUEMigratingCinematic("NUEMigratingCinematic_02") {}

 protected:
  void Stage(const NUEMigratingCineData& data) override;
  void Begin() override;
  void Finish() override { ReleaseCamera(); }
};

// The last one: skipping it simply ends it.
class NUEMigratingCinematic_03 : public NUEMigratingCinematic {
 public:
  NUEMigratingCinematic_03() : NUEMigratingCinematic("NUEMigratingCinematic_03") {}

 protected:
  void Stage(const NUEMigratingCineData& data) override;
  bool IsReady() override { return true; }
  void Begin() override;
  void Skip() override { Finish(); }
  void Finish() override;
};

// Covers the loading of the continent: plays until the map is there, then dispatches MovieFinished with the name of its
// scene.
class NUEMigratingParallaxCinematic_01 : public engine::Component {
 public:
  engine::Ref<engine::Camera> videoCamera;  // renders the cinematic

  static void describe(auto& type) { Fields<&NUEMigratingParallaxCinematic_01::videoCamera>(type); }

 protected:
  void OnStart() override;

 private:
  engine::Routine Play();
  void End() const;

  std::string sceneName;
};

}  // namespace WylApp
