#pragma once

#include <string_view>

namespace Hux {

// Where a log file could be written. The client writes none.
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
