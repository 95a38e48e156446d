#pragma once

#include "client/core/runtime/Action.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {

// How the game handles the backend's quality settings for this device.
struct PerformanceConfig {
  Action<const engine::Json&> DataLoadedHandler;
  Function<int> GetPlatformHandler;  // returns the backend's number for this platform
};

}  // namespace Hux::Zentro
