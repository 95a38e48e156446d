/*
 * Drags an object with the pointer. A drag starts only with a press that hits the object's
 * collider, and ends on release or when there is no main camera. OnPointerDown stores the depth
 * and offset that OnPointerDrag uses in the following frames.
 */
#include "client/devtools/debug/PositionMarker.h"

#include "engine/input/Capture.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"

using engine::Vector3;

REGISTER_CLASS(PositionMarker, engine::Component);

static Vector3 UnderPointer(const engine::Camera& camera, float depth) {
  return camera.ScreenToWorld(Vector3(engine::input::PointerPosition(), depth));
}

void PositionMarker::OnUpdate() {
  if (!engine::Camera::Main() || !engine::input::IsHeld(engine::Key::Mouse0)) {
    isHeld_ = false;
  } else if (isHeld_) {
    OnPointerDrag();
  } else if (engine::input::WentDown(engine::Key::Mouse0)) {
    OnPointerDown();
  }
}

void PositionMarker::OnPointerDown() {
  const engine::Camera& camera = *engine::Camera::Main();
  auto* collider = Owner().Get<engine::Collider>();
  const engine::Ray ray = camera.ScreenToRay(engine::input::PointerPosition());
  if (!collider || !collider->Hit(ray)) return;
  engine::input::CaptureFinger(0);
  isHeld_ = true;
  startPoint = camera.WorldToScreen(Owner().Position());
  // Keeps the object from jumping when it is grabbed off its centre. The depth in startPoint must
  // be set first.
  offset = Owner().Position() - UnderPointer(camera, startPoint.z);
}

void PositionMarker::OnPointerDrag() {
  const Vector3 position = UnderPointer(*engine::Camera::Main(), startPoint.z) + offset;
  // The height is dropped, so a dragged object lies at y = 0 wherever the pointer goes.
  Owner().SetPosition({position.x, 0, position.z});
}
