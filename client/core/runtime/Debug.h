#pragma once

namespace Hux {

// The framework's debug log, called from everywhere and on any thread. In the client it says nothing, and costs
// nothing: what players' logs should hold goes through the named loggers.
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
};

}  // namespace Hux
