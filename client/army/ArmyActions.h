#pragma once

#include <string>

#include "client/rules/data/HexPos.h"

// Orders to armies on the map.

struct MoveArmyToHex {
  std::string eid;
  HexPos pos;
};
struct SendArmyHome {
  std::string eid;
};
