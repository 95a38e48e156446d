#pragma once

#include "client/startup/cinematics/CinematicController.h"

class GroundCameraDirector;

namespace WylApp {

// A cinematic on the map: the camera flies around the player's base. Expects a WorldIntroData.
class WorldPanCinematic : public CinematicController {
 public:
  explicit WorldPanCinematic(const char* logName = "WorldIntroCinematic") : logName_(logName) {}

  engine::Ref<engine::SceneObject> stagedProps;  // placed around the base; may be null

  static void describe(auto& type) { Fields<&WorldPanCinematic::stagedProps>(type); }

 protected:
  void OnStart() override;
  bool IsReady() override;
  void Begin() override;
  void Skip() override;
  void OnDestroy() override;

  void RestoreCamera();
  void EndAndKeepCamera();     // ends the cinematic; the next one continues from this camera position
  void EndAndRestoreCamera();  // ends the cinematic; the player controls the camera again
  void FadeOutAndSkip();       // gives the camera back behind a black screen, then calls EndSkipped
  virtual void EndSkipped();
  void BindCamera();  // binds the map's camera to the tracks
  // Makes the camera and the props children of `parent` until the cinematic gives the camera back.
  void AttachCameraAndProps(engine::SceneObject& parent, const engine::Ref<engine::SceneObject>& cameraParent);

  engine::Ref<GroundCameraDirector> groundCamera;
  engine::Ref<engine::SceneObject> mainCamera, originalCameraParent;
  static inline engine::Ref<WorldPanCinematic> cameraHolder_;  // the cinematic that has to give the camera back
  const char* const logName_;
};

// A cinematic that another one continues from the same camera position.
class WorldPanCinematic_01 : public WorldPanCinematic {
 public:
  WorldPanCinematic_01() : WorldPanCinematic("WorldIntroCinematic_01") {}

 protected:
  void OnStart() override;
  void Finish() override { EndAndKeepCamera(); }
};

// A cinematic after which the player controls the camera again.
class WorldPanCinematic_02 : public WorldPanCinematic {
 public:
  WorldPanCinematic_02() : WorldPanCinematic("WorldIntroCinematic_02") {}

 protected:
  void OnStart() override;
  void Finish() override { EndAndRestoreCamera(); }
};

// Stirs up dust around the player's base on start.
class ActivateDustCloudsOnBase : public engine::Component {
 protected:
  void OnStart() override;
};

}  // namespace WylApp
