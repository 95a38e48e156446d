#pragma once

#include <exception>
#include <string>
#include <string_view>

#include "engine/core/Format.h"

namespace Hux::FileSystem {

// Logs problems with packs and other files. Messages have numbered placeholders for their arguments, such as "{0}".
class HuxFSLog {
 public:
  enum enSev { SEV_EXTREME, SEV_TRACE, SEV_DBG, SEV_INFO, SEV_WARN, SEV_ERR };
  static constexpr std::string_view TAG = "HuxFileSys";
  static constexpr std::string_view strzSev[] = {"X", "T", "D", "I", "W", "E"};
  static inline enSev sevThresh = SEV_ERR;  // less severe messages are dropped

  template <class... Args>
  static void LogError(std::string_view fmt, const Args&... args) {
    LogMsg(SEV_ERR, fmt, args...);
  }
  template <class... Args>
  static void LogWarn(std::string_view fmt, const Args&... args) {
    LogMsg(SEV_WARN, fmt, args...);
  }
  template <class... Args>
  static void LogInfo(std::string_view fmt, const Args&... args) {
    LogMsg(SEV_INFO, fmt, args...);
  }
  template <class... Args>
  static void LogDebug(std::string_view fmt, const Args&... args) {
    LogMsg(SEV_DBG, fmt, args...);
  }
  template <class... Args>
  static void LogTrace(std::string_view fmt, const Args&... args) {
    LogMsg(SEV_TRACE, fmt, args...);
  }
  template <class... Args>
  static void LogExtreme(std::string_view fmt, const Args&... args) {
    LogMsg(SEV_EXTREME, "XXXX> " + std::string(fmt), args...);
  }
  // `suppressed`: whether the game continues despite the exception.
  template <class... Args>
  static void LogException(const std::exception_ptr& ex, bool suppressed, std::string_view fmt, const Args&... args) {
    WriteException(ex, suppressed, FormatMessage(fmt, args...));
  }

  template <class... Args>
  static void LogMsg(enSev sev, std::string_view fmt, const Args&... args) {
    if (sev >= sevThresh) Write(sev, FormatMessage(fmt, args...));
  }

 private:
  // Returns `fmt` unchanged, including braces, if there are no arguments, or if they don't match the placeholders: no
  // message may be lost.
  template <class... Args>
  static std::string FormatMessage(std::string_view fmt, const Args&... args) {
    if constexpr (sizeof...(args) > 0) {
      try {
        return engine::Format(fmt, args...);
      } catch (const engine::FormatError&) {
      }
    }
    return std::string(fmt);
  }
  static void Write(enSev sev, const std::string& text);
  static void WriteException(const std::exception_ptr& ex, bool suppressed, const std::string& text);
};

}  // namespace Hux::FileSystem
