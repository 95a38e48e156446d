#pragma once

#include <cstddef>
#include <functional>
#include <tuple>
#include <utility>
#include <vector>

#include "engine/core/Callback.h"

namespace engine {

// The state that a copy of a template had at first, to be restored later.
class InitialState {
 public:
  // Remembers the current values of these members for Restore.
  template <class... Values>
  void Keep(Values&... members) {
    Add([to = std::tuple<Values&...>(members...), values = std::tuple<Values...>(members...)] {
      const auto setAll = [&]<std::size_t... i>(std::index_sequence<i...>) {
        (Set(std::get<i>(to), std::get<i>(values)), ...);
      };
      setAll(std::index_sequence_for<Values...>());
    });
  }
  // Adds any other step for Restore. Steps run in the order in which they were added.
  void Add(std::function<void()> step) { steps_.push_back(std::move(step)); }
  void Restore() const {
    for (const auto& step : steps_) step();
  }

 private:
  template <class Value>
  static void Set(Value& member, const Value& value) {
    member = value;
  }
  // Removes the listeners instead of overwriting them. If they are being called right now, removed ones are skipped,
  // while an assignment would have no effect until the next call.
  template <class R, class... Args>
  static void Set(Function<R, Args...>& member, const Function<R, Args...>& value) {
    const Function<R, Args...> all = member;
    member -= all;
    member += value;
  }

  std::vector<std::function<void()>> steps_;
};

}  // namespace engine
