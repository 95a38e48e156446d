#pragma once

#include <string>

// The player's actions for the defense of their base, handled by BaseDefenseStore.
namespace BaseDefense {

struct EditDefense {};  // lets the player choose who defends the gate
struct SaveDefense {
  std::string commanderId, deckId;
};
struct RepairGate {};     // free after the cooldown; before that, it costs items
struct RepairTurrets {};  // free after the repair time; before that, it costs items
struct OpenBaseDefenseScreen {};
struct OpenDefenseBuilderScreen {};  // sent by the store after EditDefense, once it has prepared the choices
struct OpenFrayBuilderScreen {};

}  // namespace BaseDefense
