/*
 * Turns the fingers and the mouse of each frame into events for scene objects. The frame hook runs
 * after input: FollowFingers leads each finger through Begin, Move and End, FollowMouse handles
 * hovering and the wheel, then the custom listeners are called. `touches` holds the fingers that
 * are down, while `current` keeps the last touch even after it is lifted. Handlers may clear a
 * touch's objects through DetachFromTouches, so Notify looks up the receiver for each event.
 */
#include "toolkit/input/Touch.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/core/Find.h"
#include "engine/core/NotifyAll.h"
#include "engine/input/Input.h"
#include "engine/scene/FrameHook.h"
#include "toolkit/core/Root.h"
#include "toolkit/input/HitTest.h"
#include "toolkit/input/TouchCamera.h"

namespace toolkit {
namespace {

using engine::Action;
using Finger = engine::input::Touch;

// Distances that start a drag, in units. Where nothing can be dragged, a finger may wobble more and still click.
constexpr float kDragDistance = 10, kClickTolerance = 40;
constexpr float kAxisPerNotch = 0.1f;

std::vector<std::shared_ptr<Touch>> touches;  // of fingers that are down
std::shared_ptr<Touch> current = std::make_shared<Touch>();
Vector2 lastPosition{0};
Ref<SceneObject> hovered;
Action<> customInput;

// A single refusing guard is enough, even a disabled one; an object without guards takes touches.
bool TakesTouches(const SceneObject& object) {
  return std::ranges::none_of(object.Components(), [](const auto& component) {
    const auto* guard = dynamic_cast<const TouchGuard*>(component.get());
    return guard && !guard->TakesTouches();
  });
}

void Notify(const Ref<SceneObject>& object, std::string_view method, const engine::Value& argument = {}) {
  if (SceneObject* receiver = object.Get()) receiver->Send(method, argument);
}

void NotifyDrag(const Touch& touch, std::string_view method) {
  Notify(touch.pressed, method);
  if (touch.dragged != touch.pressed) Notify(touch.dragged, method);
}

void MakeCurrent(const std::shared_ptr<Touch>& touch) {
  current = touch;
  lastPosition = touch->position;
}

// Without an object or a root, a pixel counts as one unit.
float UnitsPerPixel(const Touch& touch) {
  const SceneObject* object = touch.pressed ? touch.pressed.Get() : touch.dragged.Get();
  const Root* root = object ? Root::Of(*object) : nullptr;
  return root ? root->PixelSizeAdjustment() : 1;
}

bool IsHeld(const SceneObject* object, Ref<SceneObject> Touch::*role) {
  return object && std::ranges::any_of(touches, [=](const auto& touch) { return (*touch).*role == object; });
}

void Begin(const Finger& finger) {
  // Drops an earlier touch of this finger whose end was never reported.
  std::erase_if(touches, [&](const auto& touch) { return touch->finger == finger.finger; });
  const TouchHit hit = HitTest(finger.position);
  auto touch = std::make_shared<Touch>();
  touch->finger = finger.finger;
  touch->start = touch->position = finger.position;
  touch->camera = hit.camera;
  if (hit.object && !IsHeld(hit.object, &Touch::pressed) && TakesTouches(*hit.object)) touch->pressed = hit.object;
  // Searched from the hit object even if that refuses the press or is held by another finger, so a
  // list can still be dragged by such a button.
  SceneObject* dragged = FindHandler("OnDrag", hit.object);
  if (!IsHeld(dragged, &Touch::dragged)) touch->dragged = dragged;
  touch->dragDistance = touch->dragged ? kDragDistance : kClickTolerance;
  touches.push_back(touch);
  MakeCurrent(touch);
  Notify(touch->pressed, "OnPress", /*argument=*/true);
  Notify(touch->dragged, "OnHold", /*argument=*/true);
}

void Move(const std::shared_ptr<Touch>& touch, const Finger& finger) {
  touch->position = finger.position;
  touch->delta = finger.delta;
  if (finger.delta == Vector2(0)) return;
  MakeCurrent(touch);
  const float unitsPerPixel = UnitsPerPixel(*touch);
  const float distance = glm::distance(touch->start, touch->position) * unitsPerPixel;
  // Measured in a straight line from the start. At 0.5 units per pixel, a drag distance of 10
  // needs more than 20 pixels. Once set, isDragging stays, so returning to the start does not make
  // a click.
  if (!touch->isDragging && distance > touch->dragDistance) {
    touch->isDragging = true;
    NotifyDrag(*touch, "OnDragStart");
  }
  // Sends only this frame's movement; what came in earlier frames, before the drag started, is
  // left out.
  if (touch->isDragging) Notify(touch->dragged, "OnDrag", touch->delta * unitsPerPixel);
}

void End(const std::shared_ptr<Touch>& touch, bool isLifted) {
  // The caller keeps its own pointer, so erasing this one does not destroy the touch.
  std::erase(touches, touch);
  MakeCurrent(touch);
  const Ref<SceneObject>& object = touch->pressed;  // not copied: listeners may clear it with DetachFromTouches
  // Decided before the handlers run, because they may move or hide the object under the finger. A
  // touch that ends without being lifted still gets OnPress(false), but no click.
  const bool isClick = isLifted && object && touch->canClick && !touch->isDragging && TakesTouches(*object) &&
                       HitTest(touch->position).object == object.Get();
  Notify(object, "OnPress", /*argument=*/false);
  if (touch->isDragging) NotifyDrag(*touch, "OnDragEnd");
  Notify(touch->dragged, "OnHold", /*argument=*/false);
  // Checked again, since the handlers above may have detached or deactivated the object.
  if (isClick && object && object->IsActiveInHierarchy()) Notify(object, "OnClick");
}

void FollowFingers() {
  const auto fingers = engine::input::Touches();
  const auto findTouch = [](int finger) { return engine::Find(touches, finger, &Touch::finger); };
  for (const Finger& finger : fingers) {
    if (finger.phase == Finger::Phase::Began) {
      Begin(finger);
    } else if (const std::shared_ptr<Touch> touch = findTouch(finger.finger)) {
      // Also runs in the frame where the finger is lifted, so the last movement arrives before the
      // end.
      Move(touch, finger);
      if (finger.IsOver()) End(touch, finger.phase == Finger::Phase::Ended);
    }
  }
}

void FollowMouse() {
  const auto position = engine::input::HoverPosition();
  const Ref<SceneObject> over = position ? HitTest(*position).object : nullptr;
  if (position) lastPosition = *position;
  if (over != hovered) {
    const Ref<SceneObject> previous = std::exchange(hovered, over);
    Notify(previous, "OnHover", /*argument=*/false);
    Notify(over, "OnHover", /*argument=*/true);
  }
  const float notches = engine::input::Axis("Mouse ScrollWheel") / kAxisPerNotch;
  if (notches != 0) Notify(FindHandler("OnScroll", over.Get()), "OnScroll", notches);
}

const engine::FrameHook follow(engine::FrameHook::When::AfterInput, "touches", [] {
  FollowFingers();
  FollowMouse();
  engine::NotifyAll("CustomInput", customInput);
});

}  // namespace

Vector2 Touch::PositionIn(const SceneObject& object) const {
  const engine::Camera* rayCamera = camera ? camera.Get() : TouchCamera::Main();
  if (!rayCamera) return position;
  const engine::Ray ray = rayCamera->ScreenToRay(position);
  const Vector3 origin = object.ToLocal(ray.origin);
  const Vector3 direction = object.ToLocal(ray.origin + ray.direction) - origin;
  // Follows the ray to z = 0: origin (3, 4, 10) and direction (1, 0, -2) give a factor of -5 and
  // the point (8, 4). A ray parallel to the plane has no such point, so its origin is used.
  return Vector2(direction.z == 0 ? origin : origin - direction * (origin.z / direction.z));
}

const std::shared_ptr<Touch>& CurrentTouch() { return current; }

void SetCurrentTouch(std::shared_ptr<Touch> touch) {
  if (touch) MakeCurrent(touch);
}

// Sends no events: the objects get no OnPress(false) or OnDragEnd later either, because Notify
// skips cleared references. The fingers stay in `touches` and can go on dragging an object outside
// the tree.
void DetachFromTouches(const SceneObject& tree) {
  const auto forget = [&](Ref<SceneObject>& object) {
    if (object && object->IsBelow(tree)) object = nullptr;
  };
  const auto forgetIn = [&](Touch& touch) {
    forget(touch.pressed);
    forget(touch.dragged);
  };
  for (const auto& touch : touches) forgetIn(*touch);
  forgetIn(*current);  // it may have been lifted, and so be missing from `touches`
  forget(hovered);
}

Vector2 LastEventPosition() { return lastPosition; }

engine::Camera* CurrentCamera() { return current->camera ? current->camera.Get() : TouchCamera::Main(); }

Action<>& CustomInput() { return customInput; }

}  // namespace toolkit
