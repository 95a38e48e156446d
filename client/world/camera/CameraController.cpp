/*
 * Moves a camera over the ground with a small state machine. Each update runs the handler of the
 * current state, which changes m_target or m_currentZoom or switches the state, and then places
 * the camera from these two values.
 */
#include "client/world/camera/CameraController.h"

#include "engine/input/Input.h"
#include "engine/scene/SceneObject.h"

REGISTER_CLASS(CameraController, engine::Component);

using engine::Vector3;
using engine::input::Touches;

static constexpr float kDistanceBehindTarget = 6;
// Fingers that close from 300 to 200 pixels apart raise the camera by 10.
static constexpr float kHeightPerPixel = 0.1f;

static float FingersApart() { return glm::distance(Touches()[0].position, Touches()[1].position); }

void CameraController::OnStart() {
  m_currentZoom = MinZoom;
  m_target = {0, MinZoom, 0};
  m_camera = Owner().GetInChildren<engine::Camera>();
}

void CameraController::OnUpdate() {
  if (m_suspendInput || !m_camera) {
    // Dropping the gesture keeps it from continuing with old start values once input resumes.
    m_currentState = State::IDLE;
    return;
  }
  switch (m_currentState) {
    case State::IDLE: Idle(); break;
    case State::DRAGGING: Drag(); break;
    case State::ZOOMING: Zoom(); break;
  }
  const Vector3 offset(0, m_currentZoom, -kDistanceBehindTarget);
  Owner().SetPosition(m_target + offset);
  // The distance behind the target is fixed, so the view gets steeper with height: 45 degrees at a
  // height of 6.
  Owner().SetRotation(engine::LookRotation(-offset));
}

void CameraController::Idle() {
  const float wheel = engine::input::Axis("Mouse ScrollWheel");
  // One notch at a ZoomSpeed of 0.1 takes a height of 20 to 22 or 18. The lower limit keeps the
  // factor positive for large speeds.
  if (wheel != 0) SetZoom(m_currentZoom * std::max(wheel < 0 ? 1 + ZoomSpeed : 1 - ZoomSpeed, 0.1f));
  if (Touches().size() == 1) {
    m_initialDragPosition = GetPointerWorldPosition(0);
    m_currentState = State::DRAGGING;
  } else {
    StartZooming();
  }
}

void CameraController::Drag() {
  // The start point stays fixed during the drag. The point under the finger is found again with
  // the moved camera, so the offset is only what is still missing.
  const Vector3 offset = m_initialDragPosition - GetPointerWorldPosition(0);
  m_target.x = std::clamp(m_target.x + offset.x, 0.f, MaxTranslateX);
  m_target.z = std::clamp(m_target.z + offset.z, 0.f, MaxTranslateZ);
  if (!engine::input::IsHeld(engine::Key::Mouse0)) m_currentState = State::IDLE;
  // Comes after the switch to IDLE, so that a second finger starts a pinch in any case.
  StartZooming();
}

void CameraController::StartZooming() {
  if (Touches().size() != 2) return;
  m_currentState = State::ZOOMING;
  m_initialDistance = FingersApart();
  m_initialZoomValue = m_currentZoom;
}

void CameraController::Zoom() {
  if (Touches().size() == 2) {
    SetZoom(m_initialZoomValue + (m_initialDistance - FingersApart()) * kHeightPerPixel);
  } else {
    m_currentState = State::IDLE;
  }
}

Vector3 CameraController::GetPointerWorldPosition(std::size_t index) const {
  const auto touches = Touches();
  const engine::Ray ray =
      m_camera->ScreenToRay(index < touches.size() ? touches[index].position : engine::input::PointerPosition());
  return ray.At(engine::Plane().Intersect(ray).distance);
}
