/*
 * Turns points of the screen into points of a plane by casting a ray from the camera, and holds
 * small helpers that find the interface camera, copy placements and undo the elastic resistance of
 * a drag.
 */
#include "client/world/camera/CameraUtils.h"

#include <cmath>

#include "client/ui/window/WindowManager.h"

engine::Camera* CameraUtils::UICamera() {
  const Hux::WindowManager* windows = Hux::WindowManager::Instance();
  const engine::SceneObject* root = windows ? windows->GetUiRoot() : nullptr;
  return root ? root->Get<engine::Camera>() : nullptr;
}

void CameraUtils::CopyTransformWorld(const engine::SceneObject& source, engine::SceneObject& destination) {
  const engine::Quaternion rotation = source.Rotation();
  destination.SetPosition(source.Position());
  destination.SetRotation(rotation);
  destination.SetLocalScale(source.LocalScale());
}

bool CameraUtils::ScreenToPlanePosition(const engine::Camera& camera, engine::Vector2 screenPos,
                                        const engine::Plane& plane, engine::Vector3& planePos) {
  return RayToPlanePosition(camera.ScreenToRay(screenPos), plane, planePos);
}

bool CameraUtils::RayToPlanePosition(const engine::Ray& ray, const engine::Plane& plane, engine::Vector3& planePos) {
  const engine::Plane::Intersection intersection = plane.Intersect(ray);
  planePos = intersection.hit ? ray.At(intersection.distance) : engine::Vector3(0);
  planePos.y = 0;
  return intersection.hit;
}

float CameraUtils::GetPercentFromPenAndReducedPercent(float pen, float reducedPerc) {
  // Solves reducedPerc = pen * (1 - (1 - p)^2) for p. With pen 0.25 and reducedPerc 0.1875 the
  // root is taken of 0.25, so the result is 0.5. The min keeps the root's argument from going
  // below 0.
  return pen > 0 ? 1 - std::sqrt(1 - std::min(pen, reducedPerc) / pen) : 0;
}
