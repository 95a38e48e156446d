#pragma once

#include <functional>

namespace engine {

// Runs `task` on one of the few threads that the engine keeps for reading and unpacking files. Tasks start in the
// order in which they came; what one throws is logged. Those that have not started when the program ends never do.
void RunOnWorker(std::function<void()> task);

}  // namespace engine
