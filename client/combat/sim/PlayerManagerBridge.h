#pragma once

#include "client/combat/sim/EntryPoint.h"

namespace SimBridge {

// The players inside a battle's simulation.
struct PlayerManagerBridge {
  SIM_ENTRY_POINT(LibraryPlayerManagerAddPlayer);
  SIM_ENTRY_POINT(LibraryPlayerManagerInitLoadout);
  SIM_ENTRY_POINT(LibraryPlayerManagerInitBuffs);
  SIM_ENTRY_POINT(LibraryPlayerManagerSetEnergyRateMultiplier);
  SIM_ENTRY_POINT(LibraryPlayerManagerSetCommander);
  SIM_ENTRY_POINT(LibraryPlayerManagerPostInitPlayer);
  SIM_ENTRY_POINT(LibraryPlayerManagerSetImmortal);
  SIM_ENTRY_POINT(LibraryPlayerManagerSetPersistentBuildingState);
  SIM_ENTRY_POINT(LibraryPlayerManagerSetPersistentBuildingHealth);
  SIM_ENTRY_POINT(LibraryPlayerManagerReplacePlayer);
  SIM_ENTRY_POINT(LibraryPlayerManagerGetEnergy);
  SIM_ENTRY_POINT(LibraryPlayerManagerSetEnergy);
  SIM_ENTRY_POINT(LibraryPlayerManagerPausePlayer);
  SIM_ENTRY_POINT(LibraryPlayerManagerReplaceLoadout);
  SIM_ENTRY_POINT(LibraryPlayerManagerGetAIDebug);
};

// The library knows a player's team by the hash of its name.
struct TeamData {
  static constexpr const char* TeamName_0 = "Team0";
  static constexpr const char* TeamName_1 = "Team1";
  static constexpr const char* TeamName_Neutral = "TeamNeutral";
};

}  // namespace SimBridge
