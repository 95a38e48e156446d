#pragma once

#include <string>

#include "engine/core/Json.h"

// What the device stores about a battle that its player fights alone, until the backend knows the result.
struct KeptBattle {
  // Stores a snapshot from which the backend continues if the game closes during the battle. Does nothing for a battle
  // that is not stored.
  static void SetStanding(const std::string& battleKnobId, const engine::Json& standing);
};
