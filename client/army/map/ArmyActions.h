#pragma once

#include <string>

#include "client/rules/data/HexPos.h"

// ---- Orders to armies on the map
struct MoveArmyToHex {
  std::string eid;
  HexPos pos;
};
struct SendArmyHome {
  std::string eid;
};

// ---- For the tutorial, which tells the player what to do about it
struct OnHarvestStopped {
  std::string commanderId;
};
struct CommanderNeedsHeal {
  std::string commanderId;
  HexPos hexPos;
};
struct CommanderReadyToUnlock {
  std::string unlockableCommander;
};
struct HunterReadyToUnlock {  // nobody can go there, but somebody soon could
  bool isRally = false;
};
struct GathererReadyToUnlock {
  bool isRally = false;
};
struct AttackLockedNPC {
  std::string refId;  // the module that explains it
  std::string errorMsg;
  HexPos pos;
};

struct ArmyHUDButtonClicked {
  std::string eid;
};
struct ClearHuntingLocalState {};
