#pragma once

#include <string>

#include "client/rules/data/HexPos.h"

// Orders to armies on the map.

struct AssembleAndSendArmy {  // from the base
  std::string commanderId, armyId;
  HexPos pos;
  bool isJoiningRally = false;
  std::string rallyLeaderEid;
};
struct MoveArmyToHex {
  std::string eid;
  HexPos pos;
};
struct SendArmyHome {
  std::string eid;
};
