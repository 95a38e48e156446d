/*
 * Names threads, both for the log and for the system, and starts threads that take their name
 * before their body runs, so that it is known when an exception is logged.
 */
#include "engine/core/Thread.h"

#include <pthread.h>
#include <unistd.h>

#include "engine/core/Log.h"

namespace engine {
namespace {
thread_local std::string threadName;
}

const std::string& ThreadName() { return threadName; }

// On Linux, the first thread's id equals the process id.
bool IsMainThread() { return gettid() == getpid(); }

void NameThread(std::string name) {
  // Renaming the main thread would rename the process.
  if (!IsMainThread()) pthread_setname_np(pthread_self(), name.substr(0, 15).c_str());
  threadName = std::move(name);
}

std::thread StartThread(std::string name, std::function<void()> body) {
  return std::thread([name = std::move(name), body = std::move(body)]() mutable {
    NameThread(std::move(name));
    Guarded(ThreadName(), body);
  });
}

}  // namespace engine
