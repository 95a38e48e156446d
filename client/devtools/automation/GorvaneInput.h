#pragma once

#include "engine/input/Input.h"

namespace Vardel::Gorvane {

// The input of the current frame, from the player or from a script, for tools that only need buttons and positions.
// engine::input has the rest.
struct GorvaneInput {
  static bool GetMouseButton(int button) { return engine::input::IsHeld(KeyOf(button)); }  // 0 left, 1 right, 2 middle
  static bool GetMouseButtonUp(int button) { return engine::input::WentUp(KeyOf(button)); }
  static bool GetMouseButtonDown(int button) { return engine::input::WentDown(KeyOf(button)); }
  static engine::Vector2 mousePosition() { return engine::input::PointerPosition(); }
  static int touchCount() { return static_cast<int>(engine::input::Touches().size()); }
  static engine::Vector2 GetTouchPosition(int index);  // throws if there is no such touch

 private:
  static engine::Key KeyOf(int button);
};

}  // namespace Vardel::Gorvane
