#pragma once

#include <functional>
#include <tuple>
#include <utility>
#include <vector>

#include "engine/core/Callback.h"

namespace engine {

// How something was when a copy of its template had just been made.
class MadeState {
 public:
  // These members get the values back that they have now.
  template <class... Values>
  void Keep(Values&... members) {
    Add([to = std::tuple<Values&...>(members...), values = std::tuple<Values...>(members...)] {
      const auto setAll = [&]<std::size_t... i>(std::index_sequence<i...>) {
        (Set(std::get<i>(to), std::get<i>(values)), ...);
      };
      setAll(std::index_sequence_for<Values...>());
    });
  }
  // For what takes more than that. Steps come in their order.
  void Add(std::function<void()> step) { steps_.push_back(std::move(step)); }
  void GiveBack() const {
    for (const auto& step : steps_) step();
  }

 private:
  template <class Value>
  static void Set(Value& member, const Value& value) {
    member = value;
  }
  // Who is taken off while all are being told hears no more of it. An assignment would not show there.
  template <class R, class... Args>
  static void Set(Function<R, Args...>& member, const Function<R, Args...>& value) {
    const Function<R, Args...> all = member;
    member -= all;
    member += value;
  }

  std::vector<std::function<void()>> steps_;
};

}  // namespace engine
