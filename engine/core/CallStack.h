#pragma once

#include <exception>
#include <string>

namespace engine {

// Returns the functions that are running on this thread, one per line, innermost first.
std::string CallStack();

// Returns the functions that were running when `exception` was thrown. Empty if another thread threw it, or if this one
// has thrown again since.
std::string CallStackOf(const std::exception_ptr& exception);

}  // namespace engine
