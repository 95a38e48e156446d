#pragma once

#include <string>

#include "engine/core/Json.h"

// What the device keeps of a battle that its player fights alone, until the backend has heard how it ended.
struct KeptBattle {
  // What his commander goes on from, should the game end now. Nothing happens for any other battle.
  static void SetStanding(const std::string& battleKnobId, const engine::Json& standing);
};
