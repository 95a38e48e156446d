#pragma once

#include <string>

// The player's actions for the defense of their base, handled by BaseDefenseStore.
namespace BaseDefense {

struct EditDefense {};  // to choose who defends the gate
struct SaveDefense {
  std::string commanderId, deckId;
};
struct RemoveDefense {};  // nobody defends the gate, and its commander is free
struct RepairGate {};     // free once the cooldown is over; before that, it takes items
struct RepairTurrets {};  // likewise
struct OpenBaseDefenseScreen {};
struct OpenDefenseBuilderScreen {};  // sent by EditDefense, which prepares the content
struct OpenFrayBuilderScreen {};

}  // namespace BaseDefense
