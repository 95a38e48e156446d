#pragma once

#include <initializer_list>
#include <string>

namespace engine {
class Json;
}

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

  // The message with its places {0}, {1} and so on filled; what a place says of a format does not count. A null reads
  // "null", a list or table as JSON. What is longer than MaxLength, in UTF-16 units, is cut there.
  static std::string Format(const engine::Json& message, std::initializer_list<engine::Json> args = {});
  static constexpr int MaxLength = 1000;
};

}  // namespace Hux
