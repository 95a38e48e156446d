#pragma once

#include <array>
#include <cstddef>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <utility>

#include "client/core/runtime/Action.h"
#include "engine/core/Value.h"

namespace Hux {

// Named events. Handlers run in the order in which they were registered, on the thread that emits; an emission calls
// the handlers that were registered when it began. If a handler throws, the emission ends and the exception reaches the
// caller of Emit.
// Any thread may register, remove and emit. Emissions of one emitter run one after the other, though a handler may emit
// again, and may destroy the emitter.
class EventEmitter {
  struct Core;
  struct Handler;
  using HandlerPtr = std::shared_ptr<const Handler>;

 public:
  // Identifies a registration. Copies refer to the same registration.
  class Handle {
   public:
    void Clear();  // ends the registration; a second call on the same copy does nothing

   private:
    friend EventEmitter;
    HandlerPtr C;
    std::weak_ptr<Core> P;
    std::string N;
  };

  EventEmitter();
  ~EventEmitter();
  EventEmitter(const EventEmitter&) = delete;
  EventEmitter& operator=(const EventEmitter&) = delete;

  // A lambda needs its argument types spelled out: On<int>("Scored", [](int points) { ... }).
  template <class... Args>
  Handle On(std::string_view name, Action<Args...> callback);
  template <class... Args, class Lambda>
  Handle On(std::string_view name, Lambda lambda) {
    return On(name, Action<Args...>(std::move(lambda)));
  }

  // Calls the handler at most once: it is removed just before its first call.
  template <class... Args>
  Handle Once(std::string_view name, Action<Args...> callback);
  template <class... Args, class Lambda>
  Handle Once(std::string_view name, Lambda lambda) {
    return Once(name, Action<Args...>(std::move(lambda)));
  }

  // A handler may take an argument as any type to which engine::Value can convert it. Throws engine::Value::Mismatch if
  // an argument cannot be converted or the number of arguments differs.
  template <class... Args>
  void Emit(std::string_view name, const Args&... args);

  // Removes the first handler of that name that equals the callback.
  template <class... Args>
  void Remove(std::string_view name, const Action<Args...>& cb) {
    RemoveEqual(name, HandlerOf<Args...>(cb));
  }
  void Remove(const Handle& handle);
  void RemoveAll(std::string_view name);
  void Clear();
  void Dispose() { Clear(); }  // the emitter stays usable

 private:
  template <class... Values>
  struct HandlerFor;
  template <class... Args>
  struct HandlerOf;

  // Lets a handler remove its own registration. The references are weak because the registration owns the handler.
  struct Self {
    std::weak_ptr<Core> core;
    std::weak_ptr<const Handler> handler;
    std::string name;
    void Remove();
  };

  class Emission {  // blocks emissions from other threads while it exists
   public:
    Emission(Core& core, std::string_view name);
    ~Emission();
    std::span<const HandlerPtr> handlers;

   private:
    Core& core_;
  };

  template <class... Args>
  [[gnu::cold]] static void CallConverted(const Handler& handler, const Args&... args);
  Handle Add(std::string_view name, HandlerPtr handler);
  void RemoveEqual(std::string_view name, const Handler& like);

  std::shared_ptr<Core> core_;
};

struct EventEmitter::Handler {
  Handler(const std::type_info& type, const std::type_info& values) : type(&type), values(&values) {}
  virtual ~Handler() = default;
  virtual bool Equals(const Handler& other) const = 0;
  virtual void CallWith(std::span<const engine::Value> args) const = 0;
  const std::type_info* type;    // type of the HandlerOf, compared by Equals
  const std::type_info* values;  // type of the HandlerFor; if it fits the event, arguments need no conversion
};

// A handler that takes exactly these types, by value or by reference.
template <class... Values>
struct EventEmitter::HandlerFor : Handler {
  explicit HandlerFor(const std::type_info& type) : Handler(type, typeid(HandlerFor)) {}
  virtual void Call(const Values&... values) const = 0;
};

template <class... Args>
struct EventEmitter::HandlerOf final : HandlerFor<std::decay_t<Args>...> {
  explicit HandlerOf(Action<Args...> callback)
      : HandlerFor<std::decay_t<Args>...>(typeid(HandlerOf)), callback(std::move(callback)) {}

  bool Equals(const Handler& other) const override {
    return *other.type == *this->type && static_cast<const HandlerOf&>(other).callback == callback;
  }
  // Flattened because it runs for every listener of every event, and the compiler does not always inline it by itself.
  [[gnu::flatten]] void Call(const std::decay_t<Args>&... values) const override {
    callback.CallWithoutCopy(values...);
  }
  void CallWith(std::span<const engine::Value> args) const override {
    if (args.size() != sizeof...(Args))
      throw engine::Value::Mismatch("a handler takes a different number of arguments");
    CallWith(args, std::index_sequence_for<Args...>());
  }
  template <std::size_t... I>
  void CallWith([[maybe_unused]] std::span<const engine::Value> args, std::index_sequence<I...>) const {
    callback.CallWithoutCopy(args[I].template As<std::decay_t<Args>>()...);
  }

  Action<Args...> callback;
};

template <class... Args>
EventEmitter::Handle EventEmitter::On(std::string_view name, Action<Args...> callback) {
  return Add(name, std::make_shared<HandlerOf<Args...>>(std::move(callback)));
}

template <class... Args>
EventEmitter::Handle EventEmitter::Once(std::string_view name, Action<Args...> callback) {
  const auto self = std::make_shared<Self>(core_, std::weak_ptr<const Handler>(), std::string(name));
  const auto handler = std::make_shared<HandlerOf<Args...>>([self, callback = std::move(callback)](Args... args) {
    self->Remove();
    callback(std::forward<Args>(args)...);
  });
  self->handler = handler;
  return Add(name, handler);
}

template <class... Args>
void EventEmitter::CallConverted(const Handler& handler, const Args&... args) {
  handler.CallWith(std::array<engine::Value, sizeof...(Args)>{engine::Value(args)...});
}

template <class... Args>
void EventEmitter::Emit(std::string_view name, const Args&... args) {
  using Exact = HandlerFor<std::decay_t<const Args&>...>;
  const Emission emission(*core_, name);
  for (const HandlerPtr& handler : emission.handlers) {
    if (handler->values == &typeid(Exact)) {
      static_cast<const Exact&>(*handler).Call(args...);
    } else {
      CallConverted(*handler, args...);
    }
  }
}

}  // namespace Hux
