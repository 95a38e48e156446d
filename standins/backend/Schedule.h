#pragma once

#include <cstdint>
#include <optional>
#include <set>
#include <string_view>
#include <vector>

#include "standins/backend/State.h"

namespace standins {

// Future events, sorted by time. Events of the same time run in the order in which they were added. Each event is a
// part of the state: "due-NUMBER": {"at", "event", "uid", "data"}.
class Schedule {
 public:
  explicit Schedule(State& state);

  // Times are in milliseconds since 1970. Returns a number by which the event can be removed.
  std::int64_t Add(std::int64_t at, std::string_view event, std::int64_t uid, const engine::Json& data);
  engine::Json Remove(std::int64_t number);  // returns the event; null if it has already run

  struct Entry {
    std::int64_t at, number;
    auto operator<=>(const Entry&) const = default;
  };
  std::optional<Entry> First() const { return entries_.empty() ? std::nullopt : std::optional(*entries_.begin()); }

  // Call these after State::Commit and State::Rollback.
  void Commit() { changes_.clear(); }
  void Rollback();

 private:
  State& state_;
  std::set<Entry> entries_;
  std::vector<Entry> changes_;  // events added or removed since the last Commit or Rollback
};

}  // namespace standins
