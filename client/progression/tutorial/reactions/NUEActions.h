#pragma once

#include <string>

#include "client/rules/data/HexPos.h"

// ---- The player tries something for the first time, or too early, and the tutorial explains it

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
struct FindObjectComplete {  // a search on the map has found its target
  HexPos objectPos;
};
struct FindObjectFailed {};          // a search on the map has found nothing
struct DebugForceContinueAction {};  // for developers: ends the step, whatever it waits for
