#pragma once

#include <functional>
#include <memory>

namespace Hux {

// Takes calls from any thread to the one that dispatches them, which is the main thread: the owner calls Dispatch
// once per frame. Calls run in the order in which they were deferred.
class Deferred {
 public:
  explicit Deferred(int capacity);  // for how many there is room at first

  // The arguments are kept by value until the call.
  template <class Callback, class... Args>
  void Defer(Callback callback, Args... args) {
    Append([callback = std::move(callback), ... args = std::move(args)] { std::invoke(callback, args...); });
  }

  // Runs what was deferred before it began; what that defers waits for the next time. A call that throws ends the
  // dispatch, and those behind it are lost.
  void Dispatch();
  void Dispose();  // drops what is waiting

 private:
  using Call = std::function<void()>;
  struct Queue;
  void Append(Call call);

  std::shared_ptr<Queue> queue_;
};

}  // namespace Hux
