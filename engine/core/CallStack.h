#pragma once

#include <exception>
#include <string>

namespace engine {

// The functions that are running on this thread, innermost first, a line for each.
std::string CallStack();

// Those that were running where `exception` was thrown. Empty when another thread threw it, or this one has thrown
// again since.
std::string CallStackOf(const std::exception_ptr& exception);

}  // namespace engine
