#pragma once

#include <memory>
#include <string_view>

#include "engine/core/Callback.h"
#include "engine/core/Math.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

// Touches reach objects that have a collider, before any component is updated. Each component of the object hears of them
// that describes a method of one of these names, and so do those who listen through its Listener:
//
//   OnPress(bool)                 a finger went down on the object; it was lifted, wherever it is by then
//   OnClick()                     it was lifted over the object, and has not dragged anything
//   OnDragStart(), OnDragEnd()    it has moved too far for a click; it was lifted
//   OnDrag(Vector2)               it has moved, by so many units
//   OnHold(bool)                  a finger went down on it, or on something in it that leaves drags to it; it was lifted
//   OnHover(bool)                 the mouse came, or left, with no button held
//   OnScroll(float)               the mouse's wheel was turned over it, by so many notches
//
// Drags and the wheel pass on to the nearest object above that has a use for them, when the touched one has none: a button
// in a list scrolls the list. An object belongs to the first finger on it; others do nothing there.
namespace toolkit {

// A finger on the screen, or the mouse's left button, from when it goes down until it is lifted.
struct Touch {
  int finger = 0;
  engine::Vector2 start{0}, position{0}, delta{0};  // in pixels
  engine::Ref<engine::SceneObject> pressed;         // what it went down on, if that takes touches
  engine::Ref<engine::SceneObject> dragged;         // what moves with it: the same, or one above it, or nothing
  engine::Ref<engine::Camera> camera;               // that sees them
  bool isDragging = false;
  // Handlers may change these while it is pressed:
  float dragDistance = 0;  // how far it has to move to drag, in units
  bool canClick = true;

  engine::Vector2 PlaceIn(const engine::SceneObject& object) const;  // where it is, in the plane and space of an object
};

// The one that handlers are told of; between its notices it is the last one. Never null. Who keeps a touch to act on it
// later makes it the current one again.
const std::shared_ptr<Touch>& CurrentTouch();
void SetCurrentTouch(std::shared_ptr<Touch> touch);
// Ends what touches have to do with an object and all below, as its destruction would: it gets another use. Who began to
// press it clicks nothing.
void LetGo(const engine::SceneObject& tree);
engine::Vector2 LastEventPosition();  // of any finger, or the mouse, in pixels
engine::Camera* CurrentCamera();      // that sees what is touched, else the one in front; null when there is none

// What follows the touches of each frame, before any component is updated.
engine::Action<>& CustomInput();

// A component that describes OnDrag or OnScroll, but has a use for them only at times.
struct TouchChooser {
  virtual ~TouchChooser() = default;
  virtual bool HasUseFor(std::string_view method) const = 0;
};

// A component that can refuse presses and clicks for its object. Drags pass.
struct TouchGuard {
  virtual ~TouchGuard() = default;
  virtual bool TakesTouches() const = 0;
};

}  // namespace toolkit
