#pragma once

#include <string_view>

namespace Hux {

// Would write messages to a log file. Does nothing, because the client keeps no such file.
class FileReport {
 public:
  enum Type { Log = 0, Warning = 1, Error = 2 };
  static FileReport& Instance() {
    static FileReport instance;
    return instance;
  }
  void PushToLogFile(std::string_view /*log*/, Type /*logType*/) {}
};

}  // namespace Hux
