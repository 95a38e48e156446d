#pragma once

#include "client/combat/sim/EntryPoint.h"

namespace SimBridge {

// What a battle's simulation must know before it begins: its seed, the row of its times, and whether cards cost energy.
struct CombatStateManagerBridge {
  SIM_ENTRY_POINT(LibraryCombatStateManagerSetRandomSeed);
  SIM_ENTRY_POINT(LibraryCombatStateManagerSetConfig);
  SIM_ENTRY_POINT(LibraryCombatStateManagerEnableEnergy);
};

}  // namespace SimBridge
