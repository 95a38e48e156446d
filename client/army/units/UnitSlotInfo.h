#pragma once

#include <string>

// A unit in a list of them.
struct UnitSlotInfo {
  enum class State { Enabled, Locked, PendingUnlock };  // the last: its shards are all there

  std::string unitId;
  State state = State::Enabled;

  bool operator==(const UnitSlotInfo&) const = default;
};
