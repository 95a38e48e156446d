#pragma once

#include <string>

// What the player does for the defence of his base. BaseDefenseStore answers.
namespace BaseDefense {

struct EditDefense {};  // to choose who defends the gate
struct SaveDefense {
  std::string commanderId, deckId;
};
struct RemoveDefense {};  // nobody defends the gate, and its commander is free
struct RepairGate {};     // for nothing once its time has come; until then with items
struct RepairTurrets {};  // likewise
struct OpenBaseDefenseScreen {};
struct OpenDefenseBuilderScreen {};  // EditDefense prepares what it shows
struct OpenFrayBuilderScreen {};

}  // namespace BaseDefense
