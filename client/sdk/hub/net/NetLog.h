#pragma once

#include <exception>
#include <string>
#include <string_view>

#include "engine/core/Format.h"

namespace Hux::Net {

// The log of connections, for use on any thread. Only errors are logged.
class NetLog {
 public:
  static constexpr std::string_view TAG = "Hux.Net";

  // With arguments, the message has placeholders, as in "took {0} ms"; without, braces are ordinary characters.
  template <class... Args>
  static void LogError(std::string_view message, const Args&... args) {
    Write(sizeof...(Args) == 0 ? std::string(message) : engine::Format(message, args...));
  }
  // `suppressed`: the caller goes on as if nothing had happened.
  static void LogException(const std::exception_ptr& exception, bool suppressed, std::string_view message);

 private:
  static void Write(const std::string& text);
};

}  // namespace Hux::Net
