#pragma once

#include <fmt/format.h>

#include <exception>
#include <functional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

// The process's only log. Any thread may write. Receivers get every line in order, on the thread that wrote it.
namespace engine::log {

enum class Level { Log, Warning, Error, Assert, Exception };

struct Line {
  Level level{};
  std::string text;
  std::string stack;  // where an exception was thrown, one function per line; often empty
};

void Write(Level level, std::string text, std::string stack = {});

template <class... Args>
void Info(fmt::format_string<Args...> format, Args&&... args) {
  Write(Level::Log, fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args>
void Warning(fmt::format_string<Args...> format, Args&&... args) {
  Write(Level::Warning, fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args>
void Error(fmt::format_string<Args...> format, Args&&... args) {
  Write(Level::Error, fmt::format(format, std::forward<Args>(args)...));
}

// Returns the exception's type and message: "std.runtime_error: no such file".
std::string Describe(const std::exception_ptr& exception);

// Logs the exception being handled, with `context` in front. Call it inside a catch block.
void CurrentException(std::string_view context);

// While this exists, its receiver gets every line, except those that the receiver itself logs.
class Subscription {
 public:
  Subscription() = default;
  explicit Subscription(int id) : id_(id) {}
  Subscription(Subscription&& other) noexcept : id_(std::exchange(other.id_, 0)) {}
  Subscription& operator=(Subscription&& other) noexcept {
    std::swap(id_, other.id_);
    return *this;
  }
  ~Subscription();

 private:
  int id_ = 0;
};
[[nodiscard]] Subscription Listen(std::function<void(const Line&)> receiver);

// Sets whether lines also go to standard error, which they do by default. Returns the previous setting.
bool SetConsoleOutput(bool on);
void Print(const Line& line);  // writes to standard error

// Replaces control characters by codes such as "\x1b", because strings from outside may contain terminal commands.
std::string EscapeControlCharacters(const std::string& text);

}  // namespace engine::log

namespace engine {

// Runs `step` and logs what it throws, so that a failing step does not keep others from running. `context` describes
// the step in the log: a string, or a function that returns one, which is called only after an error. Returns true if
// nothing was thrown.
template <class Context, class Step>
bool Guarded(const Context& context, Step&& step) {
  try {
    step();
    return true;
  } catch (...) {
    if constexpr (std::is_invocable_v<const Context&>) {
      log::CurrentException(context());
    } else {
      log::CurrentException(context);
    }
    return false;
  }
}

}  // namespace engine
