#pragma once

#include <memory>
#include <vector>

#include "client/rules/world/ActiveRallyData.h"

// What becomes of the rallies that concern the player's alliance.

struct SetActiveRallies {  // these are all that there are
  std::vector<std::shared_ptr<WorldShared::ActiveRallyData>> activeRallies;
};
