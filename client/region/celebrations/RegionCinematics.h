#pragma once

#include "client/region/celebrations/ChallengerUnlockCelebrationController.h"
#include "client/region/life/VendorZoom.h"
#include "client/startup/cinematics/CinematicController.h"
#include "client/world/camera/GroundCameraDirector.h"

namespace Wyl::Region::Cinematics {

// A film over the town, which flies its camera: the track "Camera" or "Animation Track".
class RegionCinematic : public WylApp::CinematicController {
 protected:
  using Celebration = UI::Region::Components::ChallengerUnlockCelebrationController;

  void OnStart() override;
  bool IsReady() override { return groundCamera && groundCamera->CameraRigTransform(); }
  void Begin() override;
  void Skip() override;
  void OnDestroy() override;

  void GiveBackCamera(float zoom = -1);  // -1: as at the beginning. Nothing when the player has it already
  virtual void OnSkipped() {}            // the screen is black

  engine::Ref<GroundCameraDirector> groundCamera;
  bool hasCamera = false;
};

// ---- Of several about the herald. Who skips one has seen them all.

class ChallengerCinematic : public RegionCinematic {
 protected:
  void Finish() override;  // the next one goes on where this one leaves the camera
  void OnSkipped() override;
};

// The figures around the herald are its tracks "Warrior", "Gatherer" and "Hunter". Here those who fight change places.
class ChallengerUnlockCinematic_01 : public ChallengerCinematic {
 protected:
  void OnStart() override;
};

// The last one: the player looks around by himself from there on.
class ChallengerUnlockCinematic_02 : public RegionCinematic {
 protected:
  void OnStart() override;
  void Finish() override;
};

class KovantChallengerUnlockCinematic_01 : public ChallengerCinematic {
 protected:
  void OnStart() override;
  void Begin() override;
};

// ---- Over the whole town, to who has the player's first quest
class RegionPanCinematic_01 : public RegionCinematic {
 protected:
  void OnStart() override;
  void Begin() override;
  void Finish() override;
  void OnDestroy() override;

 private:
  engine::Ref<VendorZoom> vendorZoom;  // null while there is nobody
  bool isLit = false;                  // as it wants to be seen
};

}  // namespace Wyl::Region::Cinematics
