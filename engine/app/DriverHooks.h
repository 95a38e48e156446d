#pragma once

#include <functional>

#include "engine/core/Math.h"

namespace engine {

class Driver;

// For tools that play scripts or follow them.
struct DriverHooks {
  // Called once after the current frame, as frames can't run within a frame.
  static inline std::function<void(Driver&)> playNext;
  static inline void (*beforeTouch)(Driver& driver, Vector2 at) = nullptr;  // called before a script taps there
};

}  // namespace engine
