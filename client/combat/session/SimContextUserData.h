#pragma once

#include <vector>

#include "client/combat/session/DeployBarInfo.h"
#include "client/combat/session/PlayerManagerInfo.h"
#include "client/core/simulation/FrameRecord.h"

// The main thread's data about a battle, mostly from the frame on the screen.
struct SimContextUserData {
  float battleLineX[2] = {};                                       // x for players with an even and with an odd index
  const WylCombatSim::PlayerInfo* playerInfos = nullptr;           // from the frame on the screen; null: no frame yet
  std::vector<WylGameplay::PlayerManagerInfo> playerManagerInfos;  // by player index
  WylCombatSim::SimCombatState combatState;
  WylGameplay::DeployBarInfo deployBarInfo;
};
