/*
 * Starts, advances and ends the camera's automatic moves: to a position, after a target, to a
 * guide pose, and back to the rig. A new move first ends the running one through EndTransition,
 * records where the camera is, and calls the old move's canceled callbacks last. While a move
 * runs, its update method turns elapsed time into progress, eases that with a curve and
 * interpolates from the recorded start. Moves to a position or target drive the rig's look-at
 * points and its distance, whereas a guide writes the camera's pose directly and drags the rig's
 * points along. Leaving a guide therefore needs a rejoin, which blends from the guide's pose to
 * the rig's.
 */
#include <cmath>
#include <utility>

#include "client/world/camera/CameraUtils.h"
#include "client/world/camera/GroundCameraDirector.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Time.h"

using engine::SceneObject;
using engine::Vector3;

// Distance of the look-at point when the camera sees no ground.
static constexpr float kLookAtDistanceWithoutGround = 10;
static constexpr float kSettleSeconds = 5;  // maximum time to wait for the end of a return to the rig

// A duration of zero or less finishes the move in its first update. Otherwise, 0.5 of 2 seconds
// gives 0.25, and 3 of 2 seconds is cut to 1.
static float MoveProgress(float elapsed, float duration) {
  return duration > 0 ? engine::Clamp01(elapsed / duration) : 1;
}

// The result is not clamped, so a curve may overshoot. Arrival is therefore decided by the uneased
// progress, not by this value.
static float ApplyCurve(const engine::Curve& curve, float progress) {
  return curve.Keys().empty() ? progress : curve.At(progress);
}

void GroundCameraDirector::NotifyMoveEnded(const VoidDelegate& callbacks) {
  engine::NotifyAll("the callback of a camera move", callbacks);
}

// ---- Moving to a position

void GroundCameraDirector::MoveTo(const Vector3& targetPos, float targetZoom, float duration, Curve motionCurve,
                                  Curve zoomCurve, VoidDelegate completedCb, VoidDelegate canceledCb) {
  // A move that cannot start counts as canceled, so its caller still gets an answer. The move
  // already under way, if there is one, continues.
  if (!IsReady()) return NotifyMoveEnded(canceledCb);
  // Must come before the fields below are overwritten, because it takes the old move's callbacks
  // out of them. They wait in a local until the new state is complete; a callback that starts yet
  // another move would otherwise have its state overwritten here.
  const VoidDelegate canceledCallbacks = EndTransition();
  m_autoTargetPos = ProjectMoveTargetToGround(targetPos);
  m_useRig = m_useGuideMount = m_useTargetTransform = false;
  m_useAuto = true;
  m_autoTargetPosStart = RigGoalLookAtPoint->Position();
  // The bounds can hold the current point away from the goal. In that case UpdateAutoMove closes
  // the gap over one second instead of jumping.
  const Vector3 lag = m_autoTargetPosStart - RigCurrentLookAtPoint->Position();
  m_autoTargetCurrentToGoalDuration = engine::Near(lag, Vector3(0)) ? 0 : 1;
  m_autoTargetTimeElapsed = 0;
  m_autoTargetDistanceStart = m_currentDistance;
  // Keeping the zoom means keeping the target distance, not the current one, so a zoom change that
  // has not finished is completed by the move. With distances from 10 to 30, a zoom of 0.25 means
  // 15.
  m_autoTargetDistance = targetZoom == -1 ? m_targetDistance : GetDistanceFromZoom(targetZoom);
  m_autoTargetDuration = duration;
  m_autoTargetMotionCurve = std::move(motionCurve);
  m_autoTargetZoomCurve = std::move(zoomCurve);
  m_autoTargetCompletedCb = std::move(completedCb);
  m_autoTargetCanceledCb = std::move(canceledCb);
  NotifyMoveEnded(canceledCallbacks);
}

// Follows the camera's view direction through the point until it meets the ground, backwards if
// the point lies below it. With a forward of (0, -0.6, 0.8) and the ground at y = 0, the point (0,
// 3, 0) becomes (0, 0, 4). If the ray misses the plane, the position comes back unchanged,
// including its height.
Vector3 GroundCameraDirector::ProjectMoveTargetToGround(const Vector3& position) const {
  if (position.y == 0 || !m_cameraRigTransform) return position;
  const Vector3 forward = m_cameraRigTransform->Forward();
  Vector3 ground;
  const bool hit =
      CameraUtils::RayToPlanePosition({position, position.y > 0 ? forward : -forward}, m_dragPlane, ground);
  return hit ? ground : position;
}

void GroundCameraDirector::UpdateAutoMove() {
  m_autoTargetTimeElapsed += engine::time::FrameTime();
  const float progress = MoveProgress(m_autoTargetTimeElapsed, m_autoTargetDuration);
  // Sets the current and the target distance together, so no separate zoom easing competes with
  // the move. The uncapped interpolation lets a zoom curve swing past the goal and come back.
  SetDistance(CameraUtils::LerpNoCap(m_autoTargetDistanceStart, m_autoTargetDistance,
                                     ApplyCurve(m_autoTargetZoomCurve, progress)));
  const Vector3 goal =
      engine::Lerp(m_autoTargetPosStart, m_autoTargetPos, ApplyCurve(m_autoTargetMotionCurve, progress));
  RigGoalLookAtPoint->SetPosition(goal);
  float lerpFactor = 1;
  if (m_autoTargetCurrentToGoalDuration > 0) {
    m_autoTargetCurrentToGoalDuration -= engine::time::FrameTime();
    // The share of the remaining gap closed per frame grows from about 0.5 to 1 as the second runs
    // out. With 0.6 seconds left it is 0.5 + 0.5 * 0.4 = 0.7.
    lerpFactor = 0.5f + 0.5f * (1 - engine::Clamp01(m_autoTargetCurrentToGoalDuration));
  }
  RigCurrentLookAtPoint->SetPosition(engine::Lerp(RigCurrentLookAtPoint->Position(), goal, lerpFactor));
  PlaceOnRig();
  if (progress < 1) return;
  // The rig takes over before the callback runs, because the callback may start another move,
  // whose mode must not be overwritten afterwards.
  m_useAuto = false;
  m_useRig = true;
  RecalculateCurrentDistanceAnchor();
  m_autoTargetCanceledCb = {};
  // The exchange empties the member before the call, so a callback that starts a new move can
  // store its own callbacks there. The canceled callback is already dropped, which keeps the two
  // exclusive.
  NotifyMoveEnded(std::exchange(m_autoTargetCompletedCb, {}));
}

// ---- Following a target

void GroundCameraDirector::MoveToAndFollowTarget(SceneObject* target, float duration, float targetZoom,
                                                 Curve motionCurve, Curve zoomCurve, VoidDelegate reachedCb,
                                                 VoidDelegate canceledCb, float followLerpRate, bool lockZoom,
                                                 StopFollowTrigger stopTrigger) {
  if (!IsReady() || !target) return NotifyMoveEnded(canceledCb);
  const VoidDelegate canceledCallbacks = EndTransition();
  m_followTargetTransform = target;
  m_followedPosition = target->Position();
  m_useRig = m_useGuideMount = m_useAuto = false;
  m_useTargetTransform = true;
  m_targetTransformLockedOn = m_transformMoveToAutoZoomCanceled = false;
  m_targetTransformMoveToZoom = targetZoom;
  m_followLerpRate = followLerpRate;
  m_targetTransformMoveToDuration = duration;
  m_targetTransformReachedCb = std::move(reachedCb);
  m_targetTransformCanceledCb = std::move(canceledCb);
  m_targetTransformStopTrigger = stopTrigger;
  m_targetTransformLockZoom = lockZoom;
  m_targetTransformMoveToTimeElapsed = 0;
  m_targetTransformMoveToMotionCurve = std::move(motionCurve);
  m_targetTransformMoveToZoomCurve = std::move(zoomCurve);
  // Starts from the point the camera looks at now, which is maintained in every mode, even when a
  // guide was active.
  m_targetTransformMoveToPosStart = m_currentLookAtPoint;
  m_targetTransformMoveToDistanceStart = m_currentDistance;
  NotifyMoveEnded(canceledCallbacks);
}

// Works in two phases: a timed approach, then a lock that lasts until something ends the mode. If
// the target is destroyed, the camera goes on to its last known position and stays there.
void GroundCameraDirector::UpdateFollow() {
  if (m_followTargetTransform) m_followedPosition = m_followTargetTransform->Position();
  if (m_targetTransformLockedOn) {
    RigGoalLookAtPoint->SetPosition(m_followedPosition);
    // The rate is a fraction of the gap per frame: at 0.25, a gap of 8 shrinks to 6 and then to
    // 4.5. A rate of 1 sticks to the target.
    RigCurrentLookAtPoint->SetPosition(
        engine::Lerp(RigCurrentLookAtPoint->Position(), m_followedPosition, m_followLerpRate));
    PlaceOnRig();
    return;
  }

  m_targetTransformMoveToTimeElapsed += engine::time::FrameTime();
  const float progress = MoveProgress(m_targetTransformMoveToTimeElapsed, m_targetTransformMoveToDuration);
  // Once a pinch has happened during the approach, the automatic zoom stays off for the rest of
  // it. Otherwise SetDistance would undo the player's zoom as soon as the fingers lift.
  m_transformMoveToAutoZoomCanceled |= m_zoomDeltaMode;
  if (!m_transformMoveToAutoZoomCanceled) {
    SetDistance(CameraUtils::LerpNoCap(m_targetTransformMoveToDistanceStart,
                                       GetDistanceFromZoom(m_targetTransformMoveToZoom),
                                       ApplyCurve(m_targetTransformMoveToZoomCurve, progress)));
  }
  // The end point is the target's latest position, so a target that moves during the approach is
  // still met on time.
  SetRigLookAtPoints(engine::Lerp(m_targetTransformMoveToPosStart, m_followedPosition,
                                  ApplyCurve(m_targetTransformMoveToMotionCurve, progress)));
  PlaceOnRig();
  if (progress < 1) return;
  // Unlike MoveTo, arrival does not return control to the rig; the mode stays active. With the
  // canceled callback dropped, ending the lock later calls neither callback of this move.
  m_targetTransformLockedOn = true;
  m_targetTransformCanceledCb = {};
  NotifyMoveEnded(std::exchange(m_targetTransformReachedCb, {}));
}

// ---- Guides

void GroundCameraDirector::MoveToGuides(const Vector3& mountPoint, const Vector3& lookAtPoint, float introDuration,
                                        float outroDuration, Curve introCurve, Curve outroCurve,
                                        VoidDelegate completedCb, VoidDelegate canceledCb) {
  if (!IsReady()) return NotifyMoveEnded(canceledCb);
  const VoidDelegate canceledCallbacks = EndTransition();
  // EndTransition starts a rejoin if another guide was active. Clearing it here lets the new guide
  // replace that return.
  m_useRig = m_useAuto = m_useTargetTransform = m_rejoinRig = m_rejoinLookAtRecaptured = false;
  m_useGuideMount = true;
  ResetGuideProgress();
  // UpdateGuide would otherwise overwrite the fixed points with the positions of the previous
  // guide's objects. The overload for objects sets these fields after this method returns.
  m_guideMountTransform = m_guideLookAtTransform = nullptr;
  m_guideIntroDuration = introDuration;
  m_guideOutroDuration = outroDuration;
  m_guideIntroCurve = std::move(introCurve);
  m_guideOutroCurve = std::move(outroCurve);
  m_guideTransitionCompletedCb = std::move(completedCb);
  m_guideTransitionCanceledCb = std::move(canceledCb);
  m_guideMountPoint = mountPoint;
  m_guideLookAtPoint = lookAtPoint;
  GuideGoalLookAtPoint->SetPosition(lookAtPoint);
  LookFrom(*GuideGoalTransform, mountPoint, lookAtPoint);
  // The flight starts from the camera's actual pose, so it can also begin in the middle of another
  // flight or a rejoin.
  CameraUtils::CopyTransformWorld(*m_cameraRigTransform, *GuideCurrentTransform);
  m_guideTransitionStartPos = GuideCurrentTransform->Position();
  m_guideTransitionStartLookAtPos = m_currentLookAtPoint;
  GuideCurrentLookAtPoint->SetPosition(m_currentLookAtPoint);
  NotifyMoveEnded(canceledCallbacks);
}

void GroundCameraDirector::MoveToGuides(SceneObject* mount, SceneObject* lookAt, float introDuration,
                                        float outroDuration, Curve introCurve, Curve outroCurve,
                                        VoidDelegate completedCb, VoidDelegate canceledCb) {
  if (!IsReady() || !mount || !lookAt) return NotifyMoveEnded(canceledCb);
  // Taking the old callbacks here leaves nothing for the inner call to notify. If they ran inside
  // it, they could start another move before the two objects below are stored.
  const VoidDelegate canceledCallbacks = EndTransition();
  MoveToGuides(mount->Position(), lookAt->Position(), introDuration, outroDuration, std::move(introCurve),
               std::move(outroCurve), std::move(completedCb), std::move(canceledCb));
  m_guideMountTransform = mount;
  m_guideLookAtTransform = lookAt;
  NotifyMoveEnded(canceledCallbacks);
}

// For guides given as objects, the stored points are their positions at the start of the move and
// do not follow them. The answer stays true after arrival, for as long as the guide holds the
// camera.
bool GroundCameraDirector::AlreadyMovingToGuidePoints(const Vector3& mountPoint, const Vector3& lookAtPoint) const {
  return m_useGuideMount && engine::Near(mountPoint, m_guideMountPoint) &&
         engine::Near(lookAtPoint, m_guideLookAtPoint);
}

bool GroundCameraDirector::AlreadyMovingToGuideTransforms(const SceneObject* mount, const SceneObject* lookAt) const {
  // Guides given as points store null objects, so without the null checks two null arguments would
  // match them.
  return m_useGuideMount && mount && lookAt && m_guideMountTransform == mount && m_guideLookAtTransform == lookAt;
}

void GroundCameraDirector::ResetGuideProgress() {
  m_guideTransitionElapsed = m_guideTransitionPercent = m_rejoinRigElapsed = 0;
}

void GroundCameraDirector::UpdateGuide() {
  if (m_guideMountTransform) GuideGoalTransform->SetPosition(m_guideMountTransform->Position());
  if (m_guideLookAtTransform) GuideGoalLookAtPoint->SetPosition(m_guideLookAtTransform->Position());

  // Stops the clock after arrival and tells the arriving frame from later ones, so the completed
  // callback runs once. The pose is still updated afterwards, which lets the camera track guide
  // objects that move.
  const bool hadArrived = m_guideTransitionPercent >= 1;
  if (!hadArrived) {
    m_guideTransitionElapsed += engine::time::FrameTime();
    m_guideTransitionPercent = MoveProgress(m_guideTransitionElapsed, m_guideIntroDuration);
  }
  const float easedProgress = ApplyCurve(m_guideIntroCurve, m_guideTransitionPercent);
  m_currentLookAtPoint = engine::Lerp(m_guideTransitionStartLookAtPos, GuideGoalLookAtPoint->Position(), easedProgress);
  GuideCurrentLookAtPoint->SetPosition(m_currentLookAtPoint);
  LookFrom(*GuideCurrentTransform,
           engine::Lerp(m_guideTransitionStartPos, GuideGoalTransform->Position(), easedProgress),
           m_currentLookAtPoint);
  // The height is dropped, so (3, 2, 7) becomes (3, 0, 7). The later return thus ends over the
  // area the guide was showing.
  SetRigLookAtPoints(ToWorldPoint(ToGroundPoint(m_currentLookAtPoint)));  // moves the rig along with the guide
  CameraUtils::CopyTransformWorld(*GuideCurrentTransform, *m_cameraRigTransform);
  if (hadArrived || m_guideTransitionPercent < 1) return;
  m_guideTransitionCanceledCb = {};
  NotifyMoveEnded(std::exchange(m_guideTransitionCompletedCb, {}));
}

// ---- Back to the rig

void GroundCameraDirector::StartRejoin() {
  // Must precede the blend, since it also clears the rejoin's elapsed time. The start is the
  // guide's current pose rather than its goal, so an interrupted flight turns back from where it
  // is.
  ResetGuideProgress();
  m_rejoinRigDuration = m_guideOutroDuration;
  m_startRejoinLookAtPos = GuideCurrentLookAtPoint->Position();
  m_startRejoinTransformPos = GuideCurrentTransform->Position();
  m_rejoinRig = true;
}

void GroundCameraDirector::UpdateRejoin() {
  if (!m_rejoinRig) return CameraUtils::CopyTransformWorld(*CurrentTransform, *m_cameraRigTransform);
  m_rejoinRigElapsed += engine::time::FrameTime();
  const float progress = MoveProgress(m_rejoinRigElapsed, m_rejoinRigDuration);
  const float easedProgress = ApplyCurve(m_guideOutroCurve, progress);
  // The end of the blend is the rig's live state, so changes to the rig during the return are
  // taken into account.
  m_currentLookAtPoint = engine::Lerp(m_startRejoinLookAtPos, RigCurrentLookAtPoint->Position(), easedProgress);
  GuideCurrentLookAtPoint->SetPosition(m_currentLookAtPoint);
  LookFrom(*GuideCurrentTransform, engine::Lerp(m_startRejoinTransformPos, CurrentTransform->Position(), easedProgress),
           m_currentLookAtPoint);
  if (progress >= 1) m_rejoinRig = m_rejoinLookAtRecaptured = false;
  // The last step copies the rig's own pose instead of the blended one, so the handover is exact
  // even if the outro curve does not end at 1.
  CameraUtils::CopyTransformWorld(m_rejoinRig ? *GuideCurrentTransform : *CurrentTransform, *m_cameraRigTransform);
}

// Lets a drag during the return to the rig continue from the camera's current view.
void GroundCameraDirector::RecaptureWhileRejoining() {
  constexpr float kSkippedFraction = 0.2f;  // fraction of the remaining time that each step of a drag skips
  if (!m_rejoinRig) return;
  if (m_rejoinRigElapsed < m_rejoinRigDuration) {
    // With 1 of 2 seconds elapsed, successive steps give 1.2 and then 1.36. Skipping a share of
    // the remainder speeds up the return without passing its end.
    m_rejoinRigElapsed += (m_rejoinRigDuration - m_rejoinRigElapsed) * kSkippedFraction;
  }
  // The rig is recentered on the camera's view once per return. Repeating it would reset the
  // drag's own progress at each step.
  if (m_rejoinLookAtRecaptured) return;
  ResetGoalToCurrentCameraTransform();
  m_rejoinLookAtRecaptured = true;
}

bool GroundCameraDirector::FindLookAtPoint(const SceneObject& from, Vector3& lookAt) const {
  const engine::Ray ray{from.Position(), from.Forward()};
  if (CameraUtils::RayToPlanePosition(ray, m_dragPlane, lookAt)) return true;
  lookAt = ray.At(kLookAtDistanceWithoutGround);
  return false;
}

void GroundCameraDirector::ResetGoalToCurrentCameraTransform() {
  if (!m_initialized || !m_cameraRigTransform) return;
  Vector3 lookAt;
  FindLookAtPoint(*m_cameraRigTransform, lookAt);
  SetCameraRigForGuideMount(m_cameraRigTransform->Position(), lookAt);
}

// Puts the guide in the state of having arrived: start and goal coincide and the progress is 1, so
// UpdateGuide holds this pose. It does not switch modes. If a flight was under way, its completed
// callback no longer runs; the canceled one does when the transition ends.
void GroundCameraDirector::SetCameraRigForGuideMount(const Vector3& mountPosition, const Vector3& lookAtPosition) {
  m_guideTransitionPercent = 1;
  m_guideTransitionStartPos = m_guideMountPoint = mountPosition;
  m_currentLookAtPoint = m_guideLookAtPoint = m_guideTransitionStartLookAtPos = lookAtPosition;
  m_guideMountTransform = m_guideLookAtTransform = nullptr;
  GuideGoalLookAtPoint->SetPosition(lookAtPosition);
  GuideCurrentLookAtPoint->SetPosition(lookAtPosition);
  LookFrom(*GuideGoalTransform, mountPosition, lookAtPosition);
  SetRigLookAtPoints(ToWorldPoint(ToGroundPoint(lookAtPosition)));
  CameraUtils::CopyTransformWorld(*GuideGoalTransform, *GuideCurrentTransform);
  CameraUtils::CopyTransformWorld(*GuideCurrentTransform, *m_cameraRigTransform);
}

void GroundCameraDirector::InterruptTransition() { NotifyMoveEnded(EndTransition()); }

GroundCameraDirector::VoidDelegate GroundCameraDirector::EndTransition() {
  StopRigCameraGlide();
  // A rejoin runs with the rig's mode already set, so it skips this block and keeps its progress.
  // StartRejoin is needed for guides alone, because the other two modes already place the camera
  // on the rig.
  if (m_useGuideMount || m_useAuto || m_useTargetTransform) {
    ReCapTargetDistance();
    RecalculateCurrentDistanceAnchor();
    if (m_useGuideMount) StartRejoin();
    m_useRig = true;
    m_useGuideMount = m_useAuto = m_useTargetTransform = false;
  }
  return TakeCanceledCallbacks();
}

GroundCameraDirector::VoidDelegate GroundCameraDirector::TakeCanceledCallbacks() {
  m_autoTargetCompletedCb = m_targetTransformReachedCb = m_guideTransitionCompletedCb = {};
  VoidDelegate canceledCallbacks;
  for (VoidDelegate* callback : {&m_autoTargetCanceledCb, &m_targetTransformCanceledCb, &m_guideTransitionCanceledCb}) {
    canceledCallbacks += std::exchange(*callback, {});
  }
  if (std::exchange(m_returnToRigMode, false)) {
    // Without this, the routine could later report as complete a return that was just reported as
    // interrupted.
    StopRoutine("ReturnToRigProgressCor");
    canceledCallbacks += {this, &GroundCameraDirector::NotifyOfInterruptedReturn};
  }
  return canceledCallbacks;
}

void GroundCameraDirector::NotifyOfInterruptedReturn() {
  engine::NotifyAll("GroundCameraDirector.OnReturnToRigInterrupted", OnReturnToRigInterrupted);
}

void GroundCameraDirector::OnDestroy() {
  // Disabled first, so that a callback that requests another move is turned down by IsReady.
  m_enabled = false;
  NotifyMoveEnded(TakeCanceledCallbacks());
}

void GroundCameraDirector::ReturnToRig(float targetZoom, const Vector3& lookAt) {
  if (!m_initialized) return;
  SetRigLookAtPoints(lookAt);
  ReturnToRig(targetZoom);
}

void GroundCameraDirector::ReturnToRig(float targetZoom) {
  if (!m_initialized) return;
  // Set before the transition ends, so that EndTransition caps the new target and not the old one.
  m_targetDistance = GetDistanceFromZoom(targetZoom == -1 ? InitialZoom : targetZoom);
  InterruptTransition();
  // The callbacks just called may have destroyed this component.
  if (!IsAlive()) return;
  // Set after InterruptTransition, which would otherwise report this very return as interrupted.
  m_returnToRigMode = true;
  RestartRoutine("ReturnToRigProgressCor", ReturnToRigProgressCor());
  // Without an outro there is nothing to animate, so the camera takes its place now instead of in
  // the next update.
  if (m_guideOutroDuration <= 0 && IsReady()) UpdateMode();
}

// Notifies listeners once the camera rests on the rig.
engine::Routine GroundCameraDirector::ReturnToRigProgressCor() {
  int restingFrames = 0;
  for (float elapsed = 0; restingFrames < 3; elapsed += engine::time::FrameTime()) {
    // Giving up leaves m_returnToRigMode set, so listeners hear of an interruption when the next
    // transition ends, not of a completion.
    if (elapsed >= kSettleSeconds || !m_cameraRigTransform) co_return;
    const Vector3 oldPosition = m_cameraRigTransform->Position();
    co_await engine::NextFrame();
    if (!m_cameraRigTransform) co_return;
    const Vector3 position = m_cameraRigTransform->Position();
    if (glm::distance(position, RigGoalTransform->Position()) >= 1) continue;
    // Counts frames in which the camera is within 1 of the rig's goal and has moved less than 1. A
    // larger movement near the goal restarts the count.
    restingFrames = glm::distance(position, oldPosition) < 1 ? restingFrames + 1 : 0;
  }
  // Cleared before listeners run, so a listener that starts a move does not trigger the
  // interrupted event as well.
  m_returnToRigMode = false;
  engine::NotifyAll("GroundCameraDirector.OnReturnToRigComplete", OnReturnToRigComplete);
}

// ---- Setup from a camera placed in the scene

void GroundCameraDirector::InitFromTransform(const SceneObject& transform, float angleRange, float zoomStart,
                                             float zoomRange, float penIn, float penOut) {
  if (!m_initialized || !m_cameraRigTransform) return;
  m_enabled = true;
  const Vector3 position = transform.Position();
  const Vector3 angles = engine::ToEuler(transform.Rotation());
  for (SceneObject* follower : {m_cameraRigTransform.Get(), RigGoalTransform.Get(), GuideGoalTransform.Get()}) {
    if (follower != &transform) CameraUtils::CopyTransformWorld(transform, *follower);
  }
  ZoomInPenDistance = penIn;
  ZoomOutPenDistance = penOut;
  Vector3 lookAt;
  const bool seesGround = FindLookAtPoint(transform, lookAt);
  // Without a ground point there is no distance to derive the rig from. The zoom range, angles and
  // bounds keep their values, and just the pose is adopted.
  if (!seesGround) {
    engine::log::Warning("Not looking at the ground. Using some arbitrary lookAtPos in front of the camera");
    return SetCameraRigForGuideMount(position, lookAt);
  }

  GuideGoalLookAtPoint->SetPosition(lookAt);
  GuideCurrentLookAtPoint->SetPosition(lookAt);
  m_currentLookAtPoint = lookAt;
  const float distance = glm::distance(position, lookAt);
  const float pitch = angles.x;
  m_swivel = angles.y + 90;
  // Places the range so that zoomStart falls on the present distance. With a distance of 50, a
  // zoomStart of 0.25 and a range of 40, it runs from 40 to 80, and a zoom of 0.25 gives 50 again.
  MinDistance = distance - zoomStart * zoomRange;
  MaxDistance = distance + (1 - zoomStart) * zoomRange;
  SetDistance(distance);
  LevelOutZoomExtents = zoomRange == 0;
  // The angles are spread the same way: a pitch of 45 with a range of 20 and a zoomStart of 0.25
  // gives 40 to 60. Without a zoom range, MinAngle and MaxAngle both stay at the pitch.
  LevelOutMinAngle = pitch - angleRange * zoomStart;
  LevelOutMaxAngle = pitch + angleRange * (1 - zoomStart);
  MinAngle = LevelOutZoomExtents ? pitch : LevelOutMinAngle;
  MaxAngle = LevelOutZoomExtents ? pitch : LevelOutMaxAngle;
  BoundPosition = ToGroundPoint(lookAt);
  UpdateCameraBounds();
  SetRigLookAtPoints(lookAt);
  m_useRig = true;
  m_useGuideMount = false;
}
