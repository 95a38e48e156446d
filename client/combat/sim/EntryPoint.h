#pragma once

#include <atomic>

#include "client/core/simulation/EntryPoints.h"
#include "engine/platform/SharedLibrary.h"

namespace SimBridge {

// The simulation library, loaded on first use.
engine::SharedLibrary& NativeLibrary();

template <class Signature>
class EntryPoint;

// A function of the simulation library. It is looked up at its first call, which throws std::runtime_error with the
// function's name if the library lacks it.
template <class Result, class... Args>
class EntryPoint<Result(Args...)> {
 public:
  using Function = Result(Args...);

  constexpr explicit EntryPoint(const char* name) : name_(name) {}

  Result operator()(Args... args) {
    Function* function = function_.load(std::memory_order_relaxed);
    if (!function) function_ = function = NativeLibrary().Function<Function>(name_);
    return function(args...);
  }

  void Replace(Function* function) { function_ = function; }  // null restores the library's own function

 private:
  const char* const name_;
  std::atomic<Function*> function_ = nullptr;
};

// Declares a function of the simulation library as a member of a bridge, under the function's own name.
#define SIM_ENTRY_POINT(function) \
  static inline EntryPoint<decltype(::function)> function { #function }

}  // namespace SimBridge
