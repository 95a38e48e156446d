#pragma once

#include <string>

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Is to fetch the quality settings for this device, and to count and report how smoothly each mode runs with them.
class PerformanceManager : public SubSystemShell {
 public:
  void Update() {}  // each frame
  void LevelStarted() {}
  void LevelPaused() {}
  void LevelUnPaused() {}
  void LevelEnded(const std::string& /*currentScene*/, const std::string& /*currentProfileId*/,
                  const std::string& /*currentEnvironment*/, bool /*reportStats*/, const Json& /*extraStats*/) {}
};

}  // namespace Hux::Zentro
