#pragma once

#include <string>

#include "client/rules/data/HexPos.h"

// What the player is about to do for the first time, or cannot do yet: the tutorial takes over from there.

struct FirstPatrolContextual {
  HexPos hexPos;
};
struct NoCommanderOnNUEIsland {};

// ---- What it has to wait for, and what it goes on with

struct BlockNUE {
  bool blocked = false;  // none of its parts begins
};
struct NUEContinueClick {
  std::string clickId;  // what the player has tapped; empty: it does not matter
};
struct MigrateFinished {};   // his base stands on the continent now
struct SacredSiteStands {};  // his people's, where that of the others was
struct FindObjectComplete {  // what he was to be led to on the map
  HexPos objectPos;
};
struct FindObjectFailed {};          // there is no such thing
struct DebugForceContinueAction {};  // for developers: the step is over, whatever it waits for
