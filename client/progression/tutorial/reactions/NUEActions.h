#pragma once

#include <string>

#include "client/rules/data/HexPos.h"

// ---- What the player tries to do for the first time, or can't do yet, so that the tutorial explains it

struct FirstPatrolContextual {
  HexPos hexPos;
};
struct NoCommanderOnNUEIsland {};

// ---- What the tutorial waits for

struct BlockNUE {
  bool blocked = false;  // true: no module may start
};
struct NUEContinueClick {
  std::string clickId;  // what the player has tapped; empty: anywhere
};
struct MigrateFinished {};   // the player's base is now on the continent
struct FindObjectComplete {  // what the player asked to be led to on the map
  HexPos objectPos;
};
struct FindObjectFailed {};          // no such object was found
struct DebugForceContinueAction {};  // for developers: ends the step, whatever it waits for
