#pragma once

#include "client/rules/data/HexPos.h"

// What the player is about to do for the first time, or cannot do yet: the tutorial takes over from there.

struct FirstPatrolContextual {
  HexPos hexPos;
};
struct NoCommanderOnNUEIsland {};
