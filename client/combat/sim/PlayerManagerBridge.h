#pragma once

#include <cstdint>

#include "client/combat/sim/EntryPoint.h"
#include "client/kernel/TypedIds.h"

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

// A kind of unit that a player brings to a battle, and whether it survives.
struct LoadoutEntry {
  static constexpr int MAX_LOADOUT_ELEMENTS = 64;
  enum : std::int32_t { CASUALTY_UNDEFINED, CASUALTY_ALIVE, CASUALTY_DEAD };

  Wyl::CCDT::UniqId EntityConfigHash;
  std::int32_t DeployCount = 0;
  std::int32_t Casualty = 0;  // high 16 bits: after a victory; low 16 bits: after a defeat

  bool IsDead(bool battleWon) const { return (battleWon ? Casualty >> 16 : Casualty & 0xFFFF) == CASUALTY_DEAD; }
};

// Names of the teams. The library identifies a team by the hash of its name.
struct TeamData {
  static constexpr const char* TeamName_0 = "Team0";
  static constexpr const char* TeamName_1 = "Team1";
  static constexpr const char* TeamName_Neutral = "TeamNeutral";
};

}  // namespace SimBridge
