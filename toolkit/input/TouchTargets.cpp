/*
 * Works out where on the screen an object can be touched, by projecting the centers of its
 * colliders through the cameras and checking with HitTest what lies there. FindTarget does this
 * for the colliders of objects with a given name, ListTargets for those of the whole world.
 */
#include "toolkit/input/TouchTargets.h"

#include <vector>

#include "engine/core/Find.h"
#include "engine/physics/Collider.h"
#include "engine/scene/World.h"
#include "toolkit/input/HitTest.h"
#include "toolkit/input/TouchCamera.h"

namespace toolkit {

using engine::Driver;
using engine::SceneObject;

// Returns the position on the screen of the center of `part`, which belongs to `object`. Uses the first camera that has
// it in view; if there is none, the first camera that shows its layer.
static std::optional<Driver::Target> FindTargetOnScreen(const engine::Collider& part, const SceneObject& object) {
  const std::vector<engine::Camera*> widgetCameras = TouchCamera::All();
  std::optional<Driver::Target> outsideView;
  for (engine::Camera* camera : engine::Camera::All()) {
    if (camera->target || !camera->cullingMask.Has(part.Owner().Layer())) continue;
    const engine::Vector3 screenPoint = camera->WorldToScreen(part.WorldBounds().center);
    const engine::Vector2 at(screenPoint);
    const engine::Rect view = camera->PixelRect();
    const bool isWidget = engine::Contains(widgetCameras, camera);
    if (screenPoint.z < 0) {  // behind the camera, where points are mirrored
      // Reflects the point through the center of the view: with a view from 0 to 100, an x of 30
      // becomes 70.
      const engine::Vector2 mirrored(2 * view.x + view.width - at.x, 2 * view.y + view.height - at.y);
      if (!isWidget && !outsideView) outsideView = Driver::Target{mirrored, /*isWidget=*/false, /*isTouchable=*/false};
      continue;
    }
    const SceneObject* touched = HitTest(at).object;
    // A widget counts if the hit is in its own tree; an object in the scene counts only if no
    // widget covers it.
    const bool isTouchable = isWidget ? touched && touched->IsBelow(object) : !touched;
    if (view.Contains(at)) return Driver::Target{at, isWidget, isTouchable};
    if (!outsideView) outsideView = Driver::Target{at, isWidget, /*isTouchable=*/false};
  }
  return outsideView;
}

std::optional<Driver::Target> FindTarget(std::string_view name) {
  std::optional<Driver::Target> found;
  for (const SceneObject* object : engine::World::Instance().AllObjects()) {
    if (object->Name() != name) continue;
    std::vector<engine::Collider*> parts;
    object->GetAllInChildren(parts);
    for (const engine::Collider* part : parts) {
      const auto target = part->IsActiveAndEnabled() ? FindTargetOnScreen(*part, *object) : std::nullopt;
      if (target && target->isTouchable) return target;
      // Keeps the first target found, but lets an object in the scene replace a widget.
      if (!found || (found->isWidget && target && !target->isWidget)) found = target;
    }
  }
  return found;
}

std::string ListTargets() {
  std::string paths;
  for (const engine::Collider* part : engine::World::Instance().FindComponents<engine::Collider>()) {
    const auto target = part->IsActiveAndEnabled() ? FindTargetOnScreen(*part, part->Owner()) : std::nullopt;
    // Objects in the scene are listed even when they are out of view or covered. An object with
    // two such colliders appears twice.
    if (target && (target->isTouchable || !target->isWidget)) paths += part->Owner().Path() + "\n";
  }
  return paths;
}

}  // namespace toolkit
