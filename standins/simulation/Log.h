#pragma once

#include <string_view>

namespace Simulation {

// Tells what went wrong to whoever has asked the library for its log, or else to the log of this process. Any thread.
void LogError(std::string_view message);

}  // namespace Simulation
