/*
 * Sends each log line to stderr and to the registered receivers. Write holds one recursive mutex
 * during the whole delivery, and Listen, the end of a Subscription and SetConsoleOutput take the
 * same mutex, so the list and the console switch change only under it. CurrentException turns the
 * exception being handled into a line for Write.
 */
#include "engine/core/Log.h"

#include <cstdio>
#include <memory>
#include <mutex>
#include <system_error>
#include <vector>

#include "engine/core/CallStack.h"
#include "engine/core/NeverDestroyed.h"
#include "engine/core/RecordReader.h"
#include "engine/core/Text.h"
#include "engine/core/TypeName.h"

namespace engine::log {
namespace {

struct Receiver {
  int id;
  std::function<void(const Line&)> call;
};

struct Log {
  std::recursive_mutex mutex;  // held while receivers run, so that they get lines in order
  std::vector<std::shared_ptr<Receiver>> receivers;
  int lastId = 0;
  bool console = true;
};

Log& TheLog() {
  static NeverDestroyed<Log> log;
  return *log;
}

// The receiver that this thread is running, so that a line it logs itself goes to the others and
// not back to it.
thread_local const Receiver* currentReceiver = nullptr;

// Indexed by the numeric value of Level, so the order must match.
constexpr const char* kPrefixes[] = {"", "warning: ", "error: ", "assertion: ", "exception: "};

}  // namespace

std::string EscapeControlCharacters(const std::string& text) {
  std::string escaped;
  for (std::size_t at = 0; at < text.size();) {
    const std::size_t start = at;
    const char32_t character = NextCharacter(text, at);
    // Line breaks and tabs stay. Others, including U+0080 to U+009F, become visible: the escape
    // character 0x1B is written as \x1b.
    if ((character < ' ' && character != '\n' && character != '\t') || (character >= 0x7F && character < 0xA0)) {
      escaped += fmt::format("\\x{:02x}", static_cast<std::uint32_t>(character));
    } else {
      escaped.append(text, start, at - start);
    }
  }
  return escaped;
}

void Write(Level level, std::string text, std::string stack) {
  const Line line{level, std::move(text), std::move(stack)};
  Log& log = TheLog();
  std::lock_guard lock(log.mutex);
  if (log.console) Print(line);
  // A receiver may add or remove receivers during the loop. The copy keeps the iteration valid and
  // the receivers alive.
  const auto receivers = log.receivers;
  for (const auto& receiver : receivers) {
    if (receiver.get() == currentReceiver) continue;
    const Receiver* previousReceiver = std::exchange(currentReceiver, receiver.get());
    try {
      receiver->call(line);
    } catch (const std::exception& error) {
      // Goes directly to stderr, because Write would call the failing receiver again.
      std::fprintf(stderr, "error: a log receiver failed: %s\n", error.what());
    }
    currentReceiver = previousReceiver;
  }
}

// Rethrows to learn the type, so the pointer must not be null.
std::string Describe(const std::exception_ptr& exception) {
  try {
    std::rethrow_exception(exception);
  } catch (const std::exception& error) {
    return fmt::format("{}: {}", TypeName(typeid(error)), error.what());
  } catch (...) {
    return "an exception of an unknown type";
  }
}

// Invalid data from outside and errors of the system, such as a full disk, are logged as ordinary errors, because they
// do not mean that the program has a bug.
void CurrentException(std::string_view context) {
  const std::exception_ptr exception = std::current_exception();
  try {
    std::rethrow_exception(exception);
  } catch (const RecordError& error) {
    return Write(Level::Error, fmt::format("{}: {}", context, error.what()));
  } catch (const std::system_error& error) {
    return Write(Level::Error, fmt::format("{}: {}", context, error.what()));
  } catch (...) {
  }
  Write(Level::Exception, fmt::format("{}: {}", context, Describe(exception)), CallStackOf(exception));
}

Subscription Listen(std::function<void(const Line&)> receiver) {
  Log& log = TheLog();
  std::lock_guard lock(log.mutex);
  // Ids start at 1, which leaves 0 for a Subscription with nothing to remove.
  log.receivers.push_back(std::make_shared<Receiver>(++log.lastId, std::move(receiver)));
  return Subscription(log.lastId);
}

Subscription::~Subscription() {
  if (id_ == 0) return;
  Log& log = TheLog();
  // Waits for a delivery on another thread to finish before the receiver is removed.
  std::lock_guard lock(log.mutex);
  std::erase_if(log.receivers, [this](const auto& receiver) { return receiver->id == id_; });
}

bool SetConsoleOutput(bool on) {
  Log& log = TheLog();
  std::lock_guard lock(log.mutex);
  // Returns the previous setting, so that a caller can restore it.
  return std::exchange(log.console, on);
}

void Print(const Line& line) {
  std::fprintf(stderr, "%s%s\n%s", kPrefixes[static_cast<int>(line.level)], EscapeControlCharacters(line.text).c_str(),
               line.stack.c_str());
}

}  // namespace engine::log
