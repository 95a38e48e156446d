#pragma once

#include <fmt/format.h>

#include <string>
#include <utility>

namespace Simulation {

// Passes an error to the logging callback of the library; without a callback, writes it to the log of this process. Can
// be called from any thread.
void LogError(const std::string& message);
template <class... Args>
void LogError(fmt::format_string<Args...> format, Args&&... args) {
  LogError(fmt::format(format, std::forward<Args>(args)...));
}

}  // namespace Simulation
