#pragma once

#include <functional>
#include <string>
#include <thread>

namespace engine {

// Returns the name of the current thread, for the log; empty until it is set. Debuggers show its first 15 bytes.
const std::string& ThreadName();
void NameThread(std::string name);
bool IsMainThread();

// Starts a named thread. If its body throws, the exception is logged, and only this thread ends.
[[nodiscard]] std::thread StartThread(std::string name, std::function<void()> body);

}  // namespace engine
