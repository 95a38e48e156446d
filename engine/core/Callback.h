#pragma once

#include <array>
#include <cstring>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/core/Object.h"

// Callbacks that can be compared, combined and taken off again. A Function is an immutable list of bound
// functions; copying one copies a pointer. Two are equal when they bind the same method of the same target, even
// if each was made afresh; every lambda is equal only to copies of itself.
namespace engine {

template <class R, class... Args>
class Function {
 public:
  Function() = default;
  Function(std::nullptr_t) {}

  // Any callable. It runs for as long as somebody keeps the callback, so capture handles, never a bare `this`.
  template <class F>
    requires(std::is_invocable_r_v<R, F&, Args...> && !std::is_base_of_v<Function, std::decay_t<F>>)
  Function(F&& callable) {
    if constexpr (std::is_pointer_v<std::decay_t<F>>) {
      if (!callable) return;
      auto entry = std::make_shared<Bound<std::decay_t<F>>>(callable);
      entry->SetKey(nullptr, callable);
      entries_ = std::make_shared<const Entries>(Entries{std::move(entry)});
    } else {
      auto entry = std::make_shared<Bound<std::decay_t<F>>>(std::forward<F>(callable));
      entry->key.target = entry.get();
      entries_ = std::make_shared<const Entries>(Entries{std::move(entry)});
    }
  }

  // A method of an object. Of an engine object only a Ref is kept: once the object is destroyed, a call does
  // nothing and returns an empty R. Any other target must outlive the callback.
  template <class T, class Base, class... Params>
  Function(T* target, R (Base::*method)(Params...)) {
    if constexpr (std::is_base_of_v<Object, T>) {
      Bind(target, method, [target = Ref<T>(target), method](Args... args) -> R {
        if (T* alive = target.Get()) return (alive->*method)(std::forward<Args>(args)...);
        return R();
      });
    } else {
      Bind(target, method, [target, method](Args... args) -> R { return (target->*method)(std::forward<Args>(args)...); });
    }
  }

  explicit operator bool() const { return entries_ != nullptr; }

  // Calls every bound function in the order in which they were combined, and returns what the last one returned.
  // An exception ends the call. Calling an empty callback is an error of the caller.
  R operator()(Args... args) const {
    const Function held = *this;  // the caller may drop this very callback meanwhile
    return held.CallHeld(static_cast<Args&&>(args)...);
  }
  // The same, a little faster, for who keeps this callback until the call returns.
  R CallHeld(Args... args) const {
    if (!entries_) throw std::logic_error("an empty callback was called");
    const Entries& entries = *entries_;
    for (std::size_t i = 0; i + 1 < entries.size(); ++i) entries[i]->Call(args...);
    return entries.back()->Call(static_cast<Args&&>(args)...);
  }

  friend Function operator+(const Function& a, const Function& b) {
    if (!a) return b;
    if (!b) return a;
    Entries entries = *a.entries_;
    entries.insert(entries.end(), b.entries_->begin(), b.entries_->end());
    return Function(std::make_shared<const Entries>(std::move(entries)));
  }
  // Takes out one run of entries equal to those of `b`, the most recently combined one.
  friend Function operator-(const Function& a, const Function& b) {
    if (!a || !b) return a;
    const Entries& from = *a.entries_;
    const Entries& what = *b.entries_;
    for (std::size_t at = from.size() + 1 - std::min(what.size(), from.size() + 1); at-- > 0;) {
      if (!std::equal(what.begin(), what.end(), from.begin() + at, SameEntry)) continue;
      if (what.size() == from.size()) return {};
      Entries entries = from;
      entries.erase(entries.begin() + at, entries.begin() + at + what.size());
      return Function(std::make_shared<const Entries>(std::move(entries)));
    }
    return a;
  }
  Function& operator+=(const Function& other) { return *this = *this + other; }
  Function& operator-=(const Function& other) { return *this = *this - other; }

  friend bool operator==(const Function& a, const Function& b) {
    if (a.entries_ == b.entries_) return true;
    if (!a || !b) return false;
    return std::equal(a.entries_->begin(), a.entries_->end(), b.entries_->begin(), b.entries_->end(), SameEntry);
  }

 private:
  struct Key {
    const void* target = nullptr;
    std::array<std::uintptr_t, 2> function{};
    bool operator==(const Key&) const = default;
  };
  struct Entry {
    virtual ~Entry() = default;
    virtual R Call(Args... args) = 0;
    template <class F>
    void SetKey(const void* target, F function) {
      static_assert(sizeof(function) <= sizeof(key.function));
      key.target = target;
      std::memcpy(key.function.data(), &function, sizeof(function));
    }
    Key key;
  };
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
  using Entries = std::vector<std::shared_ptr<Entry>>;

  explicit Function(std::shared_ptr<const Entries> entries) : entries_(std::move(entries)) {}

  template <class Method, class F>
  void Bind(const void* target, Method method, F callable) {
    auto entry = std::make_shared<Bound<F>>(std::move(callable));
    entry->SetKey(target, method);
    entries_ = std::make_shared<const Entries>(Entries{std::move(entry)});
  }
  static bool SameEntry(const std::shared_ptr<Entry>& a, const std::shared_ptr<Entry>& b) {
    return a == b || a->key == b->key;
  }

  std::shared_ptr<const Entries> entries_;
};

template <class... Args>
using Action = Function<void, Args...>;

}  // namespace engine
