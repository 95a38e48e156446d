#pragma once

#include <functional>

#include "engine/core/Math.h"

namespace engine {

class Driver;

// For tools that play, or follow what a script does.
struct DriverHooks {
  // Has its turn once the current frame is over, as frames cannot run within one.
  static inline std::function<void(Driver&)> playNext;
  static inline void (*beforeTouch)(Driver& driver, Vector2 at) = nullptr;  // a script is about to tap there
};

}  // namespace engine
