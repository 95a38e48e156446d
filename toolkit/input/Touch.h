#pragma once

#include <memory>
#include <string_view>

#include "engine/core/Callback.h"
#include "engine/core/Math.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

// Touches reach objects that have a collider, before any component is updated. They are sent to each component of the
// object that describes a method with one of these names, and to the listeners of its Listener:
//
//   OnPress(bool)                 true: a finger went down on the object; false: it was lifted, anywhere
//   OnClick()                     the finger was lifted over the object, and has not dragged anything
//   OnDragStart(), OnDragEnd()    the finger has moved too far for a click; it was lifted
//   OnDrag(Vector2)               the finger has moved by this distance, in units
//   OnHold(bool)                  true: a finger that can drag the object went down; false: it was lifted
//   OnHover(bool)                 true: the mouse came; false: it left; both only if no button is held
//   OnScroll(float)               the mouse's wheel was turned over the object, by this many notches
//
// If the touched object does not handle drags or the wheel, the nearest object above it that does gets them: dragging a
// button in a list scrolls the list. An object reacts only to the first finger on it.
namespace toolkit {

// A finger on the screen, or the mouse's left button, from when it goes down until it is lifted.
struct Touch {
  int finger = 0;
  engine::Vector2 start{0}, position{0}, delta{0};  // in pixels
  engine::Ref<engine::SceneObject> pressed;         // the object that it went down on; null if that takes no touches
  engine::Ref<engine::SceneObject> dragged;         // the object that it drags: the touched one, one above it, or null
  engine::Ref<engine::Camera> camera;               // the camera that shows `pressed` and `dragged`
  bool isDragging = false;
  // Handlers may change these while the finger is down:
  float dragDistance = 0;  // distance that starts a drag, in units
  bool canClick = true;

  // Returns its position on an object's plane, in the object's space.
  engine::Vector2 PositionIn(const engine::SceneObject& object) const;
};

// Returns the touch whose handlers are being called; at other times, the last one. Never null. To act on an earlier
// touch, first pass it to SetCurrentTouch.
const std::shared_ptr<Touch>& CurrentTouch();
void SetCurrentTouch(std::shared_ptr<Touch> touch);
// Makes all touches forget an object and everything below it, as if it had been destroyed. Call this before reusing an
// object: a finger that is already on it will then click nothing.
void DetachFromTouches(const engine::SceneObject& tree);
engine::Vector2 LastEventPosition();  // of any finger, or the mouse, in pixels
engine::Camera* CurrentCamera();      // camera of the touched object; otherwise the frontmost one, or null

// Listeners of this are called after the touches of each frame, before any component is updated.
engine::Action<>& CustomInput();

// A component that describes OnDrag or OnScroll, but does not always handle them.
struct TouchFilter {
  virtual ~TouchFilter() = default;
  virtual bool Handles(std::string_view method) const = 0;
};

// A component that can refuse presses and clicks for its object, but not drags.
struct TouchGuard {
  virtual ~TouchGuard() = default;
  virtual bool TakesTouches() const = 0;
};

}  // namespace toolkit
