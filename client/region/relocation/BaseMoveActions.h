#pragma once

#include <string>

#include "client/rules/data/HexPos.h"

// Actions that move the home base to another hex of the map: the player chooses a hex, and then pays for the move.

struct InitBaseMove {
  std::string eid;               // entity id of the base
  HexPos pos = HexPos::Invalid;  // initial destination; by default the hex that was tapped last
};
struct SetBaseMoveHex {  // begins a move, with `pos` as the initial destination
  std::string eid;
  HexPos pos;
};
struct StopBaseMove {};
struct MoveBaseActions {
  std::string eid;
};
struct MoveBaseToHex {
  HexPos pos = HexPos::Invalid;
  int destinationType = 0;  // 0: `pos`; 2: a random hex, chosen by the world server
};
struct OnBaseMoveComplete {};
