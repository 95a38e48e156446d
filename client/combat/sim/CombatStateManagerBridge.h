#pragma once

#include "client/combat/sim/EntryPoint.h"

namespace SimBridge {

// Settings of a battle's simulation before it begins: the random seed, the hash of its CombatStateConfig id, whether
// cards cost energy, and the distance between the units of a squad.
struct CombatStateManagerBridge {
  SIM_ENTRY_POINT(LibraryCombatStateManagerSetRandomSeed);
  SIM_ENTRY_POINT(LibraryCombatStateManagerSetConfig);
  SIM_ENTRY_POINT(LibraryCombatStateManagerEnableEnergy);
  SIM_ENTRY_POINT(LibraryCombatStateManagerEnableDebugEnergy);
  SIM_ENTRY_POINT(LibraryCombatStateManagerSetFormationSpacing);
};

}  // namespace SimBridge
