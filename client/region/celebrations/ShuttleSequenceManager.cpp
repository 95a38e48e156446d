/*
 * Flies the shuttle along waypoints and turns its hatch, driven by a small state machine.
 * Listeners for unlocks, inventory, windows and cinematics change the state, and OnUpdate then
 * moves the hull or the hatch while the state is LerpToPoint or OpenHatchLerp. Both movements
 * measure their progress with animTime, so whoever starts one must set it back to 0. The usual
 * round is Wait, LerpToPoint, ArrivedWait, OpenHatchLerp, ArrivedWait, LerpToPoint, Wait; an
 * unlock or a cinematic can jump straight to OpenHatchLerp.
 */
#include "client/region/celebrations/ShuttleSequenceManager.h"

#include "client/army/CommanderManager.h"
#include "client/region/celebrations/CommanderUnlock.h"
#include "client/region/celebrations/SkyreaverUnlockCelebrationController.h"
#include "client/region/RegionManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/NoxInventoryListener.h"
#include "client/startup/cinematics/CinematicManager.h"
#include "client/startup/cinematics/CinematicStore.h"
#include "client/ui/kit/NoxPopup.h"
#include "client/ui/window/WindowManager.h"
#include "engine/anim/Easing.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"

REGISTER_CLASS(ShuttleSequenceManager, engine::Component);
REGISTER_CLASS(CommanderUnlockOnTouch, TapTarget);
REGISTER_CLASS(ShuttleDepartOnTouch, TapTarget);

static constexpr float kHatchClosed = 0, kHatchOpen = -30;  // degrees

void ShuttleSequenceManager::OnStart() {
  if (!Hux::Zentro::Hub::Find<CommanderManager>()) return;  // previewed outside the game
  Listen<CommanderManager>(&CommanderManager::OnCommanderUnlocked, &ShuttleSequenceManager::OnCommanderUnlocked);
  Listen(WYL::NoxInventoryListener::OnInventoryChange, &ShuttleSequenceManager::OnInventoryChanged);
  Listen(Hux::WindowManager::Instance()->WindowCloseNotification, &ShuttleSequenceManager::OnWindowClosed);
  Listen(WylApp::CinematicStore::Instance().onChanged, &ShuttleSequenceManager::OnCinematicChanged);
  // A commander may have become unlockable before the listeners were there, so the first check
  // cannot wait for an event.
  CommanderUpdate();
}

// ---- Arrival and departure

void ShuttleSequenceManager::CommanderUpdate() {
  // Acts only on a shuttle at rest. A change during the arrival flight or while the hatch is open
  // is picked up by the calls on landing and on closing the window.
  const bool canUnlockCommander = Hux::Zentro::Hub::Find<CommanderManager>()->HasUnlockableCommander();
  if (canUnlockCommander && state_ == States::Wait) Fly(true);
  if (!canUnlockCommander && state_ == States::ArrivedWait) Depart();
}

void ShuttleSequenceManager::OnInventoryChanged(std::string_view item, std::int32_t) {
  if (engine::ContainsText(item, "shrd")) CommanderUpdate();
}

void ShuttleSequenceManager::Fly(bool isArrival) {
  state_ = States::LerpToPoint;
  wasArrive = isArrival;
  currentIndex = 0;
  animTime = 0;
  ShuttleLandingFX->SetActive(true);
}

void ShuttleSequenceManager::OnUpdate() {
  constexpr float kOpeningSeconds = 4;
  if (state_ != States::LerpToPoint && state_ != States::OpenHatchLerp) return;
  animTime += engine::time::FrameTime();
  if (state_ == States::LerpToPoint) {
    LerpToPoint();
  } else {
    RotateHatch(kHatchClosed, kHatchOpen, kOpeningSeconds);
  }
}

// Leg i runs from waypoint i to i + 1 and takes LerpTimes[i] seconds. With three waypoints,
// currentIndex goes from 0 to 1 after the first leg and the method returns; after the second it is
// 2, 2 + 1 < 3 fails, and the flight ends in the same frame. Both routes share LerpTimes, so it
// needs an entry for each leg of the longer one.
void ShuttleSequenceManager::LerpToPoint() {
  constexpr float kClosingSeconds = 3;
  const std::vector<Part>& locations = wasArrive ? ArrivalLocs : DepartureLocs;
  if (currentIndex + 1 < locations.size()) {
    const engine::SceneObject &from = *locations[currentIndex], &to = *locations[currentIndex + 1];
    const float fraction = engine::Ease(engine::Easing::QuadraticOut, animTime, 0, 1, LerpTimes[currentIndex]);
    ShuttleHull->SetPosition(engine::Lerp(from.Position(), to.Position(), fraction));
    ShuttleHull->SetRotation(engine::Slerp(from.Rotation(), to.Rotation(), fraction));
    // A departing shuttle shuts its hatch while it flies the first leg. An angle of 0 means that
    // the hatch was never opened or is already shut.
    if (!wasArrive && currentIndex == 0 && currentHatchAngle < 0)
      RotateHatch(kHatchOpen, kHatchClosed, kClosingSeconds);
    if (animTime <= LerpTimes[currentIndex]) return;
    animTime = 0;
    if (++currentIndex + 1 < locations.size()) return;
  }
  // Also reached at once if the route has fewer than two waypoints: there is no leg to fly, and
  // the hull stays where it is.
  ShuttleLandingFX->SetActive(false);
  state_ = wasArrive ? States::ArrivedWait : States::Wait;
  if (wasArrive) CommanderUpdate();  // the commander may have been unlocked during the flight
}

void ShuttleSequenceManager::RotateHatch(float from, float to, float seconds) {
  // Ease takes a start and a change, not an end. Opening goes from 0 by -30 degrees, so after 2 of
  // the 4 seconds the angle is -22.5. LerpToPoint reads the stored angle to see whether the hatch
  // is open.
  currentHatchAngle = engine::Ease(engine::Easing::QuadraticOut, animTime, from, to - from, seconds);
  ShuttleHatch->SetLocalRotation(engine::FromEuler({currentHatchAngle, 0, 0}));
}

// ---- Opening the hatch

void ShuttleSequenceManager::OpenHatch() {
  // A second tap finds OpenHatchLerp and is ignored, so the saved camera position is not
  // overwritten with one from the middle of the celebration.
  if (state_ == States::ArrivedWait) Celebrate();
}

void ShuttleSequenceManager::Celebrate() {
  // Must come before StartCelebration, which moves the camera. OnWindowClosed uses these values to
  // bring it back.
  if (const GroundCameraDirector* camera = RegionManager::ActiveCameraDirector()) {
    prevLookat = camera->CurrentLookAtPoint();
    prevCamZoom = camera->CurrentZoom();
  }
  // After LandForCinematic the hatch is already opening, and its time must not start again.
  if (state_ == States::ArrivedWait) {
    state_ = States::OpenHatchLerp;
    animTime = 0;
  }
  const RegionManager* region = RegionManager::Instance();
  auto* celebration = region ? region->SkyreaverUnlockCelebrationController() : nullptr;
  if (celebration) celebration->StartCelebration(*mount, *lookat, {}, -1, /*wantsPopup=*/true);
}

void ShuttleSequenceManager::OnCommanderUnlocked(const std::string&) {
  const WylApp::CinematicManager& cinematics = WylApp::CinematicManager::Instance();
  // If there is data for the commander cinematic, landing the shuttle is enough. Otherwise the
  // celebration at the shuttle takes its place, with the other popups out of the way.
  if (!cinematics.cinematicData.GetIf<CommanderUnlockData>()) {
    NoxPopup::CloseAllPopups();
    LandForCinematic();
    return Celebrate();
  }
  LandForCinematic();
}

// If a commander is unlocked on the map, the town is loaded only afterwards, and misses OnCommanderUnlocked.
void ShuttleSequenceManager::OnCinematicChanged() {
  const auto cinematic = WylApp::CinematicStore::Instance().GetState();
  const std::string& arrival = WylApp::CinematicManager::Instance().COMMANDER_UNLOCK_CINE;
  if (cinematic->isPlaying && cinematic->cinematicName == arrival) LandForCinematic();
}

// Lands at once, because cinematics and celebrations play in front of the shuttle.
void ShuttleSequenceManager::LandForCinematic() {
  // The store can change several times during one cinematic; starting again would make the hatch
  // jump back to closed.
  if (state_ == States::OpenHatchLerp) return;  // already landed
  // Needs at least one arrival waypoint, the last being the landing place. A flight in progress is
  // cut short, whichever way it was going.
  ShuttleHull->SetPosition(ArrivalLocs.back()->Position());
  ShuttleHull->SetRotation(ArrivalLocs.back()->Rotation());
  ShuttleLandingFX->SetActive(false);
  state_ = States::OpenHatchLerp;
  animTime = 0;
}

void ShuttleSequenceManager::OnWindowClosed(Hux::WindowInfoPtr window) {
  if (state_ != States::OpenHatchLerp || (window->name != "NewArmyPopup" && window->name != "NewCommanderModal"))
    return;
  GroundCameraDirector* camera = RegionManager::ActiveCameraDirector();
  if (camera && window->name == "NewArmyPopup") camera->ReturnToRig(prevCamZoom, prevLookat);
  // CommanderUpdate sends the shuttle away only from ArrivedWait, so the state has to change
  // first. If another commander can be unlocked, the shuttle stays.
  state_ = States::ArrivedWait;
  CommanderUpdate();
}
