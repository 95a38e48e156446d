#pragma once

#include <string>

#include "engine/core/Json.h"

// What the device keeps of a battle that its player fights alone, until the backend has heard how it ended.
struct KeptBattle {
  // Stores a snapshot from which the backend continues if the game ends during the battle. Ignored for other battles.
  static void SetStanding(const std::string& battleKnobId, const engine::Json& standing);
};
