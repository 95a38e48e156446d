#pragma once

#include <cstdint>
#include <filesystem>
#include <map>

#include "client/rules/data/CombatInstanceData.h"
#include "standins/simulation/Battle.h"

namespace standins {

using BattleResults = std::map<std::int64_t, CombatParticipantResultData>;  // by uid

// Everything that decides how a battle goes, apart from what players do in it. All clients of a battle start with the
// same setup.
struct BattleSetup {
  CombatInstanceData battle;
  std::filesystem::path rules;  // folder that contains the rules
  int handSize = 4;
  bool isHandShuffled = false;
  bool usesEnergy = true;

  bool Prepare(Simulation::Battle& simulation) const;  // returns false if there are no rules
  BattleResults ResultsOf(const Simulation::Battle& simulation) const;
  // Simulates the whole battle at once, with the computer in place of all players. Returns no results if there are no
  // rules, or if the battle never ends.
  BattleResults SimulateToEnd() const;
};

}  // namespace standins
