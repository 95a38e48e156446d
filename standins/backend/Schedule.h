#pragma once

#include <cstdint>
#include <optional>
#include <set>
#include <string_view>

#include "standins/backend/State.h"

namespace standins {

// What is to happen later, in the order of its time; of one time, in the order in which it was planned. It is a part of
// the state for each event, "due-NUMBER": {"at", "event", "uid", "data"}.
class Schedule {
 public:
  explicit Schedule(State& state);

  // Moments are in milliseconds since 1970. The number takes an event off again.
  std::int64_t Add(std::int64_t at, std::string_view event, std::int64_t uid, const engine::Json& data);
  engine::Json Remove(std::int64_t number);  // returns it; null when it is over

  struct Entry {
    std::int64_t at, number;
    auto operator<=>(const Entry&) const = default;
  };
  std::optional<Entry> First() const { return entries_.empty() ? std::nullopt : std::optional(*entries_.begin()); }

  // As the state does.
  void Keep() { changes_.clear(); }
  void Undo();

 private:
  State& state_;
  std::set<Entry> entries_;
  std::vector<Entry> changes_;  // since the last Keep or Undo: what was added or removed
};

}  // namespace standins
