#pragma once

#include <concepts>
#include <type_traits>
#include <utility>

#include "client/core/runtime/Action.h"

namespace Hux {

// Guards a callback that may be called after the component or scene object it belongs to is gone: it runs only while
// this owner exists, and the wrapper does not keep the owner alive.
class SafeAction {
 public:
  using Owner = engine::Ref<engine::Object>;

  template <class... Args>
  static Action<Args...> Wrap(Owner b, Action<Args...> cb) {
    return [b, cb = std::move(cb)](Args... args) {
      if (b) cb(std::forward<Args>(args)...);
    };
  }

  // Wraps a lambda. The result converts to every Action to which the lambda converts.
  template <class F>
  static auto Wrap(Owner b, F cb) {
    return [ b, cb = std::move(cb) ](auto&&... args) mutable requires std::invocable<F&, decltype(args)...> {
      if (b) cb(std::forward<decltype(args)>(args)...);
    };
  }

  // Returns `valueIfNull` once the owner is gone.
  template <class R, class... Args>
  static Function<R, Args...> WrapFunction(Owner b, Function<R, Args...> cb, std::type_identity_t<R> valueIfNull) {
    return [b, cb = std::move(cb), valueIfNull = std::move(valueIfNull)](Args... args) -> R {
      return b ? cb(std::forward<Args>(args)...) : valueIfNull;
    };
  }
};

}  // namespace Hux
