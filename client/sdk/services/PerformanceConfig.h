#pragma once

#include "client/core/runtime/Action.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {

// What the game does with the quality settings that the backend has for this device.
struct PerformanceConfig {
  Action<const engine::Json&> DataLoadedHandler;
  Function<int> GetPlatformHandler;  // the backend knows platforms by numbers
};

}  // namespace Hux::Zentro
