#pragma once

#include <functional>

#include "engine/core/Math.h"

namespace engine {

class Driver;

// Hooks for developer tools that play scripts, or that act before a script taps.
struct DriverHooks {
  // Called once, after the current frame: a script runs frames itself, which is impossible within a frame.
  static inline std::function<void(Driver&)> playNext;
  static inline void (*beforeTouch)(Driver& driver, Vector2 at) = nullptr;  // called before a script taps there
};

}  // namespace engine
