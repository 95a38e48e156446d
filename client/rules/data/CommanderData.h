#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/rules/data/Table.h"

enum class CommanderState : std::int32_t { Unassigned, World, Council, Mission };

// A commander that the player owns. The player's changes apply immediately, before the backend has confirmed them.
struct CommanderData {
  using Deck = std::vector<std::string>;  // the unit in each slot

  std::string _id;  // id of this commander, used in requests
  std::int64_t uid = 0;
  std::string commanderId;  // id of the row in the rules
  CommanderState state = CommanderState::Unassigned;
  std::int32_t level = 0;  // rank + trainingLevel
  std::int32_t rank = 0;
  std::int32_t trainingLevel = 0;
  float health = 1;  // from 0 to 1; during a recovery, the health at its start
  Table<std::int32_t> talentRanks;
  Table<float> buildingHealth;       // remaining health of the buildings that fight beside the commander, by their ids
  std::int32_t recoverySlot = 0;     // from 1; 0: none
  std::int32_t recoverySeconds = 0;  // total duration of the recovery
  std::int64_t recoveryEndTS = 0;    // in milliseconds; 0: no recovery
  std::vector<Deck> decks;

  static void describe(auto& type) {
    Fields<&CommanderData::_id, &CommanderData::uid, &CommanderData::commanderId, &CommanderData::state,
           &CommanderData::level, &CommanderData::rank, &CommanderData::trainingLevel, &CommanderData::health,
           &CommanderData::talentRanks, &CommanderData::buildingHealth, &CommanderData::recoverySlot,
           &CommanderData::recoverySeconds, &CommanderData::recoveryEndTS, &CommanderData::decks>(type);
  }
};
