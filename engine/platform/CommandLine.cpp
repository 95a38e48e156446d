#include "engine/platform/CommandLine.h"

#include <fstream>
#include <string>

namespace engine::platform {

bool WasStartedWith(std::string_view argument) {
  std::ifstream line("/proc/self/cmdline");
  for (std::string each; std::getline(line, each, '\0');) {
    if (each == argument) return true;
  }
  return false;
}

}  // namespace engine::platform
