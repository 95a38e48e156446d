#pragma once

#include <atomic>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <ostream>
#include <string>
#include <string_view>

#include "engine/core/Format.h"
#include "engine/core/TypeName.h"

// The log of the world's rules. Its lines go to standard output with time, class and continent, as on the server, and
// not through engine::log. Thread-safe.
namespace WorldShared {

class WSLogger;

// All loggers by name, and their common settings.
class WSLoggerManager {
 public:
  enum Severity { SEV_TRACE, SEV_DEBUG, SEV_INFO, SEV_WARN, SEV_ERROR, SEV_ALWAYS };
  static constexpr std::string_view GLOBAL_LOGGER = "Global";

  static std::atomic<int> sevGlobal;              // loggers drop messages below this severity
  static std::function<void()> ErrorCounterHook;  // called for each error; set it before other threads log

  static WSLoggerManager& Instance();
  WSLogger& GetLogger(std::string_view name);
  template <class T>
  WSLogger& GetLogger() {
    return GetLogger(engine::TypeName<T>());
  }
  static WSLogger& GetNamedLogger(std::string_view name) { return Instance().GetLogger(name); }
  WSLogger& GetGlobalLogger() { return GetLogger(GLOBAL_LOGGER); }

  // Sets `sevGlobal` to "trace", "debug", "info", "warn" or "error", ignoring case; "always" still includes errors. If
  // forced, it also becomes the threshold of every logger, including loggers created later.
  void ConfigSays(std::string_view globalSevFilter, bool forceAllLoggersToGlobalSev);
  void RetroForceSetSevExistingLoggers();

  void SetContinentId(std::string_view cid);  // appended to every line unless it is empty
  std::string ContinentId() const;

 private:
  int InitialThreshold(std::string_view name) const;

  mutable std::mutex mutex_;
  std::map<std::string, std::unique_ptr<WSLogger>, std::less<>> mapLoggers_;
  std::string CID_;
  bool flagForceUseGlobalSev_ = false;
};

class WSLogger {
 public:
  WSLogger(std::string_view name, int severity);

  template <class T>
  static WSLogger& GetLogger() {
    return WSLoggerManager::Instance().GetLogger<T>();
  }
  static WSLogger& GetNamedLogger(std::string_view name) { return WSLoggerManager::GetNamedLogger(name); }

  // Without arguments, the message is written as it is; with arguments, it is a format for engine::Format.
  template <class... Args>
  void LogMsg(int level, std::string_view message, const Args&... args) {
    if (!IsSeverityEnabled(level)) return;
    if constexpr (sizeof...(Args) == 0) {
      Write(level, message);
    } else {
      Write(level, engine::Format(message, args...));
    }
  }
  void Trace(std::string_view message, const auto&... args) { LogMsg(WSLoggerManager::SEV_TRACE, message, args...); }
  void Debug(std::string_view message, const auto&... args) { LogMsg(WSLoggerManager::SEV_DEBUG, message, args...); }
  void Info(std::string_view message, const auto&... args) { LogMsg(WSLoggerManager::SEV_INFO, message, args...); }
  void Warn(std::string_view message, const auto&... args) { LogMsg(WSLoggerManager::SEV_WARN, message, args...); }
  void Error(std::string_view message, const auto&... args) { LogMsg(WSLoggerManager::SEV_ERROR, message, args...); }
  void Always(std::string_view message, const auto&... args) { LogMsg(WSLoggerManager::SEV_ALWAYS, message, args...); }

  bool IsSeverityEnabled(int level) const { return level >= sevLocal_ && level >= WSLoggerManager::sevGlobal; }
  bool IsTraceEnabled() const { return false; }
  bool IsDebugEnabled() const { return IsSeverityEnabled(WSLoggerManager::SEV_DEBUG); }
  bool IsInfoEnabled() const { return IsSeverityEnabled(WSLoggerManager::SEV_INFO); }
  bool IsWarnEnabled() const { return IsSeverityEnabled(WSLoggerManager::SEV_WARN); }
  bool IsErrorEnabled() const { return IsSeverityEnabled(WSLoggerManager::SEV_ERROR); }
  bool IsAlwaysEnabled() const { return true; }
  void ForceSetSev(int level) { sevLocal_ = level; }
  std::ostream& GetTextWriterWrapper();  // logs each line written to it as a debug message; for one thread at a time

 private:
  void Write(int level, std::string_view message) const;

  const std::string tag_;
  std::atomic<int> sevLocal_;
  std::once_flag hasWriter_;
  std::unique_ptr<std::ostream> writer_;
};

// Shorthand for the global logger.
struct Log {
  static void Write(std::string_view text, const auto&... args) { Global().Info(text, args...); }
  static void Trace(std::string_view text, const auto&... args) { Global().Trace(text, args...); }

  static inline std::string CID;                             // id of the continent for GetLogTemplate
  static std::string GetLogTemplate(std::string_view text);  // adds the time in front, and the continent at the end

 private:
  static WSLogger& Global();
};

}  // namespace WorldShared
