#pragma once

#include <functional>
#include <memory>
#include <utility>

namespace Hux {

// Moves calls from any thread to the main thread, where the owner calls Dispatch once per frame. Calls run in the order
// in which they were deferred.
class Deferred {
 public:
  explicit Deferred(int capacity);  // initial capacity, in calls

  // The arguments are kept by value until the call.
  template <class Callback, class... Args>
  void Defer(Callback callback, Args... args) {
    Append([callback = std::move(callback), ... args = std::move(args)] { std::invoke(callback, args...); });
  }

  // Runs the calls that were deferred before it began; later ones wait for the next dispatch. If a call throws, the
  // dispatch ends and the remaining calls are lost.
  void Dispatch();
  void Dispose();  // drops the pending calls

 private:
  using Call = std::function<void()>;
  struct Queue;
  void Append(Call call);

  std::shared_ptr<Queue> queue_;
};

}  // namespace Hux
