#pragma once

#include <algorithm>
#include <array>
#include <cstddef>
#include <cstdint>
#include <cstring>
#include <memory>
#include <span>
#include <stdexcept>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/core/Object.h"

// Callbacks that can be compared, combined and removed again. Copying a Function only copies a pointer. Two are equal
// if they bind the same method of the same target, even if they were created separately; a lambda is equal only to
// copies of itself.
namespace engine {

template <class R, class... Args>
class Function {
 public:
  Function() = default;
  Function(std::nullptr_t) {}

  // Takes any callable. It may be called for as long as a copy of the callback exists, so capture handles, never a bare
  // `this`.
  template <class F>
  requires(std::is_invocable_r_v<R, F&, Args...> && !std::is_base_of_v<Function, std::decay_t<F>>)
      Function(F&& callable) {
    if constexpr (std::is_pointer_v<std::decay_t<F>>) {
      const std::decay_t<F> function = callable;
      if (function) Bind(nullptr, function, function);
    } else {
      if constexpr (requires { callable == nullptr; }) {
        if (callable == nullptr) return;  // an empty callback of another type stays empty
      }
      auto entry = std::make_shared<Bound<std::decay_t<F>>>(std::forward<F>(callable));
      entry->key.target = entry.get();
      entry_ = std::move(entry);
    }
  }

  // Binds a method of an object. For an engine object, only a Ref is kept: once the object is destroyed, a call does
  // nothing and returns an empty R. Any other target must outlive the callback.
  template <class T, class Base, class... Params>
  Function(T* target, R (Base::*method)(Params...)) {
    if constexpr (std::is_base_of_v<Object, T>) {
      Bind(target, method, [target = Ref<T>(target), method](Args... args) -> R {
        if (T* alive = target.Get()) return (alive->*method)(std::forward<Args>(args)...);
        return R();
      });
      if (target) entry_->key.instance = target->InstanceId();  // a later object may get the same address
    } else {
      Bind(target, method,
           [target, method](Args... args) -> R { return (target->*method)(std::forward<Args>(args)...); });
    }
  }

  explicit operator bool() const { return entry_ != nullptr; }

  // Calls all combined functions in order, and returns the result of the last one. If one throws, the later ones are
  // not called. An empty callback throws std::logic_error.
  R operator()(Args... args) const {
    const Function copy = *this;  // the call may destroy this very callback
    return copy.CallWithoutCopy(static_cast<Args&&>(args)...);
  }
  // Like operator(), but slightly faster. This callback must exist until the call returns.
  R CallWithoutCopy(Args... args) const {
    if (!entry_) throw std::logic_error("an empty callback was called");
    return entry_->Call(static_cast<Args&&>(args)...);
  }

  friend Function operator+(const Function& a, const Function& b) {
    if (!a) return b;
    if (!b) return a;
    Entries entries(a.Parts().begin(), a.Parts().end());
    entries.insert(entries.end(), b.Parts().begin(), b.Parts().end());
    return Function(std::move(entries));
  }
  // Removes the functions of `b` from `a`, where they last occur together and in the same order.
  friend Function operator-(const Function& a, const Function& b) {
    const std::span all = a.Parts();
    const std::span removed = b.Parts();
    const auto found = std::find_end(all.begin(), all.end(), removed.begin(), removed.end(), SameEntry);
    if (found == all.end()) return a;
    Entries entries(all.begin(), found);
    entries.insert(entries.end(), found + removed.size(), all.end());
    return Function(std::move(entries));
  }
  Function& operator+=(const Function& other) {
    return Change([&](Function& all) { all = all + other; });
  }
  Function& operator-=(const Function& other) {
    return Change([&](Function& all) { all = all - other; });
  }

  friend bool operator==(const Function& a, const Function& b) {
    return std::ranges::equal(a.Parts(), b.Parts(), SameEntry);
  }

  // Passes the combined functions to `visit` one by one and in order, except those that `-=` removes before their turn.
  // NotifyAll uses this to guard each call separately.
  template <class Visit>
  void ForEach(const Visit& visit) const {
    const Function copy = *this;  // this very callback may be destroyed during the call
    const Walk walk(*this);
    for (const std::shared_ptr<Entry>& entry : copy.Parts()) {
      const auto matches = [&](const std::shared_ptr<Entry>& other) { return SameEntry(entry, other); };
      if (walk.left.entry_ != copy.entry_ && std::ranges::none_of(walk.left.Parts(), matches)) continue;
      Function single;
      single.entry_ = entry;
      visit(single);
    }
  }

 private:
  struct Key {
    const void* target = nullptr;
    int instance = 0;
    std::array<std::uintptr_t, 2> function{};
    bool operator==(const Key&) const = default;
  };
  struct Entry {
    virtual ~Entry() = default;
    virtual R Call(Args... args) = 0;
    Key key;
    bool isCombined = false;
  };
  using Entries = std::vector<std::shared_ptr<Entry>>;

  template <class F>
  struct Bound final : Entry {
    template <class G>
    explicit Bound(G&& callable) : callable(std::forward<G>(callable)) {}
    R Call(Args... args) override {
      if constexpr (std::is_void_v<R>) {
        callable(static_cast<Args&&>(args)...);
      } else {
        return callable(static_cast<Args&&>(args)...);
      }
    }
    F callable;
  };
  struct Combined final : Entry {
    explicit Combined(Entries parts) : parts(std::move(parts)) { this->isCombined = true; }
    R Call(Args... args) override {
      for (std::size_t i = 0; i + 1 < parts.size(); ++i) parts[i]->Call(args...);
      return parts.back()->Call(static_cast<Args&&>(args)...);
    }
    const Entries parts;  // at least two, each a single function
  };

  // A ForEach that is running on this thread, and the functions that were not removed since it began.
  struct Walk {
    explicit Walk(const Function& callback) : callback(&callback), left(callback), outer(innermost) {
      innermost = this;
    }
    ~Walk() { innermost = outer; }
    const void* callback;  // may no longer exist
    Function left;
    Walk* outer;
    static inline constinit thread_local Walk* innermost = nullptr;
  };

  Function& Change(const auto& change) {
    for (Walk* walk = Walk::innermost; walk; walk = walk->outer) {
      if (walk->callback == this) change(walk->left);
    }
    change(*this);
    return *this;
  }

  explicit Function(Entries parts) {
    if (parts.size() == 1) entry_ = std::move(parts.front());
    if (parts.size() > 1) entry_ = std::make_shared<Combined>(std::move(parts));
  }

  template <class Identity, class F>
  void Bind(const void* target, Identity function, F callable) {
    auto entry = std::make_shared<Bound<F>>(std::move(callable));
    static_assert(sizeof(function) <= sizeof(entry->key.function));
    entry->key.target = target;
    std::memcpy(entry->key.function.data(), &function, sizeof(function));
    entry_ = std::move(entry);
  }

  std::span<const std::shared_ptr<Entry>> Parts() const {
    if (!entry_) return {};
    if (entry_->isCombined) return static_cast<const Combined&>(*entry_).parts;
    return {&entry_, 1};
  }
  static bool SameEntry(const std::shared_ptr<Entry>& a, const std::shared_ptr<Entry>& b) {
    return a == b || a->key == b->key;
  }

  std::shared_ptr<Entry> entry_;
};

template <class... Args>
using Action = Function<void, Args...>;

}  // namespace engine
