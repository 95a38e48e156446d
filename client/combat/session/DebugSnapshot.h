#pragma once

#include <cstdint>
#include <limits>
#include <string>

namespace WylGameplay {

// Holds a state of the simulation as text, to try out how it is restored.
struct DebugSnapshot {
  static DebugSnapshot& Instance() {
    static DebugSnapshot instance;
    return instance;
  }

  std::int32_t ApplyFrame = std::numeric_limits<std::int32_t>::min();
  std::string Snapshot = R"({"FrameHeader": {"frame": 330}, "PlayerManager": {"players": [{}, {}]}})";
};

}  // namespace WylGameplay
