#pragma once

#include <cstdint>
#include <string_view>

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Holds what the backend counts of the player's deeds, and the achievements that rest on it.
class StatsManager : public SubSystemShell {
 public:
  std::int32_t GetIntValue(std::string_view /*statId*/) const { return 0; }
};

}  // namespace Hux::Zentro
