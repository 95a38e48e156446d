#pragma once

#include <string>

// A unit in a list.
struct UnitSlotInfo {
  enum class State { Enabled, Locked, PendingUnlock };  // PendingUnlock: the player has all shards

  std::string unitId;
  State state = State::Enabled;

  bool operator==(const UnitSlotInfo&) const = default;
};
