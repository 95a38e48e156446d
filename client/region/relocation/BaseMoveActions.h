#pragma once

#include <string>

#include "client/rules/data/HexPos.h"

// Actions that move the home base to another hex of the map: the player looks for one, and then pays for the move.

struct InitBaseMove {
  std::string eid;               // entity id of the base
  HexPos pos = HexPos::Invalid;  // where the move begins; by default, at the hex that was tapped last
};
struct SetBaseMoveHex {  // begins the move at a given hex
  std::string eid;
  HexPos pos;
};
struct StopBaseMove {};
struct MoveBaseActions {
  std::string eid;
};
struct MoveBaseToHex {
  HexPos pos = HexPos::Invalid;
  int destinationType = 0;  // 2: a hex that the world server picks
};
struct OnBaseMoveComplete {};
