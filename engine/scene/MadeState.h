#pragma once

#include <functional>
#include <tuple>
#include <utility>
#include <vector>

namespace engine {

// How something was when a copy of its template had just been made.
class MadeState {
 public:
  // These members get the values back that they have now.
  template <class... Values>
  void Keep(Values&... members) {
    Add([to = std::tuple<Values&...>(members...), values = std::tuple<Values...>(members...)]() mutable { to = values; });
  }
  // For what takes more than that. Steps come in their order.
  void Add(std::function<void()> step) { steps_.push_back(std::move(step)); }
  void GiveBack() const {
    for (const auto& step : steps_) step();
  }

 private:
  std::vector<std::function<void()>> steps_;
};

}  // namespace engine
