#pragma once

#include <functional>

namespace engine {

// Runs `task` on one of the engine's few threads for reading and unpacking files. Tasks start in the order in which
// they were added; exceptions are logged. Tasks that have not started when the program ends never run.
void RunOnWorker(std::function<void()> task);

}  // namespace engine
