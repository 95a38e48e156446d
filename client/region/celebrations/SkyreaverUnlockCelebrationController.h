#pragma once

#include <cstdint>
#include <string>

#include "client/region/celebrations/UnlockCelebration.h"
#include "engine/anim/Animation.h"
#include "engine/scene/SceneObject.h"

// One more army can march: the camera flies to its perch, its mount lands there, and a window says so.
class SkyreaverUnlockCelebrationController : public UnlockCelebration {
 public:
  SkyreaverUnlockCelebrationController();

  engine::Ref<engine::SceneObject> MountPoint, LookatPoint;  // whom the camera follows
  engine::Ref<engine::Animation> Anim;                       // moves them. It stands at the perch that it is about
  float SkyreaverFlyDelay = 0;                               // seconds until the mount comes
  float PopupDelay = 3;                                      // and until the window does

  // For whoever opens a place for an army; they count from 0. False: the player is not in his town.
  static bool Celebrate(std::int32_t place, const std::string& focusKey = {});

  // The camera comes from these two. A place below 0 is about somebody who would lead an army: no mount comes.
  void StartCelebration(const engine::SceneObject& startMountPoint, const engine::SceneObject& startLookatPoint,
                        const std::string& focusKey, std::int32_t skyreaverIndex, bool wantsPopup);
  // From where the camera is, once the window that led here is closing.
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
  std::int32_t skyreaverIndex_ = 0;
  bool wantsUIPopup = false;
};
