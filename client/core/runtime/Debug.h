#pragma once

#include <initializer_list>
#include <string>

namespace engine {
class Json;
}

namespace Hux {

// The framework's debug log, callable from any thread. In the client it writes nothing and costs nothing. For messages
// that should appear in players' logs, use a WylLogger.
class Debug {
 public:
  template <class Message, class... Args>
  static void Log(const Message&, const Args&...) {}
  template <class Message, class... Args>
  static void LogWarning(const Message&, const Args&...) {}
  template <class Message, class... Args>
  static void LogError(const Message&, const Args&...) {}
  template <class Message, class... Args>
  static void LogIf(bool, const Message&, const Args&...) {}
  template <class Table>
  static void Dump(const Table&) {}

  // Fills the placeholders {0}, {1} and so on, and ignores format specifiers in them. Null becomes "null", a list or
  // table becomes JSON. Texts longer than MaxLength UTF-16 units are truncated.
  static std::string Format(const engine::Json& message, std::initializer_list<engine::Json> args = {});
  static constexpr int MaxLength = 1000;
  // Like the function above, but ignores the file report and its type.
  template <class FileReportPrint, class Type>
  static std::string Format(const FileReportPrint&, Type /*t*/, const engine::Json& message,
                            std::initializer_list<engine::Json> args = {}) {
    return Format(message, args);
  }
};

}  // namespace Hux
