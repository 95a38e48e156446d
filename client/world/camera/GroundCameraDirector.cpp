/*
 * Drives a camera over the ground from presses, drags, glides and zooms. The input handlers mainly
 * change two look-at points, a goal that follows the finger and a current point that the view is
 * built from, and queue drag steps. OnUpdate then runs one mode per frame; in rig mode it applies
 * the queued drag, glides, and places the view at an angle and distance from the current point.
 * Initialize has to come first, because it creates the objects that hold these points. Initialize
 * and Disable hold back the callbacks of an interrupted move until their own changes are done.
 */
#include "client/world/camera/GroundCameraDirector.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "client/world/camera/CameraUtils.h"
#include "client/world/camera/VectorAlgebra.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Time.h"
#include "toolkit/text/Label.h"

REGISTER_CLASS(GroundCameraConfig, engine::Asset);
REGISTER_CLASS(GroundCameraDirector, engine::Component);

using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;

static constexpr float kEpsilon = std::numeric_limits<float>::epsilon();
static constexpr float kFlickSeconds = 0.1f;  // older drag steps don't count for a glide

// ---- Setup

void GroundCameraDirector::OnCreate() {
  // The nulls select the main camera, its owner as the rig and the Config already set. The 800 is
  // a squared distance on the screen, about 28 units.
  if (InitOnAwake) Initialize(nullptr, nullptr, nullptr, 800);
}

// Can be called again to switch cameras. The old move ends early, but its callbacks run last, so
// that they find the new camera in place and the component enabled.
void GroundCameraDirector::Initialize(engine::Camera* camera, SceneObject* rigTransform, GroundCameraConfig* config,
                                      float dragSqrThreshold) {
  MakeWorkingTransforms();
  m_enabled = false;
  // The callbacks of the previous camera's move, which are called at the end.
  const VoidDelegate canceledCallbacks = m_initialized ? EndTransition() : VoidDelegate();
  m_dragBuffer = {};
  DragSqrThreshold = dragSqrThreshold;
  m_camera = camera ? camera : engine::Camera::Main();
  m_cameraRigTransform = rigTransform ? rigTransform : m_camera ? &m_camera->Owner() : nullptr;
  m_cameraBounds = {};
  m_postEffects = {};
  if (m_camera && m_camera->isOrthographic) m_orthoSizeMin = m_orthoSizeMax = m_camera->orthographicSize;

  if (config) Config = config;
  m_useRig = true;
  m_useGuideMount = m_rejoinRig = false;
  // Has to come before the bounds, look-at point and zoom are used below, because it overwrites
  // these settings.
  if (Config) InitFromConfig();
  UpdateCameraBounds();
  SetRigLookAtPoints(InitialLookAtPosition);
  m_currentLookAtPoint = InitialLookAtPosition;
  m_currentDistance = m_targetDistance = GetDistanceFromZoom(engine::Clamp01(InitialZoom));
  if (m_camera) {
    engine::NotifyAll("GroundCameraDirector.OnNewCamera", OnNewCamera, m_camera.Get());
  } else {
    engine::log::Warning("{} has no camera to drive", ObjectName());
  }
  m_enabled = m_initialized = true;
  NotifyMoveEnded(canceledCallbacks);
}

void GroundCameraDirector::MakeWorkingTransforms() {
  const auto make = [this](Transform& transform, const char* name) {
    if (!transform) transform = AddDebugObject(name);
  };
  make(RigGoalTransform, "RigGoalTransform");
  make(CurrentTransform, "CurrentTransform");
  make(RigGoalLookAtPoint, "RigGoalLookAtPoint");
  make(RigCurrentLookAtPoint, "RigCurrentLookAtPoint");
  make(GuideGoalLookAtPoint, "GuideGoalLookAtPoint");
  make(GuideCurrentLookAtPoint, "GuideCurrentLookAtPoint");
  make(GuideGoalTransform, "GuideGoalTransform");
  make(GuideCurrentTransform, "GuideCurrentTransform");
  if (CameraBoundTransforms.size() >= 5) return;
  CameraBoundTransforms.clear();
  for (const char* name : {"BoundsCenter", "P0", "P1", "P2", "P3"}) {
    CameraBoundTransforms.push_back(AddDebugObject(name));
  }
}

void GroundCameraDirector::InitFromConfig() {
  if (!Config) return;
  // Copies the shared settings into this component, so that later changes such as SetCameraBounds
  // leave the asset alone. Calling this again replaces bounds that were set in the meantime.
  static_cast<GroundCameraSettings&>(*this) = *Config;
  SetTargetFOV(DefaultFieldOfView, /*instant=*/true);
}

void GroundCameraDirector::Enable() {
  if (m_enabled) return;
  m_enabled = true;
  ResetGoalToCurrentCameraTransform();
}

// Leaves guide mode selected in place of the rig, with its rejoin state cleared. The callbacks of
// the canceled move run at the end, when the component is already off and its fields are settled.
void GroundCameraDirector::Disable() {
  if (!m_enabled) return;
  m_enabled = false;
  const VoidDelegate canceledCallbacks = EndTransition();
  m_useRig = m_useTargetTransform = m_dragging = m_pressed = false;
  m_useGuideMount = true;
  m_guideIntroDuration = m_guideOutroDuration = m_rejoinRigDuration = 0.5f;
  m_rejoinRigElapsed = 0;
  m_rejoinRig = m_rejoinLookAtRecaptured = false;
  ResetGoalToCurrentCameraTransform();
  NotifyMoveEnded(canceledCallbacks);
}

void GroundCameraDirector::DisableInput() {
  if (IsReady() && m_inputEnabled && (m_pressed || m_dragging)) {
    m_pressed = m_dragging = false;
    // Treats a held finger as released, so that the view can glide or return to the border. This
    // must happen while m_inputEnabled is still set, since the check starts no glide without it.
    CheckDragReleaseForGlideAndBounds();
  }
  m_inputEnabled = false;
}

void GroundCameraDirector::SetCameraBounds(Vector2 position, float rotation, float xMin, float xMax, float yMin,
                                           float yMax, float r0, float r1, float r2, float r3) {
  BoundPosition = position;
  BoundRotation = rotation;
  XMin = xMin, XMax = xMax, YMin = yMin, YMax = yMax;
  CornerRadius0 = r0, CornerRadius1 = r1, CornerRadius2 = r2, CornerRadius3 = r3;
  UpdateCameraBounds();
}

void GroundCameraDirector::UpdateCameraBounds() {
  AuditBoundaryInputs();
  m_cameraBounds.Render(CameraBoundTransforms, XMin, XMax, YMin, YMax, BoundPosition, BoundRotation, CornerRadius0,
                        CornerRadius1, CornerRadius2, CornerRadius3);
}

void GroundCameraDirector::AuditBoundaryInputs() {
  const auto putInOrder = [](float& min, float max, const char* axis) {
    if (min < max) return;
    if (min > max) {
      engine::log::Warning(
          "Invalid Input: {0}Min is greater than {0}Max - did you swap these values? Constraining by {0}Max", axis);
    }
    // Equal values are moved apart too, without a warning. With XMin 300 and XMax -300, XMin
    // becomes about -300.0001.
    min = max - 0.0001f;
  };
  putInOrder(XMin, XMax, "X");
  putInOrder(YMin, YMax, "Y");
  // Half of the shorter side is the largest radius at which two corners on one side don't overlap.
  // In an area of 600 by 400, a radius of 250 becomes 200.
  const float maxRadius = std::min(XMax - XMin, YMax - YMin) / 2;
  for (float* radius : {&CornerRadius0, &CornerRadius1, &CornerRadius2, &CornerRadius3}) {
    *radius = std::min(*radius, maxRadius);
  }
}

// Jumps without easing, since both look-at points are set and the mode runs immediately. An
// automatic move, a follow or a guide still takes precedence in UpdateMode. The position is stored
// even if the camera isn't ready; a later Initialize starts from it unless a Config replaces it.
void GroundCameraDirector::ForceUpdate(const Vector3& lookAt) {
  if (UpdateBoundsEveryFrame) UpdateCameraBounds();
  InitialLookAtPosition = {lookAt.x, 0, lookAt.z};
  if (!IsReady()) return;
  SetRigLookAtPoints(InitialLookAtPosition);
  m_currentLookAtPoint = InitialLookAtPosition;
  UpdateDistance();
  UpdateMode();
}

// ---- Each frame

void GroundCameraDirector::OnUpdate() {
  if (!IsReady()) {
    if (m_enabled && m_initialized) InterruptTransition();  // the camera was destroyed
    return;
  }
  if (UpdateBoundsEveryFrame) UpdateCameraBounds();
  UpdateDistance();
  UpdateMode();
  if (!IsReady()) return;  // a callback at the end of a move may have disabled this
  const Vector3 shake = m_postEffects.update(engine::time::FrameTime());
  if (shake != Vector3(0)) {
    m_cameraRigTransform->SetLocalRotation(m_cameraRigTransform->LocalRotation() * engine::FromEuler(shake));
  }
  UpdateMovingFlag();
}

// Several flags can be set at the same time, and the order decides which wins: m_useRig has an
// effect once the other three are off.
void GroundCameraDirector::UpdateMode() {
  if (m_useAuto) {
    UpdateAutoMove();
  } else if (m_useTargetTransform) {
    UpdateFollow();
  } else if (m_useGuideMount) {
    UpdateGuide();
  } else if (m_useRig) {
    UpdateRig();
  }
}

void GroundCameraDirector::UpdateMovingFlag() {
  const Vector3 position = m_cameraRigTransform->Position();
  const Vector3 movement = position - m_rigPrevPos;
  m_isMoving = glm::dot(movement, movement) > IS_MOVING_THRESHOLD;
  // The reference position stays put while the movement is below the threshold, so a slow drift
  // adds up over several frames until it counts as moving.
  if (m_isMoving) m_rigPrevPos = position;
}

// ---- The rig

void GroundCameraDirector::UpdateRig() {
  UpdateFromQueuedDragInfo();
  if (m_isGliding) RigCameraGlide();
  // While the finger is down, the current point follows the drag directly. Afterwards it covers
  // half of the remaining way per frame: from 10 units to 5, then 2.5.
  if (!m_pressed && !m_dragging) {
    RigCurrentLookAtPoint->SetPosition(
        engine::Lerp(RigCurrentLookAtPoint->Position(), RigGoalLookAtPoint->Position(), 0.5f));
  }

  const bool keepsGroundInPlace = m_zoomToMousePos && !m_rejoinRig && GetCurrentAngle() > 30;
  // Has to be read before PlaceOnRig changes the view. If the ground under the zoom position is at
  // x = 10 before and at x = 12 after, the look-at point is shifted by -2, which brings x = 10
  // back there. Near the border the elastic clamp may allow less.
  const Vector3 groundBefore = keepsGroundInPlace ? ScreenToGround(m_zoomPos) : Vector3(0);
  PlaceOnRig();
  if (keepsGroundInPlace) ApplyPlaneZoomDelta(ScreenToGround(m_zoomPos) - groundBefore);

  if (m_captureZoomModeInfo) {
    m_zoomModeInfo.m_currentDistance = m_currentDistance;
    m_zoomModeInfo.m_curvedDistance = m_curvedDistance;
    m_zoomModeInfo.m_targetDistance = m_targetDistance;
  }
}

// With an angle of 60, a swivel of 0 and a curved distance of 100 the offset is (50, 86.6, 0); a
// swivel of 90 turns it to (0, 86.6, -50).
Vector3 GroundCameraDirector::RigOffset() const {
  const float pitch = glm::radians(GetCurrentAngle());
  const float swivel = glm::radians(m_swivel);
  const float horizontalFraction = std::cos(pitch);
  return m_curvedDistance *
         Vector3(horizontalFraction * std::cos(swivel), std::sin(pitch), -horizontalFraction * std::sin(swivel));
}

void GroundCameraDirector::LookFrom(SceneObject& transform, const Vector3& position, const Vector3& lookAt) {
  transform.SetPosition(position);
  transform.SetRotation(engine::LookRotation(lookAt - position));
}

void GroundCameraDirector::PlaceOnRig() {
  m_currentLookAtPoint = RigCurrentLookAtPoint->Position();
  LookFrom(*RigGoalTransform, m_currentLookAtPoint + RigOffset(), m_currentLookAtPoint);
  CameraUtils::CopyTransformWorld(*RigGoalTransform, *CurrentTransform);
  UpdateRejoin();
}

void GroundCameraDirector::ApplyPlaneZoomDelta(const Vector3& delta) {
  // Sets the goal as well as the current point, otherwise UpdateRig would ease the view back
  // towards the old goal.
  SetRigLookAtPoints(ToWorldPoint(ClampElastically(RigCurrentLookAtPoint->Position() - delta)));
  PlaceOnRig();
}

void GroundCameraDirector::SetRigLookAtPoints(const Vector3& point) {
  RigGoalLookAtPoint->SetPosition(point);
  RigCurrentLookAtPoint->SetPosition(point);
}

Vector2 GroundCameraDirector::ClampElastically(const Vector3& point) const {
  Vector2 edge;
  return m_cameraBounds.ElasticClamp(ToGroundPoint(point), edge, ElasticClampRange, ElasticClampFactor);
}

// ---- Presses and drags

void GroundCameraDirector::OnPressGround(Vector2 pos) {
  if (!IsReady()) return;
  m_pressed = true;
  if (m_useTargetTransform && m_targetTransformStopTrigger != StopFollowTrigger::Press) return;
  if (m_inputEnabled) {
    // Callbacks of the interrupted move can disable this component, hence the second IsReady.
    InterruptTransition();
    if (!IsReady()) return;
    m_useRig = true;
    SetZoomToMousePosFalse();
    // Beyond the border the view lags behind the finger. Sets the target of the drag to the point that results in the
    // current view, so that the next drag continues without a jump.
    const Vector2 lookAtPoint = ToGroundPoint(RigCurrentLookAtPoint->Position());
    const Vector2 edge = m_cameraBounds.Constrain(lookAtPoint);
    const float overshoot = glm::distance(lookAtPoint, edge);
    Vector2 goal = lookAtPoint;
    if (overshoot > 0 && ElasticClampRange > 0) {
      // With a factor of 0.25 and a range of 100, a view 18.75 beyond the border gives 0.1875,
      // whose inverse is 0.5, so the goal lies 50 beyond the border.
      const float fraction = CameraUtils::GetPercentFromPenAndReducedPercent(
          ElasticClampFactor, engine::Clamp01(overshoot / ElasticClampRange));
      goal = edge + (lookAtPoint - edge) / overshoot * (ElasticClampRange * fraction);
    }
    RigGoalLookAtPoint->SetPosition(ToWorldPoint(goal));
  }
  engine::NotifyAll("GroundCameraDirector.OnPressGroundEvent", OnPressGroundEvent, pos);
}

void GroundCameraDirector::OnReleaseGround(Vector2 pos) {
  if (!IsReady()) return;
  m_pressed = false;
  if (m_inputEnabled) {
    if (m_useTargetTransform && m_targetTransformStopTrigger == StopFollowTrigger::Release) InterruptTransition();
    if (!IsReady()) return;
    // During a drag, OnDragEndGround does this check. Running it twice would lose the glide,
    // because the first run empties the drag steps and the second would find no speed.
    if (!m_dragging) CheckDragReleaseForGlideAndBounds();
  }
  engine::NotifyAll("GroundCameraDirector.OnReleaseGroundEvent", OnReleaseGroundEvent, pos);
}

void GroundCameraDirector::OnDragStartGround(Vector2 start, Vector2) {
  if (!IsReady() || IsOnCooldown()) return;
  m_dragging = true;
  dragSettleTime = 0;
  dragSettleOrigin = start;
}

void GroundCameraDirector::OnDragGround(Vector2 prevPos, Vector2 curPos) {
  if (!IsReady() || IsOnCooldown()) return;
  if (m_useTargetTransform && m_targetTransformStopTrigger != StopFollowTrigger::Drag) return;
  if (!CountsAsDrag(prevPos, curPos)) return;
  if (m_inputEnabled) {
    InterruptTransition();
    if (!IsReady()) return;
    m_dragging = true;  // the start of the drag may have been ignored
    RecaptureWhileRejoining();
    QueueDrag(prevPos, curPos);
  }
  engine::NotifyAll("GroundCameraDirector.OnDragGroundEvent", OnDragGroundEvent, prevPos, curPos);
}

void GroundCameraDirector::OnDragEndGround(Vector2, Vector2) {
  if (!IsReady()) return;
  m_dragging = false;
  // Applies the step of the previous frame if OnUpdate hasn't done so yet, because the check that
  // follows empties the buffer.
  UpdateFromQueuedDragInfo();
  CheckDragReleaseForGlideAndBounds();
}

// Ignores the slight movements of a resting finger, which has to move some distance before it drags again.
bool GroundCameraDirector::CountsAsDrag(Vector2 prevPos, Vector2 curPos) {
  const Vector2 step = curPos - prevPos, movementSinceRest = curPos - dragSettleOrigin;
  // After a rest, the distance is measured from where the finger rested and not from the previous
  // step, so slow creeping adds up. With a DragSqrThreshold of 800 the drag resumes after about 28
  // units.
  if (dragSettleTime >= DRAG_SETTLE_THRESHOLD) {
    if (glm::dot(movementSinceRest, movementSinceRest) < DragSqrThreshold) return false;
  } else if (glm::dot(step, step) <= kEpsilon) {
    dragSettleTime += engine::time::FrameTime();
    if (dragSettleTime > DRAG_SETTLE_THRESHOLD) dragSettleOrigin = curPos;
    return false;
  }
  dragSettleTime = 0;
  return true;
}

void GroundCameraDirector::QueueDrag(Vector2 prevPos, Vector2 curPos) {
  const std::int64_t frame = engine::time::FrameNumber();
  m_rawTouchDeltaIndex = (m_rawTouchDeltaIndex + 1) % m_rawTouchDeltas.size();
  m_rawTouchDeltas[m_rawTouchDeltaIndex] = {curPos, prevPos, curPos - prevPos, engine::time::Game(), frame};
  // A drag of frame 7 goes into slot 0, which is read in frame 8.
  m_dragBuffer[(frame + 1) % 2] = {true, prevPos, curPos};
}

// Applies a drag one frame later, so that it doesn't matter whether its sender is updated before or after this
// component.
void GroundCameraDirector::UpdateFromQueuedDragInfo() {
  DragFrameInfo& drag = m_dragBuffer[engine::time::FrameNumber() % 2];
  if (!drag.pending) return;
  drag.pending = false;
  Vector3 from, to;
  if (drag.curPos != drag.prevPos && CameraUtils::ScreenToPlanePosition(*m_camera, drag.prevPos, m_dragPlane, from) &&
      CameraUtils::ScreenToPlanePosition(*m_camera, drag.curPos, m_dragPlane, to)) {
    // The ground is to follow the finger, so the look-at point moves the opposite way. If one of
    // the rays misses the plane, the goal stays where it is.
    RigGoalLookAtPoint->SetPosition(RigGoalLookAtPoint->Position() - (to - from));
  }
  // The goal isn't clamped, so the finger's way beyond the border keeps counting while the current
  // point lags behind. OnPressGround reverses this relation.
  RigCurrentLookAtPoint->SetPosition(ToWorldPoint(ClampElastically(RigGoalLookAtPoint->Position())));
}

// ---- Glides

void GroundCameraDirector::CheckDragReleaseForGlideAndBounds() {
  m_glideVector = ToWorldPoint(ProcessGlideVector(ToGroundPoint(GetGlideVector())));
  m_rawTouchDeltas = {};
  m_dragBuffer = {};
  const float speed = glm::length(m_glideVector);
  if (speed > MaxGlideSpeed) m_glideVector *= MaxGlideSpeed / speed;
  if (!m_inputEnabled) return;
  const Vector3 lookAtPoint = RigCurrentLookAtPoint->Position();
  // A release at rest still starts a glide if the view is beyond the border, since RigCameraGlide
  // is what brings it back.
  if (speed <= 0 && m_cameraBounds.IsInBounds(ToGroundPoint(lookAtPoint))) return;
  RigGoalLookAtPoint->SetPosition(lookAtPoint);
  m_isGliding = true;
}

// Returns the movement over the ground of the longest recent drag step.
Vector3 GroundCameraDirector::GetGlideVector() const {
  if (IsOnCooldown()) return Vector3(0);
  const RawTouchDelta* widestStep = nullptr;
  for (const RawTouchDelta& step : m_rawTouchDeltas) {
    if (step.Frame == 0 || step.Time <= engine::time::Game() - kFlickSeconds) continue;
    if (!widestStep || glm::length(step.Delta) > glm::length(widestStep->Delta)) widestStep = &step;
  }
  Vector3 from, to;
  if (!widestStep || glm::dot(widestStep->Delta, widestStep->Delta) <= kEpsilon ||
      !CameraUtils::ScreenToPlanePosition(*m_camera, widestStep->PrevPos, m_dragPlane, from) ||
      !CameraUtils::ScreenToPlanePosition(*m_camera, widestStep->CurPos, m_dragPlane, to)) {
    return Vector3(0);
  }
  return from - to;
}

Vector2 GroundCameraDirector::ProcessGlideVector(Vector2 glide) {
  const float speed = glm::length(glide);
  float fraction = 1;
  // Weak flicks get lower dampeners, which RigCameraGlide uses later. With a threshold of 10, a
  // speed of 5 and a linear curve the fraction is 0.5, so a GlideDampener of 0.85 becomes 0.6375.
  if (speed < DragGlideThreshold) fraction = DragGlideThresholdCurve.At(speed / DragGlideThreshold);
  m_glideDampener = engine::Lerp(0.5f * GlideDampener, GlideDampener, fraction);
  m_glideDampenerDeadZone = engine::Lerp(0.5f * GlideDeadZoneDampener, GlideDeadZoneDampener, fraction);
  Vector2 pushBack;
  return RemoveOutwardMotion(ToGroundPoint(RigCurrentLookAtPoint->Position()), glide, pushBack);
}

// Inside the bounds `pushBack` is zero and the motion stays as it is. At 10 units beyond XMax,
// without rotation, `pushBack` is (-10, 0), and a motion of (3, 4) keeps the part along the
// border, (0, 4).
Vector2 GroundCameraDirector::RemoveOutwardMotion(Vector2 at, Vector2 motion, Vector2& pushBack) const {
  pushBack = m_cameraBounds.Constrain(at) - at;
  return glm::dot(motion, pushBack) < 0 ? VectorAlgebra::Rejection(motion, pushBack) : motion;
}

void GroundCameraDirector::RigCameraGlide() {
  const bool isSlow = GlideDeadZone > 0 && glm::dot(m_glideVector, m_glideVector) < GlideDeadZone * GlideDeadZone;
  const Vector3 from = RigCurrentLookAtPoint->Position();
  const float dampener = isSlow ? m_glideDampenerDeadZone : m_glideDampener;
  // SpringDampen also slows m_glideVector, so the outward part is removed from the already reduced
  // speed below.
  Vector2 to = ToGroundPoint(from + SpringDampen(m_glideVector, dampener, engine::time::FrameTime()));
  Vector2 pushBack;
  Vector2 glide = RemoveOutwardMotion(to, ToGroundPoint(m_glideVector), pushBack);
  if (pushBack != Vector2(0)) {
    // Returns part of the way per frame: at a factor of 0.2, a point 20 beyond the border moves
    // back to 16, then 12.8, if the glide adds nothing.
    to += pushBack * ReturnToBoundsFactor;
    glide *= OutOfBoundsGlideDampener;
  }
  m_glideVector = {glide.x, m_glideVector.y, glide.y};

  // A glide only ends by itself in a long frame with hardly any movement. Otherwise it continues, slower and slower,
  // until something stops it.
  const Vector2 step = to - ToGroundPoint(from);
  const float restTime = glm::dot(step, step) < GLIDE_REST_SQR_MAG ? engine::time::FrameTime() : 0;
  m_isGliding = restTime < GLIDE_REST_TIME;
  SetRigLookAtPoints(ToWorldPoint(to));
}

// Slows `velocity` down by the same factor each millisecond, whatever the frame rate, and returns the distance covered.
Vector3 GroundCameraDirector::SpringDampen(Vector3& velocity, float dampener, float seconds) {
  const float framesPerSecond = engine::time::TargetFrameRate() > 0 ? engine::time::TargetFrameRate() : 60;
  // A dampener of 0.85 gives 0.994 per millisecond. At 60 frames per second, a velocity of 10 per
  // frame covers about 9.15 in 16 milliseconds and drops to about 9.08.
  const float factorPerMillisecond = engine::Lerp(0.96f, 1, dampener);
  const float milliseconds = std::round(std::min(seconds, 1.f) * 1000);
  const float speedLeft = std::pow(factorPerMillisecond, milliseconds);
  // The sum of the decaying speed over the frame, as a time at the initial speed. A factor of 1
  // has a logarithm of 0 and can't be divided by, so the plain duration is used.
  const float millisecondsAtFullSpeed =
      factorPerMillisecond < 1 ? (speedLeft - 1) / std::log(factorPerMillisecond) : milliseconds;
  const Vector3 coveredDistance = velocity * (millisecondsAtFullSpeed * framesPerSecond / 1000);
  velocity *= speedLeft;
  return coveredDistance;
}

void GroundCameraDirector::StopRigCameraGlide() {
  m_glideVector = Vector3(0);
  m_isGliding = false;
}

// ---- Debugging

void GroundCameraDirector::DebugLog(std::string_view text) {
  m_debugLogLines.emplace_back(text);
  if (m_debugLogLines.size() > MAX_LINES) m_debugLogLines.erase(m_debugLogLines.begin());
  // The lines are kept even without a label, so one that is set later shows the latest of them.
  if (!DebugText) return engine::log::Info("{}", text);
  std::string all;
  for (const std::string& line : m_debugLogLines) all += line + "\n";
  DebugText->SetText(all);
}

// Despite the name, the camera depends on these objects: MakeWorkingTransforms creates the look-at
// points and goal transforms here, so they can't be left out when nothing is being debugged.
SceneObject* GroundCameraDirector::AddDebugObject(std::string name) {
  if (!IsAlive()) {
    engine::log::Error("AddDebugObject this == null");
    return nullptr;
  }
  if (!m_debugContainer) m_debugContainer = SceneObject::Create("GroundCameraDebugContainer", &Owner());
  return SceneObject::Create(std::move(name), m_debugContainer.Get());
}
