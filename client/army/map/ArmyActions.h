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

// ---- Situations in which the tutorial helps the player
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
struct HunterReadyToUnlock {  // no commander is free to hunt, and the first hunter is still locked
  bool isRally = false;
};
struct GathererReadyToUnlock {
  bool isRally = false;
};
struct AttackLockedNPC {
  std::string refId;  // the tutorial module that explains the lock
  std::string errorMsg;
  HexPos pos;
};

struct ArmyHUDButtonClicked {
  std::string eid;
};
struct ClearHuntingLocalState {};
