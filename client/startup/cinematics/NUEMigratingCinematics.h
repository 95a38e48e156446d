#pragma once

#include <string>

#include "client/startup/cinematics/WorldPanCinematics.h"
#include "client/world/map/vfx_world_commanderLine.h"
#include "engine/render/Camera.h"

namespace WylApp {

// What the films about the way off the first island need to know.
struct NUEMigratingCineData {
  engine::Ref<engine::SceneObject> rootTransform;  // around which it plays
  engine::Vector3 homeBasePos;
  engine::Ref<engine::SceneObject> originalCameraParent;  // below which the camera hung before
};

// They follow each other: the camera rises from the sacred site, and a line leads to the player's base. He says that
// he leaves, and what he takes along is seen until all is black. Then his base moves, behind another film, and the last
// one shows how it lands where he wants it. Who skips one of the first two comes to where the base moves.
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

  // The tutorial goes on right before the step that moves the base. False: it does not lead there.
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

// Nobody skips it.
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

// Covers the way to the continent: it plays until the map is there, and tells "MovieFinished" with the name of its
// scene.
class NUEMigratingParallaxCinematic_01 : public engine::Component {
 public:
  engine::Ref<engine::Camera> videoCamera;  // sees it

  static void describe(auto& type) { Fields<&NUEMigratingParallaxCinematic_01::videoCamera>(type); }

 protected:
  void OnStart() override;

 private:
  engine::Routine Play();
  void End() const;

  std::string sceneName;
};

}  // namespace WylApp
