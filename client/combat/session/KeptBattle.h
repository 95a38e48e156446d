#pragma once

#include <string_view>

#include "engine/core/Json.h"

struct CombatInstanceData;

// What the device stores about a battle that its player fights alone, until the backend knows the result.
struct KeptBattle {
  // Call when the fight begins. From then on, leaving it counts. The computer fights a battle that was never begun, as
  // if the player had not come. Does nothing unless the player is in this battle.
  static void Begin(const CombatInstanceData& combat);
  // Stores a snapshot from which the backend continues if the game closes during the battle. Does nothing once the
  // backend knows the result, or while it has yet to hear about an earlier battle.
  static void SetStanding(const CombatInstanceData& combat, const engine::Json& standing);
  // Deletes the record of this battle. Call when the backend knows how it ended. The record of any other battle stays,
  // because that one still has to be reported.
  static void Forget(std::string_view battleKnobId);
};
