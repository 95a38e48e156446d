/*
 * Searches the null-terminated arguments that Linux lists in /proc for an exact match; the
 * program's own name counts too.
 */
#include "engine/platform/CommandLine.h"

#include <fstream>
#include <string>

namespace engine::platform {

bool WasStartedWith(std::string_view argument) {
  std::ifstream line("/proc/self/cmdline");
  for (std::string candidate; std::getline(line, candidate, '\0');) {
    if (candidate == argument) return true;
  }
  return false;
}

}  // namespace engine::platform
