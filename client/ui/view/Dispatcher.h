#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <utility>

#include "engine/core/Callback.h"
#include "engine/core/TypeName.h"

namespace ReactiveViewLayer {

// The owner of a handler: an engine object, which may be destroyed before it unregisters, or any other object, which
// must unregister first.
class Subscriber {
 public:
  Subscriber() = default;
  Subscriber(std::nullptr_t) {}
  template <class T>
  Subscriber(T* object) : address_(object) {
    if constexpr (std::is_base_of_v<engine::Object, T>) {
      object_ = object;
      instance_ = object ? object->InstanceId() : 0;
    }
  }

  bool Exists() const { return address_ && (!instance_ || object_); }
  explicit operator bool() const { return address_ != nullptr; }
  // Also works while an engine object is being destroyed.
  bool operator==(const Subscriber& other) const {
    return instance_ ? instance_ == other.instance_ : address_ == other.address_;
  }
  std::string ToString() const;

 private:
  const void* address_ = nullptr;
  engine::Ref<engine::Object> object_;
  int instance_ = 0;  // id of an engine object; 0 for others
};

// Delivers events of the game to everyone interested. An action is any small record; it reaches the handlers of exactly
// its class, in the order in which they registered:
//
//   struct BuildingSold { int id; };
//   Dispatcher::RegisterHandler(this, &Tutorial::OnBuildingSold);
//   Dispatcher::Dispatch(BuildingSold{7});
//
// An action dispatched by a handler waits until the current one has reached all its handlers. Main thread.
class Dispatcher {
 public:
  template <class T>
  using Handler = engine::Action<const T&>;

  // If `waitFor` handles this class of action too, it receives each action first. Returns an id, or -1 if there is no
  // subscriber or callback.
  template <class T>
  static int RegisterHandler(const Subscriber& subscriber, const Handler<T>& callback, const Subscriber& waitFor = {}) {
    return Register(typeid(T), subscriber, callback ? std::make_unique<HandlerOf<T>>(callback) : nullptr, waitFor);
  }
  template <class T, class S>
  static int RegisterHandler(S* subscriber, void (S::*handler)(const T&), const Subscriber& waitFor = {}) {
    return RegisterHandler<T>(Subscriber(subscriber), Handler<T>(subscriber, handler), waitFor);
  }

  template <class T>
  static void UnregisterHandler(const Subscriber& subscriber, const Handler<T>& callback) {
    Unregister(typeid(T), subscriber, HandlerOf<T>(callback));
  }
  template <class T, class S>
  static void UnregisterHandler(S* subscriber, void (S::*handler)(const T&)) {
    UnregisterHandler<T>(Subscriber(subscriber), Handler<T>(subscriber, handler));
  }

  // An exception from a handler ends the delivery of that action and reaches the caller; actions queued behind it are
  // delivered by the next call. `notifier` is named in error messages.
  template <class T>
  static void Dispatch(T action, const Subscriber& notifier = {}) {
    Deliver(typeid(T), std::make_shared<T>(std::move(action)), notifier);
  }

 private:
  friend class Delivery;
  struct AnyHandler {
    virtual ~AnyHandler() = default;
    virtual void Call(const void* action) const = 0;
    virtual bool IsSame(const AnyHandler& other) const = 0;
  };
  template <class T>
  struct HandlerOf final : AnyHandler {
    explicit HandlerOf(Handler<T> callback) : callback(std::move(callback)) {}
    void Call(const void* action) const override { callback(*static_cast<const T*>(action)); }
    bool IsSame(const AnyHandler& other) const override {
      return callback == static_cast<const HandlerOf&>(other).callback;
    }
    const Handler<T> callback;
  };

  static int Register(const std::type_info& type, const Subscriber& subscriber,
                      std::shared_ptr<const AnyHandler> handler, const Subscriber& waitFor);
  static void Unregister(const std::type_info& type, const Subscriber& subscriber, const AnyHandler& handler);
  static void Deliver(const std::type_info& type, std::shared_ptr<const void> action, const Subscriber& notifier);
};

}  // namespace ReactiveViewLayer
