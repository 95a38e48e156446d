/*
 * Turns touches and panel buttons into camera movements over the ground. OnCreate connects the
 * input events and applies the first extents; after that, a tap or a button picks a target and
 * hands it to MoveTo, Follow or FlyToGuide, which pass it to CameraDirector with callbacks for the
 * end of the flight. Flights that go up and down also work out a higher zoom and start a cloud
 * fade of the same length. The fades run as routines beside the flight and read the camera's
 * height in each frame.
 */
#include "client/devtools/debug/DebugRegionManager.h"

#include <imgui/imgui.h>

#include <algorithm>

#include "client/modes/DebugModes.h"
#include "client/modes/GameModeCog.h"
#include "client/world/camera/CameraTargetGuide.h"
#include "client/world/camera/CameraUtils.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/gui/DevGui.h"
#include "engine/gui/DevMenu.h"
#include "engine/input/Input.h"
#include "toolkit/input/HitTest.h"
#include "toolkit/text/Label.h"

using engine::DevGui;
using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;
using engine::log::Info;

REGISTER_CLASS(DebugRegionManager, engine::Component);
REGISTER_CLASS(DebugTapDetector, engine::Component);

// Drops the height, so that a flight aims at the plane y = 0 even if the object's origin lies
// above it.
static Vector3 OnGround(const Vector3& position) { return {position.x, 0, position.z}; }

// ---- Setup

void DebugRegionManager::OnCreate() {
  // Clouds are optional: without them the material stays null and SetCloudAlpha does nothing.
  if (Clouds) m_cloudsMat = Clouds->OwnMaterial();
  SetCloudAlpha(0);
  // A manager set on the component takes precedence. The leading :: is needed because the field
  // hides the class of the same name.
  if (!InputManager) InputManager = ::InputManager::Instance();
  UseInputManager(InputManager.Get());
  using Input = InputEventDispatcher;
  using Self = DebugRegionManager;
  Listen(&Input::OnTap, &Self::OnTap);
  Listen(&Input::OnMouseWheel, &Self::OnMouseWheel);
  Listen(&Input::OnTwoPress, &Self::OnTwoPress);
  Listen(&Input::OnTwoRelease, &Self::OnTwoRelease);
  Listen(&Input::OnDragStart, &Self::OnAnyDragStart);
  Listen(&Input::OnDrag, &Self::OnDrag);
  Listen(&Input::OnDragEnd, &Self::OnDragEnd);
  Listen(&Input::OnPress, &Self::OnPress);
  Listen(&Input::OnRelease, &Self::OnRelease);
  // m_extentsMode starts at -1, so this first call selects mode 0, "World".
  CycleExtentsMode();
}

// ---- Touches

bool DebugRegionManager::IsPressPointBlocking() const {
  // Tests where the pointer is now, not the position that came with the event.
  const bool isOverUI = toolkit::IsOverUI(engine::input::PointerPosition());
  Info("DebugRegionManager isOverUI: {}", isOverUI ? "True" : "False");
  return isOverUI;
}

// The flag lasts until the release, so a drag that began over the UI does not move the camera even
// after the pointer has left the UI.
void DebugRegionManager::OnPress(Vector2 pos) {
  if (IsPressPointBlocking()) {
    m_pressStartedOverBlockingElement = true;
  } else {
    CameraDirector->OnPressGround(pos);
  }
}

void DebugRegionManager::OnRelease(Vector2 pos) {
  // Reads and resets the flag in one step: the release of a blocked press is swallowed too, and
  // the next press starts unblocked.
  if (!std::exchange(m_pressStartedOverBlockingElement, false)) CameraDirector->OnReleaseGround(pos);
}

void DebugRegionManager::OnDragStart(Vector2 startPos, Vector2 curPos) {
  if (!m_pressStartedOverBlockingElement) CameraDirector->OnDragStartGround(startPos, curPos);
}

void DebugRegionManager::OnDrag(Vector2 prevPos, Vector2 curPos) {
  if (!m_pressStartedOverBlockingElement) CameraDirector->OnDragGround(prevPos, curPos);
}

void DebugRegionManager::OnMouseWheel(float delta, Vector2 pos) {
  // The minus sign reverses the wheel: with the default factor 0.05, a delta of 2 becomes a zoom
  // change of -0.1.
  CameraDirector->ZoomDelta(-DebugMouseZoomDeltaFactor * delta, pos, /*instant=*/false, /*zoomToMousePos=*/true);
}

void DebugRegionManager::OnTap(Vector2 pos) {
  if (IsPressPointBlocking()) return Info("Tap blocked by UI");
  if (DisableHitChecksWhileNotOnRig && !CameraDirector->IsOnRig()) {
    return Info("Not on rig, not checking for building taps while in transition");
  }
  if (m_cameraState != CameraState::Manual || !GroundObjectManager) return;
  const auto hit = GroundObjectManager->CheckRayCollisionWithGameObject(pos);
  if (!hit) return;
  if (DisableInputDuringTransition) CameraDirector->DisableInput();
  const SceneObject& object = hit->collider->Owner();
  // An object with its own guide decides the camera's path and timing; others get the plain pan
  // with the settings of this component.
  if (object.Get<CameraTargetGuide>()) {
    FlyToGuide(object);
  } else {
    MoveTo(object.Position(), AutoPanZoom, AutoPanDuration, AutoPanZoomCurve);
  }
}

// ---- Camera flights

void DebugRegionManager::MoveTo(const Vector3& target, float zoom, float duration, const Curve& zoomCurve) {
  CameraDirector->MoveTo(OnGround(target), zoom, duration, AutoPanMotionCurve, zoomCurve,
                         {this, &DebugRegionManager::AutoPanCompletedCallback},
                         {this, &DebugRegionManager::AutoPanInterruptedCallback});
}

// Uses FollowTargetMoveToDuration rather than AutoPanDuration, so the panel's "Seconds" slider has
// no effect here.
void DebugRegionManager::Follow(SceneObject& target, float zoom, const Curve& zoomCurve) {
  CameraDirector->MoveToAndFollowTarget(&target, FollowTargetMoveToDuration, zoom, AutoPanMotionCurve, zoomCurve,
                                        {this, &DebugRegionManager::AutoPanCompletedCallback},
                                        {this, &DebugRegionManager::AutoPanInterruptedCallback}, FollowTargetLerpRate,
                                        FollowTargetLockZoom, FollowTargetStopTrigger);
}

// The object must carry a CameraTargetGuide, because it is dereferenced without a test. A guide
// that lacks either of its two points causes no flight.
void DebugRegionManager::FlyToGuide(const SceneObject& hut) {
  const auto& guide = *hut.Get<CameraTargetGuide>();
  if (!guide.Mount || !guide.LookAtTarget) return;
  // Both positions keep their height, unlike in MoveTo, since the mount is a point above or beside
  // the target and not a spot on the ground.
  CameraDirector->MoveToGuides(guide.Mount->Position(), guide.LookAtTarget->Position(), guide.IntroDuration,
                               guide.OutroDuration, guide.IntroCurve, guide.OutroCurve,
                               {this, &DebugRegionManager::GuideTransitionCompletedCallback},
                               {this, &DebugRegionManager::GuideTransitionInterruptedCallback});
}

void DebugRegionManager::FindRandomGameObject() {
  const SceneObject* object = GroundObjectManager->GetRandomObject();
  if (!object) return;
  Info("FindRandomGameObject");
  MoveTo(object->Position(), AutoPanZoom, AutoPanDuration, AutoPanZoomCurve);
}

void DebugRegionManager::FindRandomGameObjectSameZoom() {
  const SceneObject* object = GroundObjectManager->GetRandomObject();
  if (!object) return;
  Info("FindRandomGameObjectSameZoom");
  // Passing the current zoom as the goal keeps the end of the flight at the zoom where it began.
  MoveTo(object->Position(), CameraDirector->CurrentZoom(), AutoPanDuration, AutoPanZoomCurve);
}

void DebugRegionManager::FindRandomGameObjectSameZoomFixedSpeed() {
  const SceneObject* object = GroundObjectManager->GetRandomObject();
  // The speed is a divisor below, so zero or less ends the call here.
  if (!object || MaxTravelSpeed <= 0) return;
  Info("FindRandomGameObjectSameZoomFixedSpeed");
  // A longer way takes more time instead of more speed: 90 units at the default speed of 30 take 3
  // seconds.
  const float duration = glm::distance(CameraDirector->CurrentLookAtPoint(), object->Position()) / MaxTravelSpeed;
  Info("duration: {}", duration);
  MoveTo(object->Position(), CameraDirector->CurrentZoom(), duration, AutoPanZoomCurve);
}

void DebugRegionManager::FindRandomHut() {
  // Tested before a hut is picked, so m_currentHut does not change while the camera is off.
  if (!CameraDirector->IsEnabled()) return;
  const SceneObject* hut = GroundObjectManager->GetRandomHut(m_currentHut.Get());
  if (!hut) return;
  // The cast is needed only because the field holds a non-const reference; the hut itself is not
  // changed here.
  m_currentHut = const_cast<SceneObject*>(hut);
  FlyToGuide(*hut);
}

void DebugRegionManager::FollowRandomGameObjectSameZoom() {
  SceneObject* target = GroundObjectManager->GetRandomFollowObject();
  if (!target) return;
  Info("FollowRandomGameObjectSameZoom");
  Follow(*target, CameraDirector->CurrentZoom(), AutoPanZoomCurve);
}

// ---- Camera flights that zoom out and in again

float DebugRegionManager::HighPointZoom(const Vector3& target) const {
  // Distances from here on count as the full way, so the zoom at the top stops growing beyond 1500
  // units.
  constexpr float kFar = 1500;
  const float currentZoom = CameraDirector->CurrentZoom();
  const float distance = glm::distance(CameraDirector->CurrentLookAtPoint(), OnGround(target));
  // If the maximum bonus were 0.8, a target 750 units away would give 750 / 1500 * 0.8 = 0.4.
  const float zoomOutPerc = engine::Clamp01(distance / kFar) * CameraDirector->GetMaxBonusPercent();
  const float zoomDelt = zoomOutPerc - currentZoom;
  Info("distToTarget: {}", distance);
  Info("currentZoom: {}", currentZoom);
  Info("zoomOutPerc: {}", zoomOutPerc);
  Info("zoomDelt: {}", zoomDelt);
  Info("{}", zoomDelt > 0 ? "Cannon Ball!" : "Straight Shooter!");
  // Never goes below the current zoom. With a value of 0.4 from above, a current zoom of 0.3 rises
  // to 0.4, while a current zoom of 0.6 stays at 0.6 and the flight has no climb.
  const float highPointZoom = currentZoom + std::max(zoomDelt, 0.f);
  Info("highPointZoom: {}", highPointZoom);
  return highPointZoom;
}

void DebugRegionManager::OnFindUpDownClick() {
  if (const SceneObject* object = GroundObjectManager->GetRandomObject()) MoveToGameObjectUpAndDown(object->Position());
}

void DebugRegionManager::FindFurthestGameObject() {
  // Measured from the camera rig itself, not from the point it looks at.
  const SceneObject* object = GroundObjectManager->GetFurthestObject(CameraDirector->CameraRigTransform()->Position());
  if (object) MoveToGameObjectUpAndDown(object->Position());
}

void DebugRegionManager::MoveToGameObjectUpAndDown(const Vector3& position) {
  Info("FindRandomGameObjectUpAndDown");
  // The high zoom is the peak and not the end: the curve reaches 1 on the way and falls back.
  MoveTo(position, HighPointZoom(position), AutoPanDuration, UpAndDownCurve);
  // Takes the same duration as the flight, so that the clouds fade in step with the climb and
  // descent.
  FadeCloudsByCameraElevation(AutoPanDuration);
}

void DebugRegionManager::FollowUpDown() {
  SceneObject* target = GroundObjectManager->GetRandomFollowObject();
  if (!target) return;
  Info("FollowUpDown");
  FollowGameObjectUpAndDown(target);
}

void DebugRegionManager::FollowGameObjectUpAndDown(SceneObject* target) {
  // Callers outside the class can pass null; FollowUpDown has already tested its target.
  if (!target) return;
  Info("FollowGameObjectUpAndDown");
  Follow(*target, HighPointZoom(target->Position()), UpAndDownCurve);
  FadeCloudsByCameraElevation(FollowTargetMoveToDuration);
}

// Input comes back after a finished and after an interrupted pan alike, since OnTap may have
// turned it off before the flight.
void DebugRegionManager::AutoPanCompletedCallback() {
  Info("AutoPanCompletedCallback");
  CameraDirector->EnableInput();
}
void DebugRegionManager::AutoPanInterruptedCallback() {
  Info("AutoPanInterruptedCallback");
  CameraDirector->EnableInput();
}
void DebugRegionManager::GuideTransitionCompletedCallback() { Info("GuideTransitionCompleteCallback"); }
void DebugRegionManager::GuideTransitionInterruptedCallback() { Info("GuideTransitionInterruptedCallback"); }

// A new call replaces the pending one: a delay of 5 followed 2 seconds later by a delay of 1 turns
// input on after 3 seconds in all.
void DebugRegionManager::ReEnableCameraAfterDelay(float delay) {
  StopRoutine("ReEnableCamera");
  StartRoutine(
      [this, delay]() -> engine::Routine {
        co_await engine::Seconds(delay);
        CameraDirector->EnableInput();
      },
      "ReEnableCamera");
}

// ---- Clouds

void DebugRegionManager::SetCloudAlpha(float alpha) {
  if (m_cloudsMat) m_cloudsMat->SetColor("_Color", {1, 1, 1, alpha});
}

void DebugRegionManager::FadeCloudsInOut(float duration) {
  // Stops the previous run first, because two copies of this routine would overwrite each other's
  // alpha in every frame.
  StopRoutine("FadeClouds");
  StartRoutine(Fade(duration, /*isByElevation=*/false), "FadeClouds");
}

void DebugRegionManager::FadeCloudsByCameraElevation(float duration) {
  StopRoutine("FadeCloudsByElevation");
  StartRoutine(Fade(duration, /*isByElevation=*/true), "FadeCloudsByElevation");
}

engine::Routine DebugRegionManager::Fade(float duration, bool isByElevation) {
  // Time is added before the curve is read, so the last pass reads the curve at exactly 1. With a
  // duration of 1 and frames of 0.4, the curve is read at 0.4, 0.8 and 1, and then 1.2 ends the
  // loop.
  for (float elapsed = 0; elapsed <= duration;) {
    elapsed += engine::time::FrameTime();
    // A duration of 0 goes straight to the end of the curve without a division by zero.
    float alpha = CloudFadeInOutCurve.At(duration > 0 ? std::min(elapsed / duration, 1.f) : 1);
    if (isByElevation) {
      // Height scales the fade further. With the default limits 40 and 60, a rig at 50 reads the
      // elevation curve at 0.5; at 40 or lower it reads 0, and from 60 up it reads 1. The two
      // limits must differ, as their difference is the divisor.
      const float height = CameraDirector->CameraRigTransform()->Position().y - MinCloudShowElevation;
      alpha *= CloudsFadeElevationCurve.At(engine::Clamp01(height / (MaxCloudShowElevation - MinCloudShowElevation)));
    }
    SetCloudAlpha(alpha);
    co_await engine::NextFrame();
  }
}

// ---- Camera bounds

void DebugRegionManager::CycleExtentsMode() {
  // Runs 0, 1, 2, 3 and back to 0. A new mode needs a case below and a higher limit here.
  m_extentsMode = m_extentsMode >= 3 ? 0 : m_extentsMode + 1;
  switch (m_extentsMode) {
    case 0:
      CycleText = "World";
      WorldMapMode();
      break;
    case 1:
      CycleText = "Region";
      RegionMapMode();
      break;
    case 2:
      CycleText = "Axis Aligned";
      Combat1Mode();
      break;
    default:
      CycleText = "View Aligned";
      Combat2Mode();
      break;
  }
}

void DebugRegionManager::SetExtents(const Extents& extents) {
  // OnCreate gets here through CycleExtentsMode, so a component without a director must be able to
  // pass.
  if (!CameraDirector) return;
  // Without a center object the bounds lie around the world's origin.
  const Vector3 center = extents.Center ? OnGround(extents.Center->Position()) : Vector3(0);
  // The sides are offsets from the center: a Wid of 1000 gives -500 to 500.
  CameraDirector->SetCameraBounds({center.x, center.z}, extents.Rotation, -extents.Wid / 2, extents.Wid / 2,
                                  -extents.Hei / 2, extents.Hei / 2, 0, 0, 0, 0);
  // Takes the camera to the middle of the new bounds, as its old position may lie outside them.
  CameraDirector->MoveTo(center, 0.5f, 0.5f);
}

// ---- Panel

void DebugRegionManager::SliderDelta() {
  // With Pen at 0.5, a pull of 0.8 gives 0.4. The next line replaces the fixed factor with one
  // read from PenCurve at the pull itself, so the damping can change with its strength.
  Slider2 = Pen * Slider1;
  Slider3 = PenCurve.At(Slider1) * Slider1;
  Slider4 = CameraUtils::ReducePercent(Pen, Slider1);
}

void DebugRegionManager::ToggleDebugText() {
  if (const auto& label = CameraDirector->DebugText) label->SetEnabled(!label->IsEnabled());
}

void DebugRegionManager::Draw() {
  const DevGui::Panel panel("Camera", {16, 700});
  const auto button = [this](const char* text, void (DebugRegionManager::*method)()) {
    if (DevGui::Button(text)) (this->*method)();
  };
  using Own = DebugRegionManager;
  button("To something", &Own::OnFindObjectButtonClick);
  button("To a hut", &Own::OnFindHutButtonClick);
  button("Up and down", &Own::OnFindUpDownClick);
  button("At the same height", &Own::OnFindSameZoomClick);
  button("At an even speed", &Own::OnFindSameZoomMaxSpeedClick);
  button("To the farthest", &Own::OnFindFurthestClick);
  button("Follow", &Own::OnFollowSameZoomClick);
  button("Follow up and down", &Own::OnFollowUpDownClick);
  // Offers just the action that changes the present state.
  if (CameraDirector->IsEnabled()) {
    button("Camera off", &Own::OnDisableClick);
  } else {
    button("Camera on", &Own::OnEnableClick);
  }
  button("Next extents", &Own::CycleExtentsMode);
  DevGui::Text(CycleText);
  ImGui::SliderFloat("Seconds", &AutoPanDuration, 0.1f, 10);
  ImGui::SliderFloat("Speed", &MaxTravelSpeed, 1, 200);
  // The three bars are worked out again only when the slider moves, so they show 0 until its first
  // use.
  if (ImGui::SliderFloat("Pull", &Slider1, 0, 1)) SliderDelta();
  ImGui::ProgressBar(Slider2, {-1, 0}, "even");
  ImGui::ProgressBar(Slider3, {-1, 0}, "by curve");
  ImGui::ProgressBar(Slider4, {-1, 0}, "less and less");
}

// Constructed at static initialization, which adds the menu entry; the lambda runs later and asks
// for the debug scene "RegionCamera".
static const engine::DevMenu cameraFlights("Look/Camera", [] {
  using namespace WylGameplay;
  GameModeCog::TransitionIfPossible(GameModeCog::MODE_DEBUG_SCENE, DebugSceneMode::DebugSceneModeData{"RegionCamera"});
});
