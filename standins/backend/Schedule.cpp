/*
 * Keeps a sorted index of the events that are saved in the state. The constructor builds the index
 * from the saved parts; Add and Remove then change both together and note each change, so that
 * Rollback can bring the index back in line with the state.
 */
#include "standins/backend/Schedule.h"

#include <fmt/format.h>

#include "engine/core/Text.h"
#include "standins/backend/Players.h"

namespace standins {
namespace {

using engine::Json;

constexpr std::string_view kStart = "due-";

std::string EventPartName(std::int64_t number) { return fmt::format("{}{}", kStart, number); }

}  // namespace

Schedule::Schedule(State& state) : state_(state) {
  for (const std::string& name : state_.Names(kStart)) {
    const Json event = state_[name];
    const std::string player = Players::PartNameOf(event["uid"].Integer());
    if (!state_.Has(player) && state_.IsDamaged(player)) continue;  // waits until the player's record is repaired
    const auto number = engine::TextToInteger<std::int64_t>(std::string_view(name).substr(kStart.size()));
    entries_.insert({event["at"].Integer(), number.value_or(0)});
  }
}

void Schedule::Rollback() {
  for (const Entry& entry : changes_) {  // reverts each change: removes the event if it exists, adds it otherwise
    // An event that was added and removed since the last commit is noted twice, so it is switched
    // on and off again and ends up absent, as before.
    if (!entries_.insert(entry).second) entries_.erase(entry);
  }
  changes_.clear();
}

std::int64_t Schedule::Add(std::int64_t at, std::string_view event, std::int64_t uid, const Json& data) {
  const std::int64_t number = state_.NewId();
  state_[EventPartName(number)] = Json::Table({{"at", at}, {"event", event}, {"uid", uid}, {"data", data}});
  entries_.insert({at, number});
  changes_.push_back({at, number});
  return number;
}

Json Schedule::Remove(std::int64_t number) {
  const std::string name = EventPartName(number);
  if (!state_.Has(name)) return {};
  Json event = std::exchange(state_[name], {});
  // The index is sorted by time and number, so the saved time is needed to find the entry.
  changes_.push_back({event["at"].Integer(), number});
  entries_.erase(changes_.back());
  return event;
}

}  // namespace standins
