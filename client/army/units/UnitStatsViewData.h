#pragma once

// What a unit can do at a level, as the player reads it.
struct UnitStatsViewData {
  enum class UnitType { NONE, TROOP, POWER, BUILDING };
};
