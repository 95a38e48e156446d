#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/world/camera/CameraBounds.h"
#include "client/world/camera/GroundCameraConfig.h"
#include "client/world/camera/PostEffects.h"
#include "engine/core/Callback.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

namespace toolkit {
class Label;
}

// Data about the latest pinch, for debugging.
struct ZoomModeInfo {
  float min = 0, max = 0, minExtent = 0, maxExtent = 0;
  float m_currentDistanceAnchor = 0, m_currentDistance = 0, m_curvedDistance = 0;
  engine::Vector2 m_zoomPos{0};
  float m_currentDistanceAnchorDelta = 0, m_targetDistance = 0;
  bool m_zoomDeltaMode = false;
  std::int64_t m_zoomDeltaModeStartFrame = 0, m_zoomDeltaModeEndFrame = 0;
  std::string ToString() const;
};

// Moves a camera that looks down at a point of the ground. It follows the player's gestures, which the scene passes to
// it, or moves by itself on request. One of four modes is active at a time: the rig, which follows the fingers; a move
// to a position; following a moving target; or a guide, which flies the camera to any pose and keeps it there until the
// camera returns to the rig.
//
// Distances are linear in the zoom; GetCurvedDistance converts them to the camera's actual distance. A curve without
// keys means constant speed. Each move calls exactly one of its two callbacks: `completedCb` or `reachedCb` on arrival,
// `canceledCb` if something else takes over.
class GroundCameraDirector : public engine::Component, public GroundCameraSettings {
 public:
  using VoidDelegate = engine::Action<>;
  using GroundPositionDelegate = engine::Action<engine::Vector2>;
  using DragGroundDelegate = engine::Action<engine::Vector2, engine::Vector2>;
  using NewCameraDelegate = engine::Action<engine::Camera*>;
  using Curve = engine::Curve;
  using Vector2 = engine::Vector2;
  using Vector3 = engine::Vector3;
  using Transform = engine::Ref<engine::SceneObject>;
  enum class StopFollowTrigger { None = 0, Drag = 1, Press = 2, Release = 3, Zoom = 4 };

  static constexpr float GLIDE_REST_TIME = 0.25f, GLIDE_REST_SQR_MAG = 0.01f, IS_MOVING_THRESHOLD = 0.001f;
  static constexpr float DRAG_SETTLE_THRESHOLD = 0.05f, AUTO_REGION_BLEND_DURATION = 1;
  static constexpr int MAX_LINES = 25;

  static inline NewCameraDelegate OnNewCamera;  // called with the camera when a director starts to control it

  engine::Held<GroundCameraConfig> Config;
  float DragSqrThreshold = 800;  // squared distance in pixels that a resting finger must move to drag again
  bool InitOnAwake = false;
  engine::Ref<toolkit::Label> DebugText;

  // Helper objects for the calculations, created if the scene does not set them.
  Transform RigGoalTransform;       // target pose of the rig
  Transform CurrentTransform;       // current pose of the rig
  Transform RigGoalLookAtPoint;     // target of the drag
  Transform RigCurrentLookAtPoint;  // target of the drag, limited by the bounds
  Transform GuideGoalLookAtPoint, GuideCurrentLookAtPoint, GuideGoalTransform, GuideCurrentTransform;
  std::vector<Transform> CameraBoundTransforms;  // markers at the center of the bounds and at their corners

  GroundPositionDelegate OnPressGroundEvent, OnReleaseGroundEvent;
  DragGroundDelegate OnDragGroundEvent;  // receives the previous and the current position of the finger
  VoidDelegate OnReturnToRigComplete, OnReturnToRigInterrupted;

  // ---- Setup
  // Null arguments stand for the main camera, its object, and the current Config.
  void Initialize(engine::Camera* camera, engine::SceneObject* rigTransform, GroundCameraConfig* config,
                  float dragSqrThreshold);
  void InitFromConfig();
  // Sets up the rig so that at the zoom `zoomStart` it has the pose of `transform`. `zoomRange` is the distance between
  // both ends of the zoom.
  void InitFromTransform(const engine::SceneObject& transform, float angleRange, float zoomStart, float zoomRange,
                         float penIn, float penOut);
  void Enable();
  void Disable();  // lets other code control the camera; not the same as disabling the component
  bool IsEnabled() const { return m_enabled; }
  void EnableInput() { m_inputEnabled = true; }
  void DisableInput();  // ends the current gesture; listeners still get gestures, but they don't move the camera
  bool IsInputEnabled() const { return m_inputEnabled; }
  void SetCameraBounds(Vector2 position, float rotation, float xMin, float xMax, float yMin, float yMax, float r0,
                       float r1, float r2, float r3);
  void UpdateCameraBounds();
  void ForceUpdate(const Vector3& lookAt);                              // makes the camera look at `lookAt` immediately
  const engine::Plane& GetCollidePlane() const { return m_dragPlane; }  // the ground
  bool IsInBounds(Vector2 groundPoint) const { return m_cameraBounds.IsInBounds(groundPoint); }

  // ---- Gestures, in pixels of the screen
  void OnPressGround(Vector2 pos);
  void OnDragStartGround(Vector2 start, Vector2 cur);
  void OnDragGround(Vector2 prevPos, Vector2 curPos);
  void OnDragEndGround(Vector2 prevPos, Vector2 endPos);
  void OnReleaseGround(Vector2 pos);
  void StartZoomDelta();
  // A positive `delta` moves the camera away. Works only between StartZoomDelta and StopZoomDelta.
  void ZoomDelta(float delta, Vector2 zoomPos, bool instant, bool zoomToMousePos);
  void StopZoomDelta();

  // ---- Current state
  const Vector3& CurrentLookAtPoint() const { return m_currentLookAtPoint; }
  engine::Camera* Camera() const { return m_camera.Get(); }
  engine::SceneObject* CameraRigTransform() const { return m_cameraRigTransform.Get(); }
  ::PostEffects& PostEffects() { return m_postEffects; }
  bool IsMoving() const { return m_isMoving; }
  bool IsGliding() const { return m_isGliding; }
  bool IsOnRig() const { return m_useRig && !m_rejoinRig; }
  bool IsRejoiningRig() const { return m_rejoinRig; }
  bool IsAutoMode() const { return m_useAuto; }
  bool IsFollowingTarget() const { return m_useTargetTransform; }
  bool IsOffRigAndNotCurrentlyRejoining() const { return m_useGuideMount && !m_rejoinRig; }
  bool IsSettled() const { return dragSettleTime > DRAG_SETTLE_THRESHOLD; }
  int PointerId() const { return 0; }

  void StartRigCameraGlide() { m_isGliding = true; }
  void StopRigCameraGlide();
  void StopAllCameraMovement() { StopRigCameraGlide(); }

  // ---- Zoom
  float CurrentZoom() const { return GetZoomFromDistance(m_currentDistance); }
  float CurrentZoomWithPen() const { return GetZoomFromDistanceWithPen(m_currentDistance); }
  float TargetZoom() const { return GetZoomFromDistance(m_targetDistance); }
  float GetZoomFromDistance(float distance) const;         // 0 to 1
  float GetZoomFromDistanceWithPen(float distance) const;  // below 0 or above 1 beyond the ends
  float GetDistanceFromZoom(float zoom) const { return MinDistance + (MaxDistance - MinDistance) * zoom; }
  float CurrentDistance() const { return m_currentDistance; }
  float TargetDistance() const { return m_targetDistance; }
  float GetTargetDistance() const { return GetCurvedDistance(m_targetDistance); }
  float GetCurvedDistance(float distance) const;
  float GetDistancePercent(float distance) const;  // 0 to 1 within the range that pinches can reach
  float GetTotalRange() const { return FarEnd() - NearEnd(); }
  float GetMaxBonusPercent() const;  // the zoom at the maximum distance of automatic moves
  float GetCurrentAngle() const;
  void SetCurrentDistanceImmediate(float distance);
  void SetTargetDistanceImmediate(float distance) { m_targetDistance = distance; }
  void ReCapTargetDistance();
  void RecalculateCurrentDistanceAnchor();  // lets a pinch continue from the current distance
  void CheckZoomReturnAfterOverExtending();
  void SetZoomToMousePosFalse();
  void StartGlideCooldown();  // ignores drags for a moment: a pinch can leave one finger on the screen

  void SetTargetFOV(float fov, bool instant);
  void UpdatePropsInstant();
  void SetTargetClippingPlane(float distance, bool instant);
  void SetOrthographicOn(float minSize, float maxSize);
  void SetOrthographicOff();

  void ActivateCaptureZoomModeInfo();
  void DeactivateCaptureZoomModeInfo() { m_captureZoomModeInfo = false; }
  ZoomModeInfo GetZoomModeInfo() const { return m_zoomModeInfo; }

  // ---- Moves
  // With a `targetZoom` of -1, the zoom stays the same.
  void MoveTo(const Vector3& targetPos, float targetZoom, float duration, Curve motionCurve = {}, Curve zoomCurve = {},
              VoidDelegate completedCb = {}, VoidDelegate canceledCb = {});
  void MoveToAndFollowTarget(engine::SceneObject* target, float duration, float targetZoom, Curve motionCurve,
                             Curve zoomCurve, VoidDelegate reachedCb, VoidDelegate canceledCb, float followLerpRate,
                             bool lockZoom, StopFollowTrigger stopTrigger);
  void MoveToGuides(const Vector3& mountPoint, const Vector3& lookAtPoint, float introDuration, float outroDuration,
                    Curve introCurve = {}, Curve outroCurve = {}, VoidDelegate completedCb = {},
                    VoidDelegate canceledCb = {});
  void MoveToGuides(engine::SceneObject* mount, engine::SceneObject* lookAt, float introDuration, float outroDuration,
                    Curve introCurve = {}, Curve outroCurve = {}, VoidDelegate completedCb = {},
                    VoidDelegate canceledCb = {});
  bool AlreadyMovingToGuidePoints(const Vector3& mountPoint, const Vector3& lookAtPoint) const;
  bool AlreadyMovingToGuideTransforms(const engine::SceneObject* mount, const engine::SceneObject* lookAt) const;
  void ResetGuideProgress();
  void ReturnToRig(float targetZoom);  // -1: InitialZoom
  void ReturnToRig(float targetZoom, const Vector3& lookAt);
  void InterruptTransition();
  void ResetGoalToCurrentCameraTransform();  // makes the camera's current pose the goal of the guide
  void SetCameraRigForGuideMount(const Vector3& mountPosition, const Vector3& lookAtPosition);
  Vector3 ProjectMoveTargetToGround(const Vector3& position) const;  // the visible ground behind a point in the air

  // ---- Debugging
  void DebugLog(std::string_view text);
  engine::SceneObject* AddDebugObject(std::string name);

  static void describe(auto& type) {
    using Director = GroundCameraDirector;
    describeSettings(type);
    Fields<&Director::Config, &Director::DragSqrThreshold, &Director::InitOnAwake, &Director::DebugText,
           &Director::RigGoalTransform, &Director::CurrentTransform, &Director::RigGoalLookAtPoint,
           &Director::RigCurrentLookAtPoint, &Director::GuideGoalLookAtPoint, &Director::GuideCurrentLookAtPoint,
           &Director::GuideGoalTransform, &Director::GuideCurrentTransform, &Director::CameraBoundTransforms>(type);
  }

 protected:
  void OnCreate() override;
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  struct RawTouchDelta {
    Vector2 CurPos{0}, PrevPos{0}, Delta{0};
    float Time = 0;
    std::int64_t Frame = 0;
  };
  struct DragFrameInfo {
    bool pending = false;
    Vector2 prevPos{0}, curPos{0};
  };

  static Vector2 ToGroundPoint(const Vector3& point) { return {point.x, point.z}; }
  static Vector3 ToWorldPoint(Vector2 point) { return {point.x, 0, point.y}; }
  static void LookFrom(engine::SceneObject& transform, const Vector3& position, const Vector3& lookAt);

  bool IsReady() const { return m_enabled && m_initialized && m_camera && m_cameraRigTransform; }
  void MakeWorkingTransforms();
  void AuditBoundaryInputs();
  void UpdateMode();
  void UpdateMovingFlag();

  // The rig
  void UpdateRig();
  Vector3 RigOffset() const;  // from the look-at point to the camera
  void PlaceOnRig();
  void SetRigLookAtPoints(const Vector3& point);
  Vector2 ClampElastically(const Vector3& point) const;
  bool CountsAsDrag(Vector2 prevPos, Vector2 curPos);
  void QueueDrag(Vector2 prevPos, Vector2 curPos);
  void UpdateFromQueuedDragInfo();
  void CheckDragReleaseForGlideAndBounds();
  Vector3 GetGlideVector() const;
  Vector2 ProcessGlideVector(Vector2 glide);
  // Removes the part of `motion` that leads further out of the bounds. `pushBack` receives the vector from `at` to the
  // border.
  Vector2 RemoveOutwardMotion(Vector2 at, Vector2 motion, Vector2& pushBack) const;
  void RigCameraGlide();
  static Vector3 SpringDampen(Vector3& velocity, float dampener, float seconds);

  // Zoom
  float NearEnd() const { return MinDistance - ZoomInPenDistance; }
  float FarEnd() const { return MaxDistance + ZoomOutPenDistance; }
  void SetDistance(float distance);  // sets both the current and the target distance
  void UpdateDistance();
  void UpdateOrthographicSize();
  bool IsOnCooldown() const;
  Vector3 ScreenToGround(Vector2 screenPos) const;
  void ApplyPlaneZoomDelta(const Vector3& delta);
  void RestartRoutine(std::string_view name, engine::Routine routine);
  engine::Routine CheckZoomReturnAfterOverExtendingCor();
  engine::Routine EaseCamera(float engine::Camera::*value, float target, float fraction, float tolerance);

  // Moves
  void UpdateAutoMove();
  void UpdateFollow();
  void UpdateGuide();
  void UpdateRejoin();
  void RecaptureWhileRejoining();
  void StartRejoin();
  // Like InterruptTransition, but returns the callbacks instead of calling them. The caller must call them last,
  // because they may start another move or destroy this component.
  VoidDelegate EndTransition();
  VoidDelegate TakeCanceledCallbacks();
  static void NotifyMoveEnded(const VoidDelegate& callbacks);
  void NotifyOfInterruptedReturn();
  engine::Routine ReturnToRigProgressCor();
  // Finds the point of the ground that `from` faces. If there is none, returns false and a point in the air.
  bool FindLookAtPoint(const engine::SceneObject& from, Vector3& lookAt) const;

  engine::Ref<engine::Camera> m_camera;
  Transform m_cameraRigTransform;  // the object that moves: the camera's own, or a parent of it
  CameraBounds m_cameraBounds;
  ::PostEffects m_postEffects;
  const engine::Plane m_dragPlane;
  bool m_enabled = true, m_initialized = false, m_inputEnabled = true;
  bool m_useRig = true, m_useGuideMount = false, m_useAuto = false, m_useTargetTransform = false;
  Vector3 m_currentLookAtPoint{0};  // point that the camera looks at, in every mode
  bool m_isMoving = true;
  Vector3 m_rigPrevPos{0};
  std::vector<std::string> m_debugLogLines;
  Transform m_debugContainer;

  bool m_dragging = false, m_pressed = false;
  std::array<RawTouchDelta, 7> m_rawTouchDeltas;  // the latest drag steps, to calculate the speed of a glide
  std::size_t m_rawTouchDeltaIndex = 0;
  std::array<DragFrameInfo, 2> m_dragBuffer;  // one for even frames, one for odd ones
  float dragSettleTime = 0;                   // seconds for which the finger has rested, and its position
  Vector2 dragSettleOrigin{0};
  float m_dragCooldownEnd = 0;
  bool m_isGliding = false;
  Vector3 m_glideVector{0};  // distance per frame
  float m_glideDampener = 0, m_glideDampenerDeadZone = 0;

  float m_currentDistance = 0, m_targetDistance = 0, m_curvedDistance = 0;
  bool m_zoomDeltaMode = false;  // a pinch is under way
  // Distance at the start of the pinch, and the change since then.
  float m_currentDistanceAnchor = 0, m_currentDistanceAnchorDelta = 0;
  float m_minDistanceDelta = 0, m_maxDistanceDelta = 0;
  bool m_zoomToMousePos = false;  // true: zooming keeps the ground at m_zoomPos in place
  Vector2 m_zoomPos{0};
  float m_orthoSizeMin = 0, m_orthoSizeMax = 0;
  float m_prevDefaultFieldOfView = 0;
  bool m_captureZoomModeInfo = false;
  ZoomModeInfo m_zoomModeInfo;

  Vector3 m_autoTargetPos{0}, m_autoTargetPosStart{0};
  float m_autoTargetDistance = 0, m_autoTargetDistanceStart = 0;
  float m_autoTargetDuration = 0, m_autoTargetTimeElapsed = 0;
  float m_autoTargetCurrentToGoalDuration = 0;  // seconds until RigCurrentLookAtPoint reaches RigGoalLookAtPoint
  Curve m_autoTargetMotionCurve, m_autoTargetZoomCurve;
  VoidDelegate m_autoTargetCompletedCb, m_autoTargetCanceledCb;

  Transform m_followTargetTransform;
  Vector3 m_followedPosition{0};  // last known position of the target, in case it is destroyed
  float m_followLerpRate = 1;
  float m_targetTransformMoveToDuration = 0, m_targetTransformMoveToTimeElapsed = 0;
  Curve m_targetTransformMoveToMotionCurve, m_targetTransformMoveToZoomCurve;
  Vector3 m_targetTransformMoveToPosStart{0};
  float m_targetTransformMoveToDistanceStart = 0, m_targetTransformMoveToZoom = 0;
  VoidDelegate m_targetTransformReachedCb, m_targetTransformCanceledCb;
  bool m_targetTransformLockedOn = false, m_targetTransformLockZoom = false;
  bool m_transformMoveToAutoZoomCanceled = false;
  StopFollowTrigger m_targetTransformStopTrigger = StopFollowTrigger::None;

  Vector3 m_guideMountPoint{0}, m_guideLookAtPoint{0};
  Transform m_guideMountTransform, m_guideLookAtTransform;
  float m_guideIntroDuration = 0, m_guideOutroDuration = 0;
  Curve m_guideIntroCurve, m_guideOutroCurve;
  float m_guideTransitionElapsed = 0, m_guideTransitionPercent = 0;
  Vector3 m_guideTransitionStartPos{0}, m_guideTransitionStartLookAtPos{0};
  VoidDelegate m_guideTransitionCompletedCb, m_guideTransitionCanceledCb;

  bool m_rejoinRig = false;  // true: the camera is moving from the guide's pose to the rig's
  float m_rejoinRigDuration = 0, m_rejoinRigElapsed = 0;
  Vector3 m_startRejoinLookAtPos{0}, m_startRejoinTransformPos{0};
  bool m_rejoinLookAtRecaptured = false;
  bool m_returnToRigMode = false;  // true: ReturnToRig has neither completed nor been interrupted yet
};
