#pragma once

#include <cstdint>
#include <string>

#include "client/region/celebrations/UnlockCelebration.h"
#include "engine/anim/Animation.h"
#include "engine/scene/SceneObject.h"

// Celebrates a new army slot: the camera flies to its perch, its mount lands there, and a popup announces it.
class SkyreaverUnlockCelebrationController : public UnlockCelebration {
 public:
  SkyreaverUnlockCelebrationController();

  engine::Ref<engine::SceneObject> MountPoint, LookatPoint;  // guides that the camera follows
  engine::Ref<engine::Animation> Anim;                       // moves the guides; placed at the perch
  float SkyreaverFlyDelay = 0;                               // seconds until the mount comes
  float PopupDelay = 3;                                      // seconds until the popup opens

  // Celebrates the army slot with this index, counted from 0. Returns false if the player is not in the home base.
  static bool Celebrate(std::int32_t skyreaverIndex, const std::string& focusKey = {});

  // The camera starts at `startMountPoint`, looking at `startLookatPoint`. A negative `skyreaverIndex` celebrates a
  // commander who could lead an army; no mount arrives.
  void StartCelebration(const engine::SceneObject& startMountPoint, const engine::SceneObject& startLookatPoint,
                        const std::string& focusKey, std::int32_t skyreaverIndex, bool wantsPopup);
  // Starts from the current camera position, after a short delay in which the calling window closes.
  void DelaySkyreaverUnlockCelebration(std::int32_t skyreaverIndex, const std::string& focusKey = {});

  static void describe(auto& type) {
    using Controller = SkyreaverUnlockCelebrationController;
    Fields<&Controller::MountPoint, &Controller::LookatPoint, &Controller::Anim, &Controller::SkyreaverFlyDelay,
           &Controller::PopupDelay>(type);
  }

 protected:
  void End() override;
  void OnSkip() override { Skip({this, &SkyreaverUnlockCelebrationController::ShowPopup}); }

 private:
  void ShowPopup();
  void ClosePopup();

  engine::RoutineHandle delay_;
  bool wantsUIPopup = false;
};
