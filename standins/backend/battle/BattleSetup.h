#pragma once

#include <cstdint>
#include <filesystem>
#include <map>

#include "client/rules/data/CombatInstanceData.h"
#include "standins/simulation/Battle.h"

namespace standins {

using BattleResults = std::map<std::int64_t, CombatParticipantResultData>;  // by uid

// All that decides how a battle goes, apart from what players do in it. Clients of the same battle begin with the same.
struct BattleSetup {
  CombatInstanceData battle;
  std::filesystem::path rules;  // their folder
  int handSize = 4;
  bool isHandShuffled = false;
  bool usesEnergy = true;

  bool Prepare(Simulation::Battle& into) const;  // false: there are no rules
  BattleResults ResultsOf(const Simulation::Battle& fought) const;
  // What comes of it when the computer plays for everybody, at once. Empty without rules, or where it never ends.
  BattleResults PlayOut() const;
  // The same from there on. Also empty where that is damaged, or made up so that it takes long.
  BattleResults PlayOn(const Simulation::Snapshot& from) const;
};

}  // namespace standins
