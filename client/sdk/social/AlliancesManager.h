#pragma once

#include <memory>

#include "client/sdk/hub/ManagerShell.h"
#include "client/sdk/social/Alliance.h"

namespace Hux::Zentro {

// Holds the player's alliance, and those that were searched for.
class AlliancesManager : public UpdatableShell {
 public:
  struct AllianceDB {
    std::shared_ptr<Alliance> currentAlliance;  // the player's; null without one
    bool IsInAlliance() const { return currentAlliance != nullptr; }
  } DB;
};

}  // namespace Hux::Zentro
