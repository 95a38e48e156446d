/*
 * Shows a new army slot or commander by letting the camera follow animated guides, then opens a
 * popup and gives the camera back when it closes. Celebrate and DelaySkyreaverUnlockCelebration
 * lead to StartCelebration, whose routine ends the cinematic and calls ShowPopup; a skip arrives
 * at ShowPopup too. From there the way leads through ClosePopup, or directly, to End, which lifts
 * the BlockNUE set at the start.
 */
#include "client/region/celebrations/SkyreaverUnlockCelebrationController.h"

#include "client/army/units/NewArmyPopup.h"
#include "client/fx/CurveManager.h"
#include "client/progression/tutorial/reactions/NUEActions.h"
#include "client/region/celebrations/CommanderUnlock.h"
#include "client/region/perches/SkyreaverRoostController.h"
#include "client/region/RegionManager.h"
#include "client/startup/cinematics/CinematicManager.h"
#include "client/ui/view/Dispatcher.h"

REGISTER_CLASS(SkyreaverUnlockCelebrationController, engine::Component);

using ReactiveViewLayer::Dispatcher;

SkyreaverUnlockCelebrationController::SkyreaverUnlockCelebrationController()
    : UnlockCelebration(WylApp::CinematicManager::SKYREAVER_UNLOCK_CINE) {}

bool SkyreaverUnlockCelebrationController::Celebrate(std::int32_t skyreaverIndex, const std::string& focusKey) {
  const RegionManager* region = RegionManager::Instance();
  auto* controller = region ? region->SkyreaverUnlockCelebrationController() : nullptr;
  if (controller) controller->DelaySkyreaverUnlockCelebration(skyreaverIndex, focusKey);
  return controller != nullptr;
}

void SkyreaverUnlockCelebrationController::DelaySkyreaverUnlockCelebration(std::int32_t skyreaverIndex,
                                                                           const std::string& focusKey) {
  // A new request replaces one that is still waiting: calls for slots 1 and 2 within 0.2 seconds
  // give a single celebration, for slot 2.
  StopRoutine(delay_);
  // The routine runs on after this method has returned, so it keeps its own copy of focusKey
  // rather than a reference.
  delay_ = StartRoutine([this, skyreaverIndex, focusKey]() -> engine::Routine {
    constexpr float kDelaySeconds = 0.2f;
    co_await engine::Seconds(kDelaySeconds);
    GroundCameraDirector& camera = *RegionManager::Instance()->CameraDirector();
    // Puts the guide goals where the camera is now, so that StartCelebration, which gets them as
    // its starting points, begins without a jump.
    camera.ResetGoalToCurrentCameraTransform();
    StartCelebration(*camera.GuideGoalTransform, *camera.GuideGoalLookAtPoint, focusKey, skyreaverIndex,
                     /*wantsPopup=*/true);
  });
}

void SkyreaverUnlockCelebrationController::StartCelebration(const engine::SceneObject& startMountPoint,
                                                            const engine::SceneObject& startLookatPoint,
                                                            const std::string& focusKey, std::int32_t skyreaverIndex,
                                                            bool wantsPopup) {
  constexpr float kIntroSeconds = 1, kOutroSeconds = 2;
  RegionManager& region = *RegionManager::Instance();
  wantsUIPopup = wantsPopup;
  Begin(focusKey);
  Dispatcher::Dispatch(BlockNUE{true});
  auto* roosts = region.SkyreaverRoostController();
  // With five roosts, indexes 0 to 4 pass. An index of -1 or 5 takes the other branch, which plays
  // the animation at the point looked at and sends no mount.
  if (roosts && skyreaverIndex >= 0 && skyreaverIndex < std::ssize(roosts->Roosts)) {
    roosts->CelebrateUnlock(SkyreaverFlyDelay, skyreaverIndex);
    Anim->Owner().SetPosition(roosts->Roosts[skyreaverIndex]->Owner().Position());
  } else {
    Anim->Owner().SetPosition(startLookatPoint.Position());
  }
  Anim->Play();
  GroundCameraDirector& camera = *region.CameraDirector();
  const CurveManager& curves = CurveManager::Instance();
  camera.SetCameraRigForGuideMount(startMountPoint.Position(), startLookatPoint.Position());
  camera.MoveToGuides(MountPoint.Get(), LookatPoint.Get(), kIntroSeconds, kOutroSeconds, curves.ZoomInToTarget,
                      curves.ZoomOutFromTarget);
  // Without this, the timer of an earlier celebration could open its popup in the middle of the
  // new one.
  StopRoutine(cinematic_);
  cinematic_ = StartRoutine([this]() -> engine::Routine {
    co_await engine::Seconds(PopupDelay);
    EndCinematic();
    // With a popup, it opens after PopupDelay and input returns half a second later. Without one,
    // ShowPopup merely calls End, so it waits until input is back.
    if (wantsUIPopup) ShowPopup();
    co_await engine::Seconds(0.5f);
    EnableInput();
    if (!wantsUIPopup) ShowPopup();
  });
}

void SkyreaverUnlockCelebrationController::ShowPopup() {
  if (!wantsUIPopup) return End();
  NewArmyPopup::Open({this, &SkyreaverUnlockCelebrationController::ClosePopup});
}

void SkyreaverUnlockCelebrationController::ClosePopup() {
  constexpr float kInitialZoom = -1;
  // Closing the popup is what releases the camera; until then it stays with the guides.
  RegionManager::Instance()->CameraDirector()->ReturnToRig(kInitialZoom);
  End();
}

void SkyreaverUnlockCelebrationController::End() {
  // Read before the base class ends the celebration. End may be called when nothing is playing,
  // and then must not send the two actions again.
  const bool wasPlaying = IsPlaying();
  UnlockCelebration::End();
  if (!wasPlaying) return;
  Dispatcher::Dispatch(BlockNUE{false});
  Dispatcher::Dispatch(OnNewArmyPopupClosed());
}
