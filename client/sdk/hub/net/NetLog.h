#pragma once

#include <cstdint>
#include <exception>
#include <string>
#include <string_view>

#include "engine/core/Format.h"

namespace Hux::Net {

// The log of connections, for use on any thread. Only errors are logged.
class NetLog {
 public:
  enum enSev : std::int32_t { SEV_EXTREME, SEV_TRACE, SEV_DBG, SEV_INFO, SEV_WARN, SEV_ERR };

  static constexpr std::string_view TAG = "Hux.Net";

  static void LogMsg(enSev severity, std::string_view message, const auto&... args) {
    if (severity == SEV_ERR) LogError(message, args...);
  }

  // With arguments, the message has placeholders, as in "took {0} ms"; without, braces are ordinary characters.
  template <class... Args>
  static void LogError(std::string_view message, const Args&... args) {
    Write(sizeof...(Args) == 0 ? std::string(message) : engine::Format(message, args...));
  }
  static void LogWarn(std::string_view, const auto&...) {}
  static void LogInfo(std::string_view, const auto&...) {}
  static void LogDebug(std::string_view, const auto&...) {}
  static void LogTrace(std::string_view, const auto&...) {}
  static void LogExtreme(std::string_view, const auto&...) {}
  static constexpr bool IsExtremeEnabled() { return false; }
  // `suppressed`: the caller goes on as if nothing had happened.
  static void LogException(const std::exception_ptr& exception, bool suppressed, std::string_view message);

 private:
  static void Write(const std::string& text);
};

}  // namespace Hux::Net
