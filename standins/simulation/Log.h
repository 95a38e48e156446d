#pragma once

#include <fmt/format.h>

#include <string>
#include <utility>

namespace Simulation {

// Logs an error to the callback that was passed to the library, or else to the log of this process. Can be called from
// any thread.
void LogError(const std::string& message);
template <class... Args>
void LogError(fmt::format_string<Args...> format, Args&&... args) {
  LogError(fmt::format(format, std::forward<Args>(args)...));
}

}  // namespace Simulation
