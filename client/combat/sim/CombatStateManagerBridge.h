#pragma once

#include "client/combat/sim/EntryPoint.h"

namespace SimBridge {

// Settings of a battle's simulation before it begins: the random seed, the hash of its CombatStateConfig id, and
// whether cards cost energy.
struct CombatStateManagerBridge {
  SIM_ENTRY_POINT(LibraryCombatStateManagerSetRandomSeed);
  SIM_ENTRY_POINT(LibraryCombatStateManagerSetConfig);
  SIM_ENTRY_POINT(LibraryCombatStateManagerEnableEnergy);
};

}  // namespace SimBridge
