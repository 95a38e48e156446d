#pragma once

#include <cstdint>

namespace Hux::Zentro {

// Not read by the manager: adding it to the hub switches it on.
struct AnnouncementConfig {
  bool Enabled = false;
  std::int32_t CycleTime = 10;
};

}  // namespace Hux::Zentro
