#pragma once

#include <functional>
#include <string>
#include <thread>

namespace engine {

// The name of the running thread, for log lines; empty until somebody gives it one. Debuggers see its first 15 bytes.
const std::string& ThreadName();
void NameThread(std::string name);
bool IsMainThread();

// Starts a named thread. What its body throws is logged and ends only that thread.
[[nodiscard]] std::thread StartThread(std::string name, std::function<void()> body);

}  // namespace engine
