#pragma once

#include "client/startup/cinematics/CinematicController.h"

class GroundCameraDirector;

namespace WylApp {

// A film over the map: its camera flies around the player's base. Its data is a WorldIntroData.
class WorldPanCinematic : public CinematicController {
 public:
  explicit WorldPanCinematic(const char* logName = "WorldIntroCinematic") : logName_(logName) {}

  engine::Ref<engine::SceneObject> stagedProps;  // of the scene, that stand around the base; may be left out

  static void describe(auto& type) { Fields<&WorldPanCinematic::stagedProps>(type); }

 protected:
  void OnStart() override;
  bool IsReady() override;
  void Begin() override;
  void Skip() override;
  void OnDestroy() override;

  void GiveBackCamera();
  void PassCamera();     // ends it: the next film goes on where this one leaves the camera
  void ReleaseCamera();  // ends it: the player looks around by himself from there on
  void SkipInBlack();    // he gets his camera back behind a black screen; then comes what follows
  virtual void EndSkipped();
  void TakeCamera();  // for its tracks
  // The camera and the props hang there from now on, until the film gives them back.
  void StageAt(engine::SceneObject& place, const engine::Ref<engine::SceneObject>& cameraParent);

  engine::Ref<GroundCameraDirector> groundCamera;
  engine::Ref<engine::SceneObject> mainCamera, originalCameraParent;
  static inline engine::Ref<WorldPanCinematic> holder_;  // the one that has to give the camera back
  const char* const logName_;
};

// The next film goes on where this one leaves the camera.
class WorldPanCinematic_01 : public WorldPanCinematic {
 public:
  WorldPanCinematic_01() : WorldPanCinematic("WorldIntroCinematic_01") {}

 protected:
  void OnStart() override;
  void Finish() override { PassCamera(); }
};

// The player looks around by himself from there on.
class WorldPanCinematic_02 : public WorldPanCinematic {
 public:
  WorldPanCinematic_02() : WorldPanCinematic("WorldIntroCinematic_02") {}

 protected:
  void OnStart() override;
  void Finish() override { ReleaseCamera(); }
};

// Stirs up dust around the player's base as soon as it is there.
class ActivateDustCloudsOnBase : public engine::Component {
 protected:
  void OnStart() override;
};

}  // namespace WylApp
