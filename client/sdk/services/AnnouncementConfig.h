#pragma once

#include <cstdint>

namespace Hux::Zentro {

// Ignored: AnnouncementManager is enabled by adding it to the hub.
struct AnnouncementConfig {
  bool Enabled = false;
  std::int32_t CycleTime = 10;
};

}  // namespace Hux::Zentro
