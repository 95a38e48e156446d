#pragma once

#include <string>

#include "client/core/runtime/HubLink.h"

// The player of this device.
struct LocalPlayerUtils {
  // Empty before the first login.
  static const std::string& Faction() {
    static std::string faction;
    if (const Hux::HubLink* hub = Hux::HubLink::Instance()) {
      if (std::string now = hub->LocalUserFaction(); !now.empty()) faction = std::move(now);
    }
    return faction;
  }
};
