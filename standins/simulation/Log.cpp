#include "standins/simulation/Log.h"

#include <mutex>

#include "client/core/simulation/EntryPoints.h"
#include "engine/core/Log.h"

namespace Simulation {
namespace {

constexpr std::int32_t kSeverityError = 4;

using LogCallback = void(std::int32_t severity, const char* message, std::int32_t length);

std::mutex logMutex;  // held during calls, so that a removed callback is never called again
LogCallback* logCallback = nullptr;

}  // namespace

void LogError(const std::string& message) {
  std::lock_guard lock(logMutex);
  if (logCallback) {
    logCallback(kSeverityError, message.c_str(), static_cast<std::int32_t>(message.size()));
  } else {
    engine::log::Error("Simulation: {}", message);
  }
}

extern "C" {

void WylLogging_SetLoggingCallback(LogCallback* callback) {
  std::lock_guard lock(logMutex);
  logCallback = callback;
}

void WylLogging_SetDebugLevel(std::int32_t) {}  // only errors are ever logged

}  // extern "C"

}  // namespace Simulation
