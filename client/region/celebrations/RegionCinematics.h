#pragma once

#include "client/region/celebrations/ChallengerUnlockCelebrationController.h"
#include "client/region/life/VendorZoom.h"
#include "client/startup/cinematics/CinematicController.h"
#include "client/world/camera/GroundCameraDirector.h"

namespace Wyl::Region::Cinematics {

// A cinematic that moves the town's camera, by its track "Camera" or "Animation Track".
class RegionCinematic : public WylApp::CinematicController {
 protected:
  using Celebration = UI::Region::Components::ChallengerUnlockCelebrationController;

  void OnStart() override;
  bool IsReady() override { return groundCamera && groundCamera->CameraRigTransform(); }
  void Begin() override;
  void Skip() override;
  void OnDestroy() override;

  void ReturnCamera(float zoom = -1);  // -1: the initial zoom. Does nothing if the camera was already given back
  virtual void OnSkipped() {}          // called while the screen is black

  engine::Ref<GroundCameraDirector> groundCamera;
  bool hasCamera = false;
};

// A cinematic about the herald. Skipping one skips them all.
class ChallengerCinematic : public RegionCinematic {
 protected:
  void Finish() override;  // leaves the camera where it is, for the next cinematic
  void OnSkipped() override;
};

// Binds the figures around the herald to the tracks "Warrior", "Gatherer" and "Hunter". In this cinematic the warrior
// and the hunter are swapped.
class ChallengerUnlockCinematic_01 : public ChallengerCinematic {
 protected:
  void OnStart() override;
  void Begin() override;
};

// The last cinematic: it gives the camera back to the player.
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

// ---- Pan over the town to the giver of the player's first quest
class RegionPanCinematic_01 : public RegionCinematic {
 public:
  engine::Held<TimeOfDaySettings> todOverride;  // the light until the camera nears the quest giver; may be null

  static void describe(auto& type) { Fields<&RegionPanCinematic_01::todOverride>(type); }

 protected:
  void OnStart() override;
  void Begin() override;
  void Finish() override;
  void OnSkipped() override;
  void OnDestroy() override;

 private:
  engine::Ref<VendorZoom> vendorZoom;  // null if there is no quest giver
  bool hasChangedLight = false;
};

}  // namespace Wyl::Region::Cinematics
