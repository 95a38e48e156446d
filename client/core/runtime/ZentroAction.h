#pragma once

#include <concepts>
#include <utility>

#include "client/core/runtime/Action.h"
#include "client/core/runtime/HubLink.h"

namespace Hux {

// Guards a callback that makes sense only online: it runs only while the backend hub is connected.
class ZentroAction {
 public:
  template <class... Args>
  static Action<Args...> Wrap(Action<Args...> cb) {
    return [cb = std::move(cb)](Args... args) {
      if (IsOnline()) cb(std::forward<Args>(args)...);
    };
  }

  // Wraps a lambda. The result converts to every Action to which the lambda converts.
  template <class F>
  static auto Wrap(F cb) {
    return [cb = std::move(cb)](auto&&... args) mutable requires std::invocable<F&, decltype(args)...> {
      if (IsOnline()) cb(std::forward<decltype(args)>(args)...);
    };
  }

 private:
  static bool IsOnline() {
    const HubLink* hub = HubLink::Instance();
    return hub && hub->IsConnected();
  }
};

}  // namespace Hux
