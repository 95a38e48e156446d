/*
 * Describes call stacks as text, for the current position or for a caught exception. The
 * replacement of __cxa_throw notes the raw addresses of the latest throw on its thread, and
 * CallStackOf turns them into names when asked. Capturing is thus kept apart from the slower
 * lookup of symbols.
 */
#include "engine/core/CallStack.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>
#include <fmt/format.h>

#include <array>
#include <cstring>
#include <span>
#include <typeinfo>

#include "engine/core/TypeName.h"

namespace engine {
namespace {

struct Throw {
  const void* exception = nullptr;
  std::array<void*, 48> frames{};
  int depth = 0;
};
thread_local Throw lastThrow;

// Gives the function name if the dynamic symbols have one, else the file name and the offset in
// it, such as "game+0x1a2b", else the bare address.
std::string Describe(void* address) {
  Dl_info found{};
  if (!dladdr(address, &found) || !found.dli_fname) return fmt::format("{}", address);
  if (found.dli_sname) return Demangle(found.dli_sname);
  const char* file = std::strrchr(found.dli_fname, '/');
  const auto offset = static_cast<char*>(address) - static_cast<char*>(found.dli_fbase);
  return fmt::format("{}+{:#x}", file ? file + 1 : found.dli_fname, offset);
}

std::string Describe(std::span<void* const> addresses) {
  std::string text;
  for (void* address : addresses) text += "  at " + Describe(address) + "\n";
  return text;
}

}  // namespace

std::string CallStack() {
  std::array<void*, 48> frames;
  const int depth = backtrace(frames.data(), static_cast<int>(frames.size()));
  // Leaves out the first frame, which is CallStack itself.
  return Describe(std::span(frames).first(static_cast<std::size_t>(depth)).subspan(1));
}

std::string CallStackOf(const std::exception_ptr& exception) {
  const void* thrown = nullptr;
  static_assert(sizeof(exception) == sizeof(thrown));  // an exception_ptr is only a pointer to what was thrown
  std::memcpy(&thrown, &exception, sizeof(thrown));
  // A later throw on this thread has overwritten the record, so a different address means that the
  // stack is unknown.
  if (!thrown || thrown != lastThrow.exception) return {};
  return Describe(std::span(lastThrow.frames).first(static_cast<std::size_t>(lastThrow.depth)).subspan(1));
}

}  // namespace engine

// Every `throw` of the program comes through here. Its call stack is recorded now, because it is gone once the
// exception is caught.
void __cxxabiv1::__cxa_throw(void* exception, std::type_info* type, void (*destroy)(void*)) {
  using Function = void (*)(void*, std::type_info*, void (*)(void*));
  // RTLD_NEXT finds the runtime's own function behind this one; a plain call by name would end up
  // here again.
  static const auto original = reinterpret_cast<Function>(dlsym(RTLD_NEXT, "__cxa_throw"));
  engine::Throw& last = engine::lastThrow;
  last.exception = exception;
  last.depth = backtrace(last.frames.data(), static_cast<int>(last.frames.size()));
  original(exception, type, destroy);
  // __cxa_throw must not return, and the compiler cannot see that the call through a pointer does
  // not.
  std::abort();
}
