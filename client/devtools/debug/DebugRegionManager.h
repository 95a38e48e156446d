/*
 * Keeps the tunable settings of the camera flights together with the little state that lasts
 * between input events. The fields listed in describe are the setup, and the panel can change some
 * of them while the tool runs. Public button actions mostly forward to the private Find and Follow
 * methods, which choose a target and then share MoveTo, Follow and FlyToGuide. OnCreate has to run
 * before input arrives, because it connects the handlers, and OnDestroy disconnects them.
 */
#pragma once

#include <string>

#include "client/region/life/GroundObjectManager.h"
#include "client/world/camera/GroundCameraDirector.h"
#include "client/world/input/InputListening.h"
#include "engine/gui/DevTool.h"
#include "engine/render/Renderer.h"

// Flies the town's camera to near and far objects in several ways, so that developers can compare curves and speeds.
// Works only in its own test scene.
class DebugRegionManager : public engine::DevTool, public InputListening {
 public:
  using SceneObject = engine::SceneObject;
  using Curve = engine::Curve;
  using Vector2 = engine::Vector2;
  using Vector3 = engine::Vector3;
  enum class CameraState { Manual, Auto, Locked };

  engine::Ref<::GroundObjectManager> GroundObjectManager;
  engine::Ref<::InputManager> InputManager;  // null: the game's own
  engine::Ref<GroundCameraDirector> CameraDirector;
  // In seconds. Also sets the length of the cloud fade in up-and-down flights.
  float AutoPanDuration = 2;
  Curve AutoPanMotionCurve, AutoPanZoomCurve;
  Curve UpAndDownCurve;  // rises to 1 and falls back
  engine::Ref<engine::Renderer> Clouds;
  // In seconds, for the approach to a followed object; the cloud fade of FollowGameObjectUpAndDown
  // uses it too.
  float FollowTargetMoveToDuration = 1;
  bool FollowTargetLockZoom = false;
  float FollowTargetLerpRate = 0.5f;
  GroundCameraDirector::StopFollowTrigger FollowTargetStopTrigger = GroundCameraDirector::StopFollowTrigger::None;
  float Slider1 = 0, Slider2 = 0, Slider3 = 0, Slider4 = 0;  // strength of a drag, and three dampened values of it
  // Ground units per second, used only by the even-speed flight, which does nothing if this is
  // zero or less.
  float MaxTravelSpeed = 30;
  float AutoPanZoom = 1;
  bool DisableInputDuringTransition = false;
  // When true, OnTap ignores taps as long as the director is not on its rig.
  bool DisableHitChecksWhileNotOnRig = false;
  float DebugMouseZoomDeltaFactor = 0.05f;
  Curve CloudFadeInOutCurve;
  // World heights of the camera rig between which Fade moves along CloudsFadeElevationCurve. Keep
  // the maximum above the minimum.
  float MinCloudShowElevation = 40, MaxCloudShowElevation = 60;
  // Read from 0 at the minimum elevation to 1 at the maximum; the result multiplies the alpha from
  // CloudFadeInOutCurve.
  Curve CloudsFadeElevationCurve;
  // Fixed damping factor of the pull: Slider2 is this share of Slider1.
  float Pen = 0.5f;
  Curve PenCurve;
  std::string CycleText;  // name of the current extents

  // Bounds for the camera. Wid and Hei are full lengths, which SetExtents halves to both sides of
  // Center; a null Center means the world's origin.
  struct Extents {
    engine::Ref<SceneObject> Center;
    float Wid = 1000, Hei = 1000, Rotation = 0;
    static void describe(auto& type) {
      Fields<&Extents::Center, &Extents::Wid, &Extents::Hei, &Extents::Rotation>(type);
    }
  };
  // CycleExtentsMode applies them in this order.
  Extents WorldMap, Region, Combat1, Combat2;

  // ---- Button actions
  void OnFindObjectButtonClick() { FindRandomGameObject(); }
  void OnFindHutButtonClick() { FindRandomHut(); }
  void OnFindUpDownClick();
  void OnFindSameZoomClick() { FindRandomGameObjectSameZoom(); }
  void OnFollowSameZoomClick() { FollowRandomGameObjectSameZoom(); }
  void OnFollowUpDownClick() { FollowUpDown(); }
  void OnFindSameZoomMaxSpeedClick() { FindRandomGameObjectSameZoomFixedSpeed(); }
  void OnFindFurthestClick() { FindFurthestGameObject(); }
  void OnDisableClick() { CameraDirector->Disable(); }
  void OnEnableClick() { CameraDirector->Enable(); }
  void SliderDelta();
  void ToggleDebugText();
  void WorldMapMode() { SetExtents(WorldMap); }
  void RegionMapMode() { SetExtents(Region); }
  void Combat1Mode() { SetExtents(Combat1); }
  void Combat2Mode() { SetExtents(Combat2); }
  void CycleExtentsMode();

  void MoveToGameObjectUpAndDown(const Vector3& position);
  void FollowGameObjectUpAndDown(SceneObject* target);
  void FadeCloudsInOut(float duration);
  // Like FadeCloudsInOut, but the alpha also depends on how high the camera rig is in each frame.
  void FadeCloudsByCameraElevation(float duration);
  void ReEnableCameraAfterDelay(float delay);
  bool IsPressPointBlocking() const;
  int PointerId() const { return 0; }
  void OnDragStart(Vector2 startPos, Vector2 curPos);

  // The sliders and CycleText are left out because they are worked out or set while the tool runs.
  static void describe(auto& type) {
    using Own = DebugRegionManager;
    Fields<&Own::GroundObjectManager, &Own::InputManager, &Own::CameraDirector, &Own::AutoPanDuration,
           &Own::AutoPanMotionCurve, &Own::AutoPanZoomCurve, &Own::UpAndDownCurve, &Own::Clouds,
           &Own::FollowTargetMoveToDuration, &Own::FollowTargetLockZoom, &Own::FollowTargetLerpRate,
           &Own::FollowTargetStopTrigger, &Own::MaxTravelSpeed, &Own::AutoPanZoom, &Own::DisableInputDuringTransition,
           &Own::DisableHitChecksWhileNotOnRig, &Own::DebugMouseZoomDeltaFactor, &Own::CloudFadeInOutCurve,
           &Own::MinCloudShowElevation, &Own::MaxCloudShowElevation, &Own::CloudsFadeElevationCurve, &Own::Pen,
           &Own::PenCurve, &Own::WorldMap, &Own::Region, &Own::Combat1, &Own::Combat2>(type);
  }

 protected:
  void OnCreate() override;
  // The handlers are methods of this object, so they must be disconnected before it goes away.
  void OnDestroy() override { StopListening(); }

 private:
  void OnTap(Vector2 pos);
  void OnMouseWheel(float delta, Vector2 pos);
  // Pairs with OnTwoRelease: the two calls mark the start and end of a two-finger zoom.
  void OnTwoPress(Vector2, Vector2) { CameraDirector->StartZoomDelta(); }
  void OnTwoRelease(Vector2, Vector2) { CameraDirector->StopZoomDelta(); }
  void OnAnyDragStart(Vector2 startPos, Vector2 curPos) { CameraDirector->OnDragStartGround(startPos, curPos); }
  void OnDrag(Vector2 prevPos, Vector2 curPos);
  void OnDragEnd(Vector2 prevPos, Vector2 endPos) { CameraDirector->OnDragEndGround(prevPos, endPos); }
  void OnPress(Vector2 pos);
  void OnRelease(Vector2 pos);
  void Draw() override;

  void FindRandomGameObject();
  void FindRandomHut();
  void FindRandomGameObjectSameZoom();
  void FindRandomGameObjectSameZoomFixedSpeed();
  void FindFurthestGameObject();
  void FollowRandomGameObjectSameZoom();
  void FollowUpDown();
  void MoveTo(const Vector3& target, float zoom, float duration, const Curve& zoomCurve);
  void Follow(SceneObject& target, float zoom, const Curve& zoomCurve);
  void FlyToGuide(const SceneObject& hut);
  // Zoom for the top of an up-and-down flight. It grows with the distance to the target and is at
  // least the current zoom.
  float HighPointZoom(const Vector3& target) const;
  void SetExtents(const Extents& extents);
  void SetCloudAlpha(float alpha);
  engine::Routine Fade(float duration, bool isByElevation);

  // Given to the director with each MoveTo or Follow, which calls one of them depending on how the
  // flight ends.
  void AutoPanCompletedCallback();
  void AutoPanInterruptedCallback();
  void GuideTransitionCompletedCallback();
  void GuideTransitionInterruptedCallback();

  CameraState m_cameraState = CameraState::Manual;  // taps only have an effect in Manual
  engine::Held<engine::Material> m_cloudsMat;
  // The hut chosen last, handed to GetRandomHut at the next choice.
  engine::Ref<SceneObject> m_currentHut;
  // Set by OnPress and cleared by OnRelease, so it covers one whole gesture.
  bool m_pressStartedOverBlockingElement = false;
  int m_extentsMode = -1;
};

// A marker for objects in the scenes of this tool. It has no effect.
class DebugTapDetector : public engine::Component {};
