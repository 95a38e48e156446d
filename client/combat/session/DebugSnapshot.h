#pragma once

#include <cstdint>
#include <limits>
#include <string>

namespace WylGameplay {

// Holds a snapshot of the simulation as a string, for experiments with loading snapshots.
struct DebugSnapshot {
  static DebugSnapshot& Instance() {
    static DebugSnapshot instance;
    return instance;
  }

  std::int32_t ApplyFrame = std::numeric_limits<std::int32_t>::min();
  std::string Snapshot = R"({"FrameHeader": {"frame": 330}, "PlayerManager": {"players": [{}, {}]}})";
};

}  // namespace WylGameplay
