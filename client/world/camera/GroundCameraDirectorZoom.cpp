/*
 * Turns pinches into a camera distance and derives the tilt and orthographic size from it.
 * StartZoomDelta() fixes an anchor at the current distance, ZoomDelta() adds clamped steps to it
 * to set m_targetDistance, and StopZoomDelta() pulls that target back between MinDistance and
 * MaxDistance. UpdateDistance() eases m_currentDistance towards the target, so an overstretched
 * zoom springs back by itself. During a pinch the limits are NearEnd() and FarEnd() instead. Field
 * of view and far clipping ease separately, in named routines that replace their predecessor.
 */
#include <algorithm>
#include <cmath>

#include "client/world/camera/CameraUtils.h"
#include "client/world/camera/GroundCameraDirector.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"

using engine::Vector2;
using engine::Vector3;

static constexpr float kPinchCooldownSeconds = 0.25f;

// ---- Distances

float GroundCameraDirector::GetZoomFromDistance(float distance) const {
  return engine::Clamp01(GetZoomFromDistanceWithPen(distance));
}

// Not clamped, so callers can see how far the zoom is overstretched: between 80 and 200, a
// distance of 140 gives 0.5 and 230 gives 1.25. An empty range gives 1 instead of dividing by
// zero.
float GroundCameraDirector::GetZoomFromDistanceWithPen(float distance) const {
  const float range = MaxDistance - MinDistance;
  return range > 0 ? (distance - MinDistance) / range : 1;
}

float GroundCameraDirector::GetDistancePercent(float distance) const {
  const float range = GetTotalRange();
  return range > 0 ? (distance - NearEnd()) / range : 1;
}

float GroundCameraDirector::GetCurvedDistance(float distance) const {
  float fraction = GetDistancePercent(distance);
  // Outside 0 to 1 the fraction skips the curve and stays linear, so an overstretched distance is
  // still mapped on past the end.
  if (fraction >= 0 && fraction <= 1) fraction = ZoomDistanceCurve.At(fraction);
  return NearEnd() + GetTotalRange() * fraction;
}

// Zoom value that stands for MaxDistance plus the bonus. With 80 to 200 and a bonus of 700 it is 1
// + 700 / 120, about 6.83, which leads back to 900.
float GroundCameraDirector::GetMaxBonusPercent() const {
  const float range = MaxDistance - MinDistance;
  return range > 0 && MaxDistanceBonus >= 0 ? 1 + MaxDistanceBonus / range : 1;
}

float GroundCameraDirector::GetCurrentAngle() const {
  const float from = UseDistanceCurveForZoomExtents ? NearEnd() : MinDistance;
  const float to = UseDistanceCurveForZoomExtents ? FarEnd() : MaxDistance;
  // Past an end the angle blends towards the level-out angle by the share of the pen distance
  // used: 15 beyond `to` with a pen of 30 is halfway.
  if (LevelOutZoomExtents && m_currentDistance > to) {
    return engine::Lerp(MaxAngle, LevelOutMaxAngle, (m_currentDistance - to) / ZoomOutPenDistance);
  }
  if (LevelOutZoomExtents && m_currentDistance < from) {
    return engine::Lerp(MinAngle, LevelOutMinAngle, (from - m_currentDistance) / ZoomInPenDistance);
  }
  // Without levelling out, the clamp holds the end's angle for distances past it.
  const float fraction = to > from ? engine::Clamp01((m_currentDistance - from) / (to - from)) : 1;
  return CameraUtils::LerpNoCap(MinAngle, MaxAngle, AngleCurve.At(fraction));
}

void GroundCameraDirector::SetDistance(float distance) {
  m_currentDistance = m_targetDistance = distance;
  m_curvedDistance = GetCurvedDistance(distance);
}

// The target stays where it was, so the next UpdateDistance() starts easing back to it.
void GroundCameraDirector::SetCurrentDistanceImmediate(float distance) {
  m_currentDistance = distance;
  m_curvedDistance = GetCurvedDistance(distance);
  if (IsReady()) UpdateMode();
}

void GroundCameraDirector::ReCapTargetDistance() {
  m_targetDistance = std::max(MinDistance, std::min(m_targetDistance, MaxDistance));
}

// Covers a fixed share of the gap per call, not per second: with a factor of 0.4 and a target of
// 200, 220 becomes 212.
void GroundCameraDirector::UpdateDistance() {
  m_currentDistance += (m_targetDistance - m_currentDistance) * m_zoomLerpFactor;
  m_curvedDistance = GetCurvedDistance(m_currentDistance);
  UpdateOrthographicSize();
}

void GroundCameraDirector::UpdateOrthographicSize() {
  if (!m_camera || !m_camera->isOrthographic) return;
  // Uses the uncurved distance, so ZoomDistanceCurve has no influence on the orthographic size.
  m_camera->orthographicSize = engine::Lerp(m_orthoSizeMin, m_orthoSizeMax, GetDistancePercent(m_currentDistance));
}

// ---- Pinches

void GroundCameraDirector::StartZoomDelta() {
  if (!IsReady() || !m_inputEnabled) return;
  if (m_useTargetTransform) {
    if (m_targetTransformLockZoom) return;
    if (m_targetTransformStopTrigger == StopFollowTrigger::Zoom) InterruptTransition();
  } else {
    InterruptTransition();
  }
  // InterruptTransition() can run a canceled callback, which may disable or destroy the director,
  // so readiness is checked a second time.
  if (!IsReady()) return;
  m_zoomDeltaMode = true;
  RecalculateCurrentDistanceAnchor();
  if (!m_captureZoomModeInfo) return;
  m_zoomModeInfo = {.m_currentDistanceAnchor = m_currentDistanceAnchor,
                    .m_zoomDeltaMode = true,
                    .m_zoomDeltaModeStartFrame = engine::time::FrameNumber()};
}

// Limits are kept relative to the anchor. The upper one can't fall below 0 nor the lower one rise
// above it, which keeps std::clamp in ZoomDelta() valid even when the distance already lies past
// an end.
void GroundCameraDirector::RecalculateCurrentDistanceAnchor() {
  m_currentDistanceAnchorDelta = 0;
  m_currentDistanceAnchor = m_currentDistance;
  m_maxDistanceDelta = std::max(FarEnd() - m_currentDistanceAnchor, 0.f);
  m_minDistanceDelta = std::min(NearEnd() - m_currentDistanceAnchor, 0.f);
}

void GroundCameraDirector::ZoomDelta(float delta, Vector2 zoomPos, bool instant, bool zoomToMousePos) {
  if (!IsReady() || !m_zoomDeltaMode || !m_inputEnabled) {
    if (m_captureZoomModeInfo) m_zoomModeInfo = {};
    return;
  }
  // Clamping the running sum drops the excess, so reversing the pinch responds at once: from 140
  // with 90 to spare, a step of 450 stores 90, and -10 then gives 220.
  m_currentDistanceAnchorDelta =
      std::clamp(m_currentDistanceAnchorDelta + ZoomDistancePerDelta * delta, m_minDistanceDelta, m_maxDistanceDelta);
  m_targetDistance = m_currentDistanceAnchor + m_currentDistanceAnchorDelta;
  if (instant) SetDistance(m_targetDistance);
  m_zoomToMousePos = zoomToMousePos && !m_rejoinRig;
  m_zoomPos = zoomPos;
  if (!m_captureZoomModeInfo) return;
  m_zoomModeInfo.m_zoomPos = m_zoomPos;
  m_zoomModeInfo.m_currentDistanceAnchorDelta = m_currentDistanceAnchorDelta;
}

void GroundCameraDirector::StopZoomDelta() {
  m_zoomDeltaMode = false;
  if (engine::input::Touches().size() > 1) StartGlideCooldown();  // only after pinches, which may leave a finger down
  CheckZoomReturnAfterOverExtending();
  ReCapTargetDistance();
  if (!m_captureZoomModeInfo) return;
  m_zoomModeInfo.m_zoomDeltaMode = false;
  m_zoomModeInfo.m_zoomDeltaModeEndFrame = engine::time::FrameNumber();
}

void GroundCameraDirector::StartGlideCooldown() { m_dragCooldownEnd = engine::time::Game() + kPinchCooldownSeconds; }

bool GroundCameraDirector::IsOnCooldown() const { return engine::time::Game() < m_dragCooldownEnd; }

void GroundCameraDirector::RestartRoutine(std::string_view name, engine::Routine routine) {
  StopRoutine(name);
  StartRoutine(std::move(routine), std::string(name));
}

// Keeps zooming around the position of the pinch while the camera returns from beyond an end of the zoom.
void GroundCameraDirector::CheckZoomReturnAfterOverExtending() {
  if (m_zoomToMousePos && (m_currentDistance < MinDistance || m_currentDistance > MaxDistance)) {
    RestartRoutine("CheckZoomReturnAfterOverExtendingCor", CheckZoomReturnAfterOverExtendingCor());
  } else {
    m_zoomToMousePos = false;
  }
}

engine::Routine GroundCameraDirector::CheckZoomReturnAfterOverExtendingCor() {
  float before = 0;
  do {
    before = m_currentDistance;
    co_await engine::NextFrame();
  } while (std::abs(m_currentDistance - before) >= 0.001f);
  co_await engine::NextFrame();
  m_zoomToMousePos = false;
}

void GroundCameraDirector::SetZoomToMousePosFalse() {
  m_zoomToMousePos = false;
  // Otherwise the routine could later clear a flag that a newer pinch has set.
  StopRoutine("CheckZoomReturnAfterOverExtendingCor");
}

// Needs a camera. If the position misses the drag plane, the current look-at point stands in.
Vector3 GroundCameraDirector::ScreenToGround(Vector2 screenPos) const {
  Vector3 ground;
  return CameraUtils::ScreenToPlanePosition(*m_camera, screenPos, m_dragPlane, ground) ? ground : m_currentLookAtPoint;
}

// ---- Field of view, clipping and projection

void GroundCameraDirector::SetTargetFOV(float fov, bool instant) {
  // Stopped in the instant case too, or a running ease would overwrite the new value.
  StopRoutine("UpdateFOVCor");
  if (!m_camera) return;
  if (instant) {
    m_camera->fieldOfView = fov;
  } else {
    StartRoutine(EaseCamera(&engine::Camera::fieldOfView, fov, 0.5f, 0.01f), "UpdateFOVCor");
  }
}

// Covers `fraction` of the remaining difference each frame, until at most `tolerance` remains.
engine::Routine GroundCameraDirector::EaseCamera(float engine::Camera::*value, float target, float fraction,
                                                 float tolerance) {
  // The camera is tested again after each wait because it may have gone in the meantime. From 60
  // to 40 at 0.5 the values run 50, 45, 42.5.
  while (m_camera && std::abs(target - m_camera.Get()->*value) > tolerance) {
    m_camera.Get()->*value += (target - m_camera.Get()->*value) * fraction;
    co_await engine::NextFrame();
  }
  if (m_camera) m_camera.Get()->*value = target;
}

void GroundCameraDirector::UpdatePropsInstant() {
  if (DefaultFieldOfView == m_prevDefaultFieldOfView) return;
  m_prevDefaultFieldOfView = DefaultFieldOfView;
  SetTargetFOV(DefaultFieldOfView, /*instant=*/true);
}

void GroundCameraDirector::SetTargetClippingPlane(float distance, bool instant) {
  StopRoutine("UpdateClippingPlaneCor");
  if (!m_camera) return;
  if (instant) {
    m_camera->farClip = distance;
  } else {
    StartRoutine(EaseCamera(&engine::Camera::farClip, distance, 0.25f, 1), "UpdateClippingPlaneCor");
  }
}

void GroundCameraDirector::SetOrthographicOn(float minSize, float maxSize) {
  m_orthoSizeMax = maxSize;
  // Caps the minimum, so the size can't shrink while zooming out.
  m_orthoSizeMin = std::min(minSize, maxSize);
  if (m_camera) m_camera->isOrthographic = true;
  UpdateOrthographicSize();
}

void GroundCameraDirector::SetOrthographicOff() {
  if (m_camera) m_camera->isOrthographic = false;
}

// ---- Debugging

void GroundCameraDirector::ActivateCaptureZoomModeInfo() {
  m_captureZoomModeInfo = true;
  m_zoomModeInfo = {.min = NearEnd(), .max = FarEnd(), .minExtent = MinDistance, .maxExtent = MaxDistance};
}

std::string ZoomModeInfo::ToString() const {
  return fmt::format(
      "m_zoomDeltaMode: {}\nmin: {}, minExtent: {}, maxExtent: {}, max: {}\nm_zoomDeltaModeStartFrame: {}"
      "\nm_zoomDeltaModeEndFrame: {}\nm_currentDistanceAnchor: {}\nm_curvedDistance: {}\nm_currentDistance: {}"
      "\nm_zoomPos: ({:.1f}, {:.1f})\nm_currentDistanceAnchorDelta: {}\nm_targetDistance: {}",
      m_zoomDeltaMode ? "True" : "False", min, minExtent, maxExtent, max, m_zoomDeltaModeStartFrame,
      m_zoomDeltaModeEndFrame, m_currentDistanceAnchor, m_curvedDistance, m_currentDistance, m_zoomPos.x, m_zoomPos.y,
      m_currentDistanceAnchorDelta, m_targetDistance);
}
